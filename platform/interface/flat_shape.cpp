#include "platform/interface/flat_shape.h"

namespace platform
{

bool FlatShape::OverlapsPoint(Vector2 point) const
{
    if (points.empty())
        return Distance(point, center) <= radius;
    // Inside, a line to the right crosses the outline an odd number of times.
    bool isInside = false;
    Vector2 before = points.back();
    for (const Vector2 corner : points)
    {
        if ((corner.y > point.y) != (before.y > point.y) &&
            point.x < corner.x + (before.x - corner.x) * (point.y - corner.y) / (before.y - corner.y))
            isInside = !isInside;
        before = corner;
    }
    return isInside;
}

REFLECT(FlatShape, Component) { FIELDS(FlatShape, points, center, radius) }

} // namespace platform
