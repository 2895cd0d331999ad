#include "platform/ui.h"

#include "platform/camera.h"
#include "platform/game.h"
#include "platform/interface.h"

#include <cmath>

namespace platform
{
namespace
{

constexpr Vector2 Times(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }

} // namespace

Vector2 Placement::ToLocal(Vector2 screen) const
{
    const Vector2 offset = screen - origin;
    const float area = xAxis.x * yAxis.y - xAxis.y * yAxis.x;
    if (area == 0)
        return {};
    return {(offset.x * yAxis.y - offset.y * yAxis.x) / area, (offset.y * xAxis.x - offset.x * xAxis.y) / area};
}

bool Placement::Contains(Vector2 screen) const
{
    // Nothing is hit on what has shrunk to nothing.
    return xAxis.x * yAxis.y != xAxis.y * yAxis.x && rect().Contains(ToLocal(screen));
}

// ---- Element

void Element::WhenEnabled()
{
    object().Follow(Follower::Interface);
    Changed();
}

void Element::WhenDisabled()
{
    game().interface().Leave(object());
    Changed();
}

void Element::Changed()
{
    game().interface().Changed();
}

Vector2 Element::offsetMin() const
{
    return _position - Times(_size, _pivot);
}

Vector2 Element::offsetMax() const
{
    return _position + Times(_size, Vector2::One - _pivot);
}

void Element::SetAnchors(Vector2 min, Vector2 max)
{
    _anchorMin = min;
    _anchorMax = max;
    Changed();
}

void Element::SetPivot(Vector2 pivot)
{
    _pivot = pivot;
    Changed();
}

void Element::SetAnchoredPosition(Vector2 position)
{
    _position = position;
    Changed();
}

void Element::SetSizeDelta(Vector2 size)
{
    _size = size;
    Changed();
}

void Element::SetOffsets(Vector2 min, Vector2 max)
{
    _size = max - min;
    _position = min + Times(_size, _pivot);
    Changed();
}

Placement Element::Within(const Placement& parent) const
{
    const Vector2 span = _anchorMax - _anchorMin;
    const Vector2 pivot = Times(parent.size, _anchorMin + Times(span, _pivot) - parent.pivot) + _position;
    Placement own;
    own.origin = parent.ToScreen(pivot);
    own.xAxis = parent.xAxis;
    own.yAxis = parent.yAxis;
    own.size = Times(span, parent.size) + _size;
    own.pivot = _pivot;
    const Quaternion rotation = object().localRotation();
    if (rotation.z != 0)
    {
        const float angle = 2 * std::atan2(rotation.z, rotation.w);
        const float sine = std::sin(angle);
        const float cosine = std::cos(angle);
        const Vector2 x = own.xAxis;
        own.xAxis = x * cosine + own.yAxis * sine;
        own.yAxis = own.yAxis * cosine - x * sine;
    }
    const Vector3 scale = object().localScale();
    own.xAxis *= scale.x;
    own.yAxis *= scale.y;
    return own;
}

Placement Element::placement() const
{
    const Object* const parent = object().parent();
    const Handle<Element> above = parent ? parent->FindUp<Element>() : Handle<Element>();
    return Within(above ? above->placement() : Placement{});
}

void Element::SetScreenPosition(Vector2 position)
{
    const Object* const parent = object().parent();
    const Handle<Element> above = parent ? parent->FindUp<Element>() : Handle<Element>();
    const Placement outer = above ? above->placement() : Placement{};
    SetAnchoredPosition(_position + outer.ToLocal(position) - outer.ToLocal(screenPosition()));
}

Canvas* Element::canvas() const
{
    return object().FindUp<Canvas>().get();
}

// ---- Canvas

void Canvas::WhenEnabled()
{
    Element::WhenEnabled();
    std::vector<Canvas*>& canvases = game().interface()._canvases;
    const auto above = std::ranges::upper_bound(canvases, _order, {}, &Canvas::_order);
    canvases.insert(above, this);
}

void Canvas::WhenDisabled()
{
    Element::WhenDisabled();
    std::erase(game().interface()._canvases, this);
}

void Canvas::SetOrder(int order)
{
    _order = order;
    if (activeAndEnabled())
    {
        std::ranges::stable_sort(game().interface()._canvases, {}, &Canvas::_order);
        Changed();
    }
}

float Canvas::scaleFactor() const
{
    return float(game().screen().height()) / _height;
}

void Canvas::SetShown(bool shown)
{
    _shown = shown;
    Changed();
}

void Canvas::SetTouchable(bool touchable)
{
    _touchable = touchable;
    Changed();
}

Placement Canvas::placement() const
{
    const float scale = scaleFactor();
    const Vector2 pixels{float(game().screen().width()), float(game().screen().height())};
    return {pixels / 2, {scale, 0}, {0, scale}, pixels / scale, {0.5f, 0.5f}};
}

// ---- Image

void Image::SetSprite(Sprite* sprite)
{
    _sprite = sprite;
    Changed();
}

void Image::SetColor(Color color)
{
    _color = color;
    Changed();
}

void Image::SetFillAmount(float amount)
{
    _fillAmount = Clamp01(amount);
    Changed();
}

void Image::SetTint(float tint)
{
    _tint = tint;
    Changed();
}

void Image::Draw(UiPen& pen, const Placement& at) const
{
    const Color color{_color.r * _tint, _color.g * _tint, _color.b * _tint, _color.a};
    Rect place = at.rect();
    if (_sprite)
    {
        pen.Icon(at, place, *_sprite, color, _fillAmount);
        return;
    }
    place.width *= _fillAmount;
    if (place.width > 0)
        pen.Panel(at, place, _radius, color);
}

// ---- Label

void Label::SetText(std::string_view text)
{
    if (text == _text)
        return;
    _text = text;
    Changed();
}

void Label::SetColor(Color color)
{
    _color = color;
    Changed();
}

void Label::SetFontSize(float size)
{
    _fontSize = size;
    Changed();
}

Vector2 Label::preferredSize() const
{
    const Canvas* const root = canvas();
    return game().interface().pen().Measure(_text, {_fontSize, _bold, _alignment, _color}, INFINITY,
                                            root ? root->scaleFactor() : 1);
}

void Label::Draw(UiPen& pen, const Placement& at) const
{
    pen.Text(at, at.rect(), _text, {_fontSize, _bold, _alignment, _color});
}

REFLECT(Element, Component)
{
    type.Field("anchorMin", &Element::_anchorMin);
    type.Field("anchorMax", &Element::_anchorMax);
    type.Field("pivot", &Element::_pivot);
    type.Field("position", &Element::_position);
    type.Field("size", &Element::_size);
}

REFLECT(Canvas, Element)
{
    type.Field("order", &Canvas::_order);
    type.Field("height", &Canvas::_height);
    type.Field("shown", &Canvas::_shown);
    type.Field("touchable", &Canvas::_touchable);
}

REFLECT(Image, Element)
{
    type.Field("sprite", &Image::_sprite).Optional();
    type.Field("color", &Image::_color);
    type.Field("fillAmount", &Image::_fillAmount);
    type.Field("radius", &Image::_radius);
    type.Field("catchesPointer", &Image::_catchesPointer);
}

REFLECT(Label, Element)
{
    type.Field("text", &Label::_text);
    type.Field("color", &Label::_color);
    type.Field("fontSize", &Label::_fontSize);
    type.Field("bold", &Label::_bold);
    type.Field("alignment", &Label::_alignment);
}

} // namespace platform
