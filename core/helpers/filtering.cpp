#include "core/helpers/filtering.h"

#include "platform/physics/physics.h"

#include <algorithm>

namespace game
{
namespace
{

template <class T>
bool Contains(const std::vector<T*>& list, const T* item)
{
    return std::ranges::find(list, item) != list.end();
}

} // namespace

std::vector<Collider*> Filtering::UniqueRigidbodies(std::span<Collider* const> colliders)
{
    BodiesBuffer.clear();
    CollidersBuffer.clear();
    for (Collider* const collider : colliders)
    {
        if (Body* const body = collider->body())
        {
            if (Contains(BodiesBuffer, body))
                continue;
            BodiesBuffer.push_back(body);
        }
        else if (Contains(CollidersBuffer, collider))
        {
            continue;
        }
        CollidersBuffer.push_back(collider);
    }
    // A copy: whoever walks it may hurt somebody and so bring the next call about.
    return CollidersBuffer;
}

} // namespace game
