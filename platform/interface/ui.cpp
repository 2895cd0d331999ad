#include "platform/interface/ui.h"

#include "platform/game.h"
#include "platform/interface/interface.h"
#include "platform/interface/stack.h"
#include "platform/picture/camera.h"

#include <algorithm>
#include <cmath>

namespace platform
{
namespace
{

constexpr Vector2 Times(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }

} // namespace

// ---- Places

Vector2 Projection::ToScreen(Vector2 onPlane) const
{
    const Vector3 point{onPlane.x, onPlane.y, 1};
    // What lies behind the camera is not drawn: it only must not divide by zero.
    const float depth = std::max(Dot(rows[2], point), 1e-3f);
    return {Dot(rows[0], point) / depth, Dot(rows[1], point) / depth};
}

std::optional<Vector2> Projection::ToPlane(Vector2 screen) const
{
    // Both lines of points that appear at the screen's x and at its y; they meet in the one that is asked
    // for.
    const Vector3 point = Cross(rows[0] - rows[2] * screen.x, rows[1] - rows[2] * screen.y);
    if (point.z == 0)
        return std::nullopt;
    const Vector2 found{point.x / point.z, point.y / point.z};
    return DepthOf(found) > 0 ? std::optional(found) : std::nullopt;
}

std::optional<Vector2> Placement::Find(Vector2 screen) const
{
    const std::optional<Vector2> onPlane = projection ? projection->ToPlane(screen) : screen;
    const float area = xAxis.x * yAxis.y - xAxis.y * yAxis.x;
    if (!onPlane || area == 0)
        return std::nullopt;
    const Vector2 offset = *onPlane - origin;
    return Vector2{(offset.x * yAxis.y - offset.y * yAxis.x) / area, (offset.y * xAxis.x - offset.x * xAxis.y) / area};
}

bool Placement::Contains(Vector2 screen) const
{
    const std::optional<Vector2> local = Find(screen);
    return local && rect().Contains(*local);
}

Rect Placement::ScreenBox() const
{
    const Rect local = rect();
    Vector2 low = ToScreen(local.min());
    Vector2 high = low;
    for (const Vector2 corner : {Vector2{local.max().x, local.y}, local.max(), Vector2{local.x, local.max().y}})
    {
        const Vector2 point = ToScreen(corner);
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// ---- Element

void Element::WhenEnabled()
{
    object().Follow(Follower::Interface);
    Resized();
}

void Element::WhenDisabled()
{
    game().interface().Leave(object());
    Resized();
}

void Element::Changed() { game().interface().Changed(); }

void Element::Repaint() { game().interface().Repaint(); }

const Element& Element::Arranged() const
{
    game().interface().Arrange();
    return *this;
}

void Element::Resized()
{
    Changed();
    const Object* const parent = object().parent();
    if (const Handle<Stack> stack = parent ? parent->Find<Stack>() : Handle<Stack>())
        stack->Refresh();
}

Vector2 Element::offsetMin() const
{
    const Element& now = Arranged();
    return now._position - Times(now._size, _pivot);
}

Vector2 Element::offsetMax() const
{
    const Element& now = Arranged();
    return now._position + Times(now._size, Vector2::One - _pivot);
}

void Element::SetAnchors(Vector2 min, Vector2 max)
{
    _anchorMin = min;
    _anchorMax = max;
    Resized();
    game().interface().FitBelow();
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
    if (size.x == _size.x && size.y == _size.y)
        return;
    const bool isWider = size.x != _size.x;
    _size = size;
    Resized();
    if (isWider)
        game().interface().FitBelow();
}

void Element::SetOffsets(Vector2 min, Vector2 max)
{
    SetSizeDelta(max - min);
    SetAnchoredPosition(min + Times(_size, _pivot));
}

void Element::LineUp(Vector2 anchorMin, Vector2 anchorMax, Vector2 position, Vector2 size)
{
    const auto differs = [](Vector2 a, Vector2 b) { return a.x != b.x || a.y != b.y; };
    const bool isWider = anchorMin.x != _anchorMin.x || anchorMax.x != _anchorMax.x || size.x != _size.x;
    if (!isWider && !differs(anchorMin, _anchorMin) && !differs(anchorMax, _anchorMax) &&
        !differs(position, _position) && !differs(size, _size))
        return;
    _anchorMin = anchorMin;
    _anchorMax = anchorMax;
    _position = position;
    _size = size;
    Changed();
    if (isWider)
        game().interface().FitBelow();
}

void Element::SetOpacity(float opacity)
{
    opacity = Clamp01(opacity);
    if (opacity == _opacity)
        return;
    _opacity = opacity;
    Changed();
}

void Element::SetTouchable(bool touchable)
{
    _touchable = touchable;
    Changed();
}

Placement Element::Within(const Placement& parent) const
{
    const Vector2 span = _anchorMax - _anchorMin;
    const Vector2 pivot = Times(parent.size, _anchorMin + Times(span, _pivot) - parent.pivot) + _position;
    Placement own;
    own.origin = parent.ToPlane(pivot);
    own.projection = parent.projection;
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

Placement Element::outerPlacement() const
{
    const Object* const parent = object().parent();
    const Handle<Element> above = parent ? parent->FindUp<Element>() : Handle<Element>();
    return above ? above->placement() : Placement{};
}

Placement Element::placement() const
{
    game().interface().Arrange();
    return Within(outerPlacement());
}

void Element::SetScreenPosition(Vector2 position)
{
    const Placement outer = outerPlacement();
    SetAnchoredPosition(_position + outer.ToLocal(position) - outer.ToLocal(screenPosition()));
}

Canvas* Element::canvas() const { return object().FindUp<Canvas>().get(); }

// ---- Canvas

void Canvas::WhenEnabled()
{
    Element::WhenEnabled();
    std::vector<Canvas*>& canvases = game().interface()._canvases;
    const auto above = std::ranges::find_if(canvases, [this](const Canvas* other) { return LiesBelow(*other); });
    canvases.insert(above, this);
}

void Canvas::WhenDisabled()
{
    Element::WhenDisabled();
    std::erase(game().interface()._canvases, this);
}

bool Canvas::LiesBelow(const Canvas& other) const
{
    return _space != other._space ? _space > other._space : _order < other._order;
}

void Canvas::SetOrder(int order)
{
    _order = order;
    if (activeAndEnabled())
    {
        std::ranges::stable_sort(game().interface()._canvases,
                                 [](const Canvas* a, const Canvas* b) { return a->LiesBelow(*b); });
        Changed();
    }
}

float Canvas::scaleFactor() const
{
    return _space == CanvasSpace::World ? 1 : game().interface().unit() * (Interface::LeastUnits.y / _height);
}

Placement Canvas::placement() const
{
    const Vector2 pixels{float(game().screen().width()), float(game().screen().height())};
    if (_space == CanvasSpace::World)
    {
        const Camera* const camera = game().screen().mainCamera();
        const Matrix4 toClip = camera ? camera->projection() * camera->toView() * object().toWorld() : Matrix4();
        // The columns of x, y and the plane's origin; clip space reaches from -1 to 1.
        const auto row = [&](int i) { return Vector3{toClip.m[i], toClip.m[4 + i], toClip.m[12 + i]}; };
        _projection.rows[2] = row(3);
        _projection.rows[0] = (row(0) + row(3)) * (pixels.x / 2);
        _projection.rows[1] = (row(1) + row(3)) * (pixels.y / 2);
        return {{}, {1, 0}, {0, 1}, sizeDelta(), pivot(), &_projection};
    }
    const float scale = scaleFactor();
    return {pixels / 2, {scale, 0}, {0, scale}, pixels / scale, {0.5f, 0.5f}};
}

// ---- Graphic

void Graphic::SetColor(Color color)
{
    _color = color;
    Repaint();
}

// ---- Image

void Image::SetSprite(const Sprite* sprite)
{
    _sprite = sprite;
    Repaint();
}

void Image::SetTexture(const CameraTexture* texture)
{
    _texture = texture;
    Repaint();
}

void Image::SetFillAmount(float amount)
{
    _fillAmount = Clamp01(amount);
    Repaint();
}

void Image::SetTint(float tint)
{
    _tint = tint;
    Repaint();
}

void Image::Draw(UiPen& pen, const Placement& at) const
{
    if (_fillAmount <= 0)
        return;
    const Color full = color();
    const Color shaded{full.r * _tint, full.g * _tint, full.b * _tint, full.a};
    const bool isCutAround = _fill == ImageFill::Around && _fillAmount < 1;
    const float length = _fill == ImageFill::Around ? 1 : _fillAmount;
    Rect place = at.rect();
    if (_texture)
    {
        pen.View(at, place, *_texture, shaded);
        return;
    }
    if (isCutAround)
        pen.KeepSector(place.center(), _fillAmount);
    if (_sprite)
    {
        pen.Icon(at, place, *_sprite, shaded, length);
    }
    else
    {
        place.width *= length;
        if (_rim > 0)
            pen.Panel(at, {place.x - _rim, place.y - _rim, place.width + _rim * 2, place.height + _rim * 2},
                      _radius + _rim, {1, 1, 1, full.a * 0.4f});
        pen.Panel(at, place, _radius, shaded);
    }
    if (isCutAround)
        pen.KeepAll();
}

// ---- Label

void Label::WhenEnabled()
{
    Element::WhenEnabled();
    if (_fitsWidth || _fitsHeight)
        game().interface().Add(*this);
}

void Label::WhenDisabled()
{
    game().interface().Remove(*this);
    Element::WhenDisabled();
}

void Label::SetText(std::string_view text)
{
    _phrase = {};
    Write(text);
}

void Label::SetPhrase(const Phrase& phrase)
{
    if (!phrase.isLocalised())
        return SetText(phrase.text());
    if (phrase == _phrase)
        return;
    _phrase = phrase;
    Translate();
    if (!std::exchange(_followsLanguage, true))
        _languageChanged = game().localisation().OnLanguageChanged().Subscribe([this] { Translate(); });
}

void Label::Translate()
{
    if (_phrase.isLocalised())
        Write(_phrase.text());
}

void Label::Write(std::string_view text)
{
    if (text == _text)
        return;
    _text = text;
    Repaint();
    if ((_fitsWidth || _fitsHeight) && activeAndEnabled())
        game().interface().Refit(*this);
}

void Label::Fit()
{
    const Canvas* const root = canvas();
    const Vector2 wanted =
        game().interface().pen().Measure(_text, {_fontSize, _bold, _alignment, color(), _literal},
                                         _fitsWidth ? INFINITY : size().x, root ? root->scaleFactor() : 1);
    const Vector2 current = sizeDelta();
    SetSizeDelta({_fitsWidth ? wanted.x : current.x, _fitsHeight ? wanted.y : current.y});
}

void Label::Draw(UiPen& pen, const Placement& at) const
{
    pen.Text(at, at.rect(), _text, {_fontSize, _bold, _alignment, color(), _literal});
}

REFLECT(Element, Component)
{
    type.Field("anchorMin", &Element::_anchorMin);
    type.Field("anchorMax", &Element::_anchorMax);
    type.Field("pivot", &Element::_pivot);
    type.Field("position", &Element::_position);
    type.Field("size", &Element::_size);
    type.Field("opacity", &Element::_opacity);
    type.Field("touchable", &Element::_touchable);
    type.Field("clips", &Element::_clips);
    type.Operation("SetOpacity", &Element::SetOpacity);
}

REFLECT(Canvas, Element)
{
    type.Field("space", &Canvas::_space);
    type.Field("order", &Canvas::_order);
    type.Field("height", &Canvas::_height);
    type.Field("blockedByWorld", &Canvas::_blockedByWorld);
}

REFLECT(Graphic, Element) { type.Field("color", &Graphic::_color); }

REFLECT(Image, Graphic)
{
    type.Field("sprite", &Image::_sprite).Optional();
    type.Field("texture", &Image::_texture).Optional();
    type.Field("fillAmount", &Image::_fillAmount);
    type.Field("fill", &Image::_fill);
    type.Field("radius", &Image::_radius);
    type.Field("rim", &Image::_rim);
    type.Field("catchesPointer", &Image::_catchesPointer);
    type.Operation("SetFillAmount", &Image::SetFillAmount);
}

REFLECT(Label, Graphic)
{
    type.Field("text", &Label::_text);
    type.Field("fontSize", &Label::_fontSize);
    type.Field("bold", &Label::_bold);
    type.Field("alignment", &Label::_alignment);
    type.Field("literal", &Label::_literal);
    type.Field("fitsWidth", &Label::_fitsWidth);
    type.Field("fitsHeight", &Label::_fitsHeight);
}

} // namespace platform
