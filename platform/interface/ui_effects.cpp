#include "platform/interface/ui_effects.h"

#include "platform/game.h"
#include "platform/interface/interface.h"

#include <algorithm>
#include <cmath>

namespace platform
{

void UiEffect::WhenEnabled()
{
    if (const Handle<Element> element = object().Find<Element>())
        element->_effects.push_back(this);
    game().interface().Repaint();
}

void UiEffect::WhenDisabled()
{
    if (const Handle<Element> element = object().Find<Element>())
        std::erase(element->_effects, this);
    game().interface().Repaint();
}

// ---- Gradient

void Gradient::Change(std::span<UiVertex> vertices, const Placement& at) const
{
    const Rect rect = at.rect();
    const Vector2 direction{std::cos(_angle * DegreesToRadians), std::sin(_angle * DegreesToRadians)};
    // From one corner to the opposite one, whatever the angle.
    const float reach = std::abs(direction.x) * rect.width + std::abs(direction.y) * rect.height;
    if (reach <= 0)
        return;
    for (UiVertex& vertex : vertices)
    {
        const float share = 0.5f + Dot(at.ToLocal(vertex.position) - rect.center(), direction) / reach - _offset / 2;
        const Color own = Unpack(vertex.color);
        const Color tint = Lerp(_from, _to, share);
        vertex.color = Pack({own.r * tint.r, own.g * tint.g, own.b * tint.b, own.a * tint.a});
    }
}

// ---- DropShadow

void DropShadow::Change(std::span<UiVertex> vertices, const Placement& at) const
{
    const Vector2 distance = at.ToScreen(_distance) - at.ToScreen({});
    for (UiVertex& vertex : vertices)
    {
        vertex.position += distance;
        vertex.color = Pack({_color.r, _color.g, _color.b, _color.a * Unpack(vertex.color).a});
    }
}

// ---- Greying

void Greying::Change(std::span<UiVertex> vertices, const Placement&) const
{
    for (UiVertex& vertex : vertices)
    {
        const Color own = Unpack(vertex.color);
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
}

REFLECT(DropShadow, UiEffect)
{
    type.Field("color", &DropShadow::_color);
    type.Field("distance", &DropShadow::_distance);
}

REFLECT(Greying, UiEffect) {}

} // namespace platform
