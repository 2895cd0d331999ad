#pragma once

#include "platform/assets.h"
#include "platform/picture.h"

#include <memory>
#include <vector>

namespace platform
{

ENUMERATION(SpriteShape,
            /// About its one point, `width` across.
            Disc,
            /// Through its points, `width` thick, with round ends.
            Line,
            /// Between its points.
            Polygon)

/// A piece of an icon, on a field of 24 by 24 units with its origin at the lower left.
struct SpritePart
{
    REFLECTED(SpritePart)
    SpriteShape shape = SpriteShape::Line;
    std::vector<Vector2> points;
    float width = 2;
    /// Takes away from what the parts before it have drawn.
    bool cut = false;
};

/// A small picture for the interface: an icon drawn from shapes, or a photograph.
class Sprite : public Asset
{
    REFLECTED(Sprite)
public:
    std::vector<SpritePart> parts;
    Color color;
    /// Shown instead of the parts.
    std::shared_ptr<const Picture> picture;
};

} // namespace platform
