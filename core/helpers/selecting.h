#pragma once

#include "core/names.h"
#include "platform/base/random.h"

#include <vector>

namespace game
{

/// What can be drawn by its weight.
class IWeight
{
public:
    virtual ~IWeight() = default;
    virtual float GetWeight() const = 0;
};

class Selecting
{
public:
    /// One of the items, each as likely as its share of all weights; any, when no weight is above 0; null
    /// without items.
    template <class T>
    static const T* SelectOneByWeights(Random& random, const std::vector<T>& items)
    {
        if (items.empty())
            return nullptr;
        float sum = 0;
        for (const T& item : items)
            sum += item.GetWeight();
        float rest = random.Float(0, sum);
        for (const T& item : items)
        {
            if (item.GetWeight() > rest)
                return &item;
            rest -= item.GetWeight();
        }
        return &items[std::size_t(random.Index(int(items.size())))];
    }
};

} // namespace game
