#pragma once

#include "core/names.h"
#include "platform/base/math.h"
#include "platform/base/random.h"

#include <span>
#include <utility>
#include <vector>

namespace platform
{
class Collider;
class Object;
} // namespace platform

namespace game
{

class Sorting
{
public:
    /// Nearest first, by the closest point; mesh colliders by the place of their object.
    static void SortCollidersByDistance(Vector3 position, std::span<Collider*> colliders);
    static void SortObjectsByDistance(Vector3 position, std::span<Object*> objects);

    /// Every order is equally likely.
    template <class T>
    static void Shuffle(Random& random, std::span<T> items)
    {
        for (std::size_t count = items.size(); count > 1; --count)
            std::swap(items[std::size_t(random.Index(int(count)))], items[count - 1]);
    }
    template <class T>
    static void Shuffle(Random& random, std::vector<T>& items)
    {
        Shuffle(random, std::span<T>(items));
    }
};

} // namespace game
