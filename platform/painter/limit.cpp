/*
 * Turns an area of the small picture of distances into a scissor rectangle of the current
 * viewport, which therefore has to be set before.
 */
#include "platform/painter/limit.h"

#include <algorithm>

namespace platform
{

Limit::Limit(const Hiding::Area& area)
{
    GLint view[4];
    glGetIntegerv(GL_VIEWPORT, view);
    // Beginnings round down and ends round up, so no pixel of the area is lost: at 1000 across, 33
    // begins at 51 but ends at 52.
    const auto first = [](int place, int count, int all) { return place * count / all; };
    const auto end = [](int place, int count, int all) { return (place * count + all - 1) / all; };
    const int left = first(area.left, view[2], Hiding::Width);
    const int bottom = first(area.bottom, view[3], Hiding::Height);
    glScissor(left, bottom, std::max(end(area.right, view[2], Hiding::Width) - left, 0),
              std::max(end(area.top, view[3], Hiding::Height) - bottom, 0));
}

} // namespace platform
