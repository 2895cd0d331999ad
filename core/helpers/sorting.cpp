/*
 * Sorts colliders or objects in place. Both go through one template that pairs each pointer with
 * its distance, sorts the pairs and writes the pointers back into the caller's span.
 */
#include "core/helpers/sorting.h"

#include "platform/physics/physics.h"

#include <algorithm>

namespace game
{
namespace
{

/// Asks each item for its place once only: closest points are dear.
template <class T, class PlaceOf>
void SortByDistance(Vector3 position, std::span<T*> items, PlaceOf placeOf)
{
    std::vector<std::pair<float, T*>> measured;
    measured.reserve(items.size());
    // Each item is dereferenced, so none may be null. Squared lengths give the same order without
    // a root: 3 and 4 metres become 9 and 16.
    for (T* const item : items)
        measured.emplace_back(LengthSquared(placeOf(*item) - position), item);
    // Compares the distances alone, so items equally far away may end in either order.
    std::ranges::sort(measured, {}, &std::pair<float, T*>::first);
    std::ranges::transform(measured, items.begin(), &std::pair<float, T*>::second);
}

} // namespace

void Sorting::SortCollidersByDistance(Vector3 position, std::span<Collider*> colliders)
{
    SortByDistance(position, colliders, [position](const Collider& collider) {
        return collider.isMesh() ? collider.object().position() : collider.ClosestPoint(position);
    });
}

void Sorting::SortObjectsByDistance(Vector3 position, std::span<Object*> objects)
{
    SortByDistance(position, objects, [](const Object& object) { return object.position(); });
}

} // namespace game
