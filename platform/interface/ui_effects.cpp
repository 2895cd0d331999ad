/*
 * Changes how interface elements look after they have drawn themselves, and draws one cover for
 * the screen. An enabled effect stands in the list of the element on its object and leaves it when
 * disabled. Setters only store a value and ask for a repaint; the work happens in Change, which
 * gets vertices in screen pixels and takes them back to the element's units through the placement.
 * Gradient and Greying recolour the element itself, while DropShadow and Shine recolour a copy
 * below or above it. ScreenTransition is a graphic, not an effect, and draws its own panels.
 */
#include "platform/interface/ui_effects.h"

#include "platform/game.h"
#include "platform/interface/interface.h"

#include <algorithm>
#include <cmath>

namespace platform
{

void UiEffect::WhenEnabled()
{
    // The element keeps a plain pointer, so WhenDisabled has to take it out again. Without an
    // element on the object the effect does nothing.
    if (const Handle<Element> element = object().Find<Element>())
        element->_effects.push_back(this);
    Repaint();
}

void UiEffect::WhenDisabled()
{
    if (const Handle<Element> element = object().Find<Element>())
        std::erase(element->_effects, this);
    Repaint();
}

void UiEffect::Repaint() { game().interface().Repaint(); }

// ---- Gradient

void Gradient::SetFrom(Color color)
{
    _from = color;
    Repaint();
}

void Gradient::SetTo(Color color)
{
    _to = color;
    Repaint();
}

void Gradient::SetAngle(float degrees)
{
    _angle = degrees;
    Repaint();
}

void Gradient::SetOffset(float offset)
{
    _offset = offset;
    Repaint();
}

void Gradient::Change(std::span<UiVertex> vertices, const Placement& at) const
{
    const Rect rect = at.rect();
    // At the default -90 degrees this points straight down, so the first colour lies at the top
    // and the second at the bottom.
    const Vector2 direction{std::cos(_angle * DegreesToRadians), std::sin(_angle * DegreesToRadians)};
    // From one corner to the opposite one, whatever the angle.
    const float reach = std::abs(direction.x) * rect.width + std::abs(direction.y) * rect.height;
    // An element without extent along the direction would make the division below fail.
    if (reach <= 0)
        return;
    for (UiVertex& vertex : vertices)
    {
        // With offset 0 and a height of 100 at -90 degrees, a vertex at the top edge gives 0.5 -
        // 50 / 100 = 0, the centre 0.5 and the bottom edge 1.
        const float share = 0.5f + Dot(at.ToLocal(vertex.position) - rect.center(), direction) / reach - _offset / 2;
        const Color own = Unpack(vertex.color);
        const Color tint = Lerp(_from, _to, share);
        vertex.color = Pack({own.r * tint.r, own.g * tint.g, own.b * tint.b, own.a * tint.a});
    }
}

// ---- DropShadow

void DropShadow::SetColor(Color color)
{
    _color = color;
    Repaint();
}

void DropShadow::Change(std::span<UiVertex> vertices, const Placement& at) const
{
    // The difference of two screen points leaves out the origin but keeps scale and rotation: at 2
    // pixels for each unit, (3, -3) becomes (6, -6). It is measured at the pivot, and every vertex
    // moves by the same amount.
    const Vector2 distance = at.ToScreen(_distance) - at.ToScreen({});
    for (UiVertex& vertex : vertices)
    {
        vertex.position += distance;
        // Only the alpha of the vertex counts, so a half transparent element casts a shadow of
        // half the strength.
        vertex.color = Pack({_color.r, _color.g, _color.b, _color.a * Unpack(vertex.color).a});
    }
}

// ---- Shine

void Shine::AfterFrame()
{
    // The remainder is taken in double, before the cast, so that a long running time does not make
    // the motion coarse. With 0.7 and 1.3 seconds a round lasts 2: at 0.35 the share is 0.5, and
    // from 0.7 on it stays 1.
    const double length = double(_duration + _pause);
    if (_duration <= 0)
        return;
    const float share = std::min(float(std::fmod(game().clock().exactUnscaledTime(), length)) / _duration, 1.0f);
    // Through the pause the share does not change, so nothing is repainted. The step to 1 still
    // repaints once, which removes the last copy.
    if (share != std::exchange(_share, share))
        Repaint();
}

Shine::Band Shine::BandOn(const Placement& at) const
{
    const Rect rect = at.rect();
    // A little aslant.
    const Vector2 direction = Normalized(Vector2{1, -0.4f});
    const float reach = (std::abs(direction.x) * rect.width + std::abs(direction.y) * rect.height) / 2;
    const float half = reach * _width;
    // The way is longer than the element by the band's half width at each end, so the gloss enters
    // and leaves fully outside. With a reach of 100 and a width of 0.25 the middle runs from -125
    // to 125 about the centre.
    return {direction, Dot(rect.center(), direction) + (reach + half) * (_share * 2 - 1), half};
}

void Shine::Copy(UiPen& pen, const Placement& at, const std::function<std::span<UiVertex>()>& draw) const
{
    if (_share >= 1)
        return;
    const Band band = BandOn(at);
    // The band has to be set before the copy is drawn and lifted afterwards, or later drawing
    // would be cut too. Change sets the strength at vertices only, so a large panel with all its
    // corners outside the band would show no gloss by that alone.
    pen.KeepBand(band.direction, band.middle - band.half, band.middle + band.half);
    Change(draw(), at);
    pen.KeepAll();
}

void Shine::Change(std::span<UiVertex> vertices, const Placement& at) const
{
    const Band band = BandOn(at);
    for (UiVertex& vertex : vertices)
    {
        const float away = std::abs(Dot(at.ToLocal(vertex.position), band.direction) - band.middle);
        // Fades evenly from the middle to the edges: 10 units away in a band of half width 25
        // leaves 0.6. The lower bound avoids dividing by zero.
        const float strength = Clamp01(1 - away / std::max(band.half, 1e-3f));
        vertex.color = Pack({_color.r, _color.g, _color.b, _color.a * strength * Unpack(vertex.color).a});
    }
}

// ---- ScreenTransition

void ScreenTransition::SetEffectFactor(float factor)
{
    _effectFactor = Clamp01(factor);
    Repaint();
}

void ScreenTransition::Draw(UiPen& pen, const Placement& at) const
{
    const Rect rect = at.rect();
    if (_effectFactor >= 1)
        pen.Panel(at, rect, 0, color());
    if (_effectFactor <= 0 || _effectFactor >= 1 || _cell <= 0)
        return;
    // Squares on their corners, which grow until they cover the gaps between them.
    constexpr float Spread = 1.5f;
    const float diagonal = std::sqrt(0.5f);
    Placement cell = at;
    // Turns the axes by 45 degrees; the factor keeps their length, so sides are still counted in
    // units.
    cell.xAxis = (at.xAxis + at.yAxis) * diagonal;
    cell.yAxis = (at.yAxis - at.xAxis) * diagonal;
    for (float x = _cell / 2; x < rect.width + _cell / 2; x += _cell)
    {
        // Columns further right start later. At a factor of 0.4 the first column has 0.4 * 2.5 = 1
        // and is full, one 0.4 of the width along has 0.4, and those from two thirds on have
        // nothing yet.
        const float grown = Clamp01(_effectFactor * (1 + Spread) - Spread * Clamp01((x - _cell / 2) / rect.width));
        // Fully grown, a square reaches one cell from its centre to each corner, just enough to
        // meet the middle of the gap between four centres.
        const float side = _cell * grown / diagonal;
        // Growth never rises towards the right, so the remaining columns are empty as well.
        if (side <= 0)
            break;
        for (float y = _cell / 2; y < rect.height + _cell / 2; y += _cell)
        {
            cell.origin = at.ToPlane({rect.x + x, rect.y + y});
            pen.Panel(cell, {-side / 2, -side / 2, side, side}, 0, color());
        }
    }
}

// ---- Greying

void Greying::Change(std::span<UiVertex> vertices, const Placement&) const
{
    for (UiVertex& vertex : vertices)
    {
        const Color own = Unpack(vertex.color);
        // The weights add up to 1, so white stays white and greys keep their brightness.
        const float light = own.r * 0.3f + own.g * 0.59f + own.b * 0.11f;
        vertex.color = Pack({light, light, light, own.a});
    }
}

REFLECT(UiEffect, Component) {}

REFLECT(Gradient, UiEffect)
{
    type.Field("from", &Gradient::_from);
    type.Field("to", &Gradient::_to);
    type.Field("angle", &Gradient::_angle);
    type.Field("offset", &Gradient::_offset);
    type.Operation("SetAngle", &Gradient::SetAngle);
}

REFLECT(DropShadow, UiEffect)
{
    type.Field("color", &DropShadow::_color);
    type.Field("distance", &DropShadow::_distance);
}

REFLECT(Shine, UiEffect)
{
    type.Field("color", &Shine::_color);
    type.Field("duration", &Shine::_duration);
    type.Field("pause", &Shine::_pause);
    type.Field("width", &Shine::_width);
}

REFLECT(ScreenTransition, Graphic)
{
    type.Field("effectFactor", &ScreenTransition::_effectFactor);
    type.Field("cell", &ScreenTransition::_cell);
}

REFLECT(Greying, UiEffect) {}

} // namespace platform
