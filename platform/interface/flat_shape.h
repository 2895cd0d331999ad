#pragma once

#include "platform/scene/scene.h"

#include <vector>

namespace platform
{

/// A polygon, or a circle where no corners are given, in the units of the element on its object.
class FlatShape : public Component
{
    REFLECTED(FlatShape)
public:
    std::vector<Vector2> points;
    Vector2 center;
    float radius = 50;

    bool OverlapsPoint(Vector2 point) const;
};

} // namespace platform
