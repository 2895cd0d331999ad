#include "platform/interface/scroll_view.h"

#include "platform/game.h"

#include <algorithm>
#include <cmath>

namespace platform
{
namespace
{

/// Part of its speed that a pushed list keeps for a second.
constexpr float Glide = 0.08f;
/// The same while a finger rests on it.
constexpr float Grip = 0.001f;
/// Units a second at which it stands still.
constexpr float SlowestGlide = 5;
/// Seconds in which most of that is done.
constexpr float NotchTime = 0.06f;

} // namespace

void ScrollView::WhenEnabled()
{
    _isHeld = false;
    _speed = _way = {};
    _shown = normalizedPosition();
}

bool ScrollView::Follows(Vector2 movement) const
{
    return std::abs(movement.x) > std::abs(movement.y) ? _horizontal : _vertical;
}

void ScrollView::OnPointerDown(const Pointer&)
{
    _isHeld = true;
    _speed = _way = {};
}

void ScrollView::OnPointerDrag(const Pointer& pointer)
{
    if (!_content)
        return;
    const Placement at = viewport().placement();
    Vector2 movement = at.ToLocal(pointer.position) - at.ToLocal(pointer.position - pointer.movement);
    movement = {_horizontal ? movement.x : 0, _vertical ? movement.y : 0};
    _content->SetAnchoredPosition(_content->anchoredPosition() + movement);
    const float time = game().clock().unscaledFrameTime();
    if (time > 0)
        _speed = Lerp(_speed, movement / time, 0.5f);
}

bool ScrollView::OnWheel(Vector2 /*position*/, Vector2 notches)
{
    if (!_content)
        return false;
    const Rect view = viewport().rect();
    const Rect content = contentRect();
    const Vector2 way{_horizontal && content.width > view.width ? -notches.x * _notch : 0,
                      _vertical && content.height > view.height ? -notches.y * _notch : 0};
    _speed = {};
    _way += way;
    return way != Vector2::Zero;
}

void ScrollView::AfterFrame()
{
    // While it has shrunk to nothing, nothing has a place in it.
    if (!_content || !viewport().placement().Find({}))
        return;
    const float time = game().clock().unscaledFrameTime();
    if (!_isHeld && Length(_speed) > SlowestGlide)
        _content->SetAnchoredPosition(_content->anchoredPosition() + _speed * time);
    _speed *= std::pow(_isHeld ? Grip : Glide, time);
    if (_way != Vector2::Zero)
    {
        const Vector2 step = Length(_way) < 1 ? _way : _way * (1 - std::exp(-time / NotchTime));
        _content->SetAnchoredPosition(_content->anchoredPosition() + step);
        _way -= step;
    }
    const Vector2 back = WayBack();
    if (back.x != 0 || back.y != 0)
    {
        _content->SetAnchoredPosition(_content->anchoredPosition() + back);
        _speed = _way = {};
    }
    const Vector2 position = normalizedPosition();
    if (position == _shown)
        return;
    _shown = position;
    onValueChanged.Raise(position);
}

Rect ScrollView::contentRect() const
{
    const Placement at = viewport().placement();
    const Placement inside = _content->placement();
    const Vector2 low = at.ToLocal(inside.ToScreen(inside.rect().min()));
    const Vector2 high = at.ToLocal(inside.ToScreen(inside.rect().max()));
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Vector2 ScrollView::WayBack() const
{
    const Rect view = viewport().rect();
    const Rect content = contentRect();
    const auto way = [](float viewLow, float viewHigh, float low, float high, float pivot) {
        // What is smaller than the view stays where its pivot would lie in it.
        const float spare = std::max((viewHigh - viewLow) - (high - low), 0.0f);
        low -= spare * pivot;
        high += spare * (1 - pivot);
        const float wanted = low > viewLow ? viewLow - low : high < viewHigh ? viewHigh - high : 0;
        return std::abs(wanted) < 0.01f ? 0 : wanted;
    };
    const Vector2 pivot = _content->pivot();
    return {_horizontal ? way(view.x, view.max().x, content.x, content.max().x, pivot.x) : 0,
            _vertical ? way(view.y, view.max().y, content.y, content.max().y, pivot.y) : 0};
}

Vector2 ScrollView::normalizedPosition() const
{
    if (!_content)
        return {};
    const Rect view = viewport().rect();
    const Rect content = contentRect();
    const auto share = [](float hidden, float before) { return hidden > 0.01f ? Clamp01(before / hidden) : 0; };
    return {share(content.width - view.width, view.x - content.x),
            share(content.height - view.height, view.y - content.y)};
}

void ScrollView::SetNormalizedPosition(Vector2 position)
{
    const Rect view = viewport().rect();
    const Rect content = contentRect();
    const auto way = [](float hidden, float share, float before) { return hidden > 0 ? before - hidden * share : 0; };
    _content->SetAnchoredPosition(
        _content->anchoredPosition() +
        Vector2{_horizontal ? way(content.width - view.width, position.x, view.x - content.x) : 0,
                _vertical ? way(content.height - view.height, position.y, view.y - content.y) : 0});
}

Vector2 ScrollView::PositionShowing(const Element& item) const
{
    const Placement at = viewport().placement();
    return at.ToLocal(_content->screenPosition()) - at.ToLocal(item.screenPosition());
}

REFLECT(ScrollView, Component)
{
    type.Field("content", &ScrollView::_content);
    type.Field("horizontal", &ScrollView::_horizontal);
    type.Field("vertical", &ScrollView::_vertical);
    type.Field("notch", &ScrollView::_notch);
    FIELDS(ScrollView, onValueChanged)
}

} // namespace platform
