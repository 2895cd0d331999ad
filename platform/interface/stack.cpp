#include "platform/interface/stack.h"

#include "platform/game.h"
#include "platform/interface/interface.h"

#include <algorithm>

namespace platform
{
namespace
{

/// Calls back with every element that takes room.
template <class Visit>
void VisitElements(const Object& object, Visit visit)
{
    for (int i = 0; i < object.childCount(); ++i)
    {
        const Object& child = object.child(i);
        Element* const element = child.activeSelf() && !child.destroyed() ? child.Find<Element>().get() : nullptr;
        if (element)
            visit(*element);
    }
}

} // namespace

void Stack::WhenEnabled() { game().interface().Add(*this); }

void Stack::WhenDisabled() { game().interface().Remove(*this); }

void Stack::Refresh()
{
    if (activeAndEnabled())
        game().interface().Refit(*this);
}

void Stack::SetSpacing(float spacing)
{
    _spacing = spacing;
    Refresh();
}

Vector2 Stack::contentSize() const
{
    const bool isRow = _direction == StackDirection::Right;
    float length = 0;
    float breadth = 0;
    int count = 0;
    VisitElements(object(), [&](const Element& element) {
        const Vector2 size = element._size;
        length += isRow ? size.x : size.y;
        if (!_stretches)
            breadth = std::max(breadth, isRow ? size.y : size.x);
        ++count;
    });
    length += _spacing * float(std::max(count - 1, 0));
    const Vector2 size = isRow ? Vector2{length, breadth} : Vector2{breadth, length};
    return size + Vector2{_padding.left + _padding.right, _padding.top + _padding.bottom};
}

void Stack::Fit()
{
    const bool isRow = _direction == StackDirection::Right;
    const Vector2 content = contentSize();
    // The lower left corner of the contents, from the point of the rectangle that they are aligned to.
    const Vector2 corner{-_alignment.x * content.x, -_alignment.y * content.y};
    // What follows goes through anchors alone, so that nothing has to be lined up anew when the rectangle
    // grows.
    float along = isRow ? corner.x + _padding.left : corner.y + content.y - _padding.top;
    VisitElements(object(), [&](Element& element) {
        element._stack = *this;
        const Vector2 size = element._size;
        const Vector2 pivot = element._pivot;
        Vector2 low = _alignment;
        Vector2 high = _alignment;
        Vector2 position;
        const float padding = isRow ? _padding.bottom + _padding.top : _padding.left + _padding.right;
        const float before = isRow ? _padding.bottom : _padding.left;
        float across = 0;
        float breadth = isRow ? size.y : size.x;
        if (_stretches)
        {
            (isRow ? low.y : low.x) = 0;
            (isRow ? high.y : high.x) = 1;
            breadth = -padding;
            across = before;
        }
        else
        {
            const float share = isRow ? _alignment.y : _alignment.x;
            across = before * (1 - share) - (padding - before) * share - breadth * share;
        }
        if (isRow)
        {
            position = {along + size.x * pivot.x, across + breadth * pivot.y};
            along += size.x + _spacing;
        }
        else
        {
            position = {across + breadth * pivot.x, along - size.y * (1 - pivot.y)};
            along -= size.y + _spacing;
        }
        element.LineUp(low, high, position, isRow ? Vector2{size.x, breadth} : Vector2{breadth, size.y});
    });

    if (!_fitsWidth && !_fitsHeight)
        return;
    if (const Handle<Element> own = object().Find<Element>())
        own->SetSizeDelta({_fitsWidth ? content.x : own->_size.x, _fitsHeight ? content.y : own->_size.y});
}

REFLECT_FIELDS(Padding, left, right, top, bottom)

REFLECT(Stack, Component)
{
    type.Field("direction", &Stack::_direction);
    type.Field("spacing", &Stack::_spacing);
    type.Field("padding", &Stack::_padding);
    type.Field("alignment", &Stack::_alignment);
    type.Field("stretches", &Stack::_stretches);
    type.Field("fitsWidth", &Stack::_fitsWidth);
    type.Field("fitsHeight", &Stack::_fitsHeight);
}

} // namespace platform
