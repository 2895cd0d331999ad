/*
 * Finds nearest points and edges and splits up long paths, with no state between calls.
 */
#include "core/helpers/geometry_utils.h"

#include <limits>

namespace game
{

Vector3 GeometryUtils::ClosestPointOnLineSegment(Vector3 point, Vector3 a, Vector3 b)
{
    const Vector3 direction = Normalized(b - a);
    const float along = Dot(point - a, direction);
    if (along < 0)
        return a;
    // For a at 0, b at 4 and a point at 6 on one axis, 36 exceeds 16 and b is nearest. Squaring is
    // allowed as negative values have returned already.
    if (along * along > LengthSquared(b - a))
        return b;
    return a + direction * along;
}

bool GeometryUtils::FindClosestEdge(std::span<const Vector3> vertices, Vector3 point, Vector3& vertexA,
                                    Vector3& vertexB)
{
    vertexA = vertexB = Vector3::Zero;
    float closest = std::numeric_limits<float>::max();
    for (std::size_t i = 0; i < vertices.size(); ++i)
    {
        const Vector3 a = vertices[i];
        // The remainder closes the polygon: of 4 vertices the last, 3, pairs with 0.
        const Vector3 b = vertices[(i + 1) % vertices.size()];
        const float distance = LengthSquared(point - ClosestPointOnLineSegment(point, a, b));
        if (distance < closest)
        {
            closest = distance;
            vertexA = a;
            vertexB = b;
        }
    }
    return !vertices.empty();
}

std::vector<Vector3> GeometryUtils::MakeSegments(std::span<const Vector3> path, float maxDistance)
{
    std::vector<Vector3> segments;
    for (const Vector3 corner : path)
    {
        // Corners at 0 and 10 with a distance of 4 give 0, 4, 8, 10. The distance must be above
        // zero, or the loop gets no nearer to the corner.
        while (!segments.empty() && Distance(segments.back(), corner) > maxDistance)
            segments.push_back(MoveTowards(segments.back(), corner, maxDistance));
        segments.push_back(corner);
    }
    return segments;
}

} // namespace game
