#pragma once

#include "platform/base/math.h"

#include <algorithm>
#include <deque>

namespace game
{

/// The places where the last ones were spawned, so that the next one comes somewhere else.
class SpawnHistory
{
public:
    void Add(platform::Vector3 position)
    {
        _last.push_back(position);
        if (_last.size() > Count)
            _last.pop_front();
    }
    bool IsClose(platform::Vector3 position, float distance) const
    {
        return std::ranges::any_of(
            _last, [&](platform::Vector3 last) { return platform::Distance(last, position) <= distance; });
    }

private:
    static constexpr std::size_t Count = 5;
    std::deque<platform::Vector3> _last;
};

} // namespace game
