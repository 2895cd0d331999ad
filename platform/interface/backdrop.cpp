#include "platform/interface/backdrop.h"

#include "platform/interface/interface.h"

namespace platform
{

void Backdrop::Draw(UiPen& pen, const Placement& at) const
{
    const Picture* const picture = sprite() ? sprite()->ColoredPicture() : nullptr;
    if (!picture)
        return;
    const Rect place = at.rect();
    const float aspect = float(picture->width) / float(picture->height);
    const float height = std::max(place.height, place.width / aspect);
    const float width = height * aspect;
    pen.Icon(at, {place.center().x - width / 2, place.center().y - height / 2, width, height}, *sprite(), color(), 1);
}

REFLECT(Backdrop, Image) {}

} // namespace platform
