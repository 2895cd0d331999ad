#pragma once

#include "core/names.h"
#include "platform/base/map.h"

#include <algorithm>
#include <functional>
#include <ranges>
#include <vector>

namespace game
{

class ListExtensions
{
public:
    /// The elements by their keys, in their order; a repeated key is an error. The key may be named as a
    /// member: `AsDictionary(data.events, &VoteEvent::id)`.
    template <std::ranges::range Sequence, class KeySelector>
    static auto AsDictionary(const Sequence& sequence, KeySelector keySelector)
    {
        using Element = std::ranges::range_value_t<Sequence>;
        using Key = std::remove_cvref_t<std::invoke_result_t<KeySelector&, const Element&>>;
        Map<Key, Element> dictionary;
        for (const Element& element : sequence)
            dictionary.Add(std::invoke(keySelector, element), element);
        return dictionary;
    }

    template <class T>
    static std::vector<T> GetFirstElements(const std::vector<T>& list, int count)
    {
        return {list.begin(), list.begin() + std::clamp(count, 0, int(list.size()))};
    }
};

} // namespace game
