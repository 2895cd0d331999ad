#pragma once

#include "core/names.h"
#include "platform/base/handle.h"
#include "platform/base/math.h"

#include <unordered_map>

namespace platform
{
class Camera;
class Object;
} // namespace platform

namespace game
{

/// Where the marker of one target goes.
struct FrustumIntersection
{
    /// The target lies beside, above or below what the camera sees.
    bool IsIntersect = false;
    /// Metres kept back from the target.
    float OffsetRadius = 0;
    Vector3 WorldPosition;
    Vector2 Pivot;
    /// Degrees.
    float Rotation = 0;
    /// Along the ray to the marker.
    float IntersectionDistance = 0;
    /// To the target, less the offset.
    float TargetDistance = 0;
};

/// Markers that stay on the screen's edge when their target is outside. Planes count from 0: left, right,
/// bottom, top; any other number stands for "inside".
class ScreenUtils
{
public:
    static Vector2 GetPivot(int planeIndex);
    static float GetRotation(int planeIndex);
    /// Refreshes every record for the camera and drops those of destroyed targets.
    static void UpdateIntersections(std::unordered_map<Handle<Object>, FrustumIntersection>& intersections,
                                    const Camera& camera);
};

} // namespace game
