#pragma once

#include "core/names.h"
#include "platform/base/math.h"

namespace platform
{
class Physics;
}

namespace game
{

/// Whether somebody sees something.
class View
{
public:
    /// Nearer than the one distance when it is ahead, than the other when it is beside or behind.
    static bool IsTargetInView(Vector3 position, Vector3 viewDirection, Vector3 target, float frontDistance,
                               float backDistance);
    static bool IsFacingInAngle(Vector3 viewer, Vector3 viewDirection, Vector3 target, float angle);
    static bool IsViewBlocked(Physics& physics, Vector3 viewer, Vector3 target, int mask);
};

} // namespace game
