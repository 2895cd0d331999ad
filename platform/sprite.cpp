#include "platform/sprite.h"

namespace platform
{

REFLECT_FIELDS(SpritePart, shape, points, width, cut)

REFLECT(Sprite, Asset)
{
    FIELDS(Sprite, parts, color)
}

} // namespace platform
