#pragma once

#include "core/names.h"

#include <span>
#include <vector>

namespace platform
{
class Body;
class Collider;
} // namespace platform

namespace game
{

class Filtering
{
public:
    /// One collider of each body, and every collider without a body once, in the order given: so a body with
    /// several colliders takes damage once.
    static std::vector<Collider*> UniqueRigidbodies(std::span<Collider* const> colliders);

private:
    // Reused by every call.
    static inline std::vector<Body*> BodiesBuffer;
    static inline std::vector<Collider*> CollidersBuffer;
};

} // namespace game
