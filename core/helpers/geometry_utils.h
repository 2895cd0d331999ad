#pragma once

#include "core/names.h"
#include "platform/base/math.h"

#include <span>
#include <vector>

namespace game
{

class GeometryUtils
{
public:
    static Vector3 ClosestPointOnLineSegment(Vector3 point, Vector3 a, Vector3 b);
    /// The ends of the closed polygon's edge that lies closest, the first of equally close ones. False, with
    /// both ends at zero, when there are no vertices.
    static bool FindClosestEdge(std::span<const Vector3> vertices, Vector3 point, Vector3& vertexA, Vector3& vertexB);
    /// The path with points added so that none is farther from the next.
    static std::vector<Vector3> MakeSegments(std::span<const Vector3> path, float maxDistance);
};

} // namespace game
