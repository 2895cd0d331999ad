#pragma once

#include "core/names.h"
#include "platform/interface/scroll_view.h"

namespace game
{

class ScrollViewExtensions
{
public:
    /// Where the content has to stand for the child to come to its place.
    static Vector2 GetSnapPosition(const ScrollView& scrollView, const Element& child)
    {
        return scrollView.PositionShowing(child);
    }
    static Vector2 GetSnapHorizontalPosition(const ScrollView& scrollView, const Element& child)
    {
        return {GetSnapPosition(scrollView, child).x, 0};
    }
};

using ScrollRectExtensions = ScrollViewExtensions;

} // namespace game
