#include "platform/effects/particle_element.h"

#include "platform/effects/effects.h"
#include "platform/game.h"
#include "platform/interface/interface.h"
#include "platform/picture/render.h"

namespace platform
{

void ParticleElement::Play() { _cloud.Start(game().clock().exactTime()); }

void ParticleElement::WhenDisabled()
{
    _cloud.Clear();
    Element::WhenDisabled();
}

void ParticleElement::AfterFrame()
{
    if (!playing() || !style)
        return;
    _cloud.Advance(*style, {}, game().clock().exactTime(), game().rendering().effects().random());
    Repaint();
}

void ParticleElement::Draw(UiPen& pen, const Placement& at) const
{
    if (!style)
        return;
    const double time = game().clock().exactTime();
    const Vector2 middle = at.rect().center();
    for (int i = 0; i < _cloud.count(); ++i)
    {
        const ParticleCloud::Look look = _cloud.LookOf(*style, i, time);
        const float angle = look.angle * DegreesToRadians;
        const Vector2 right{std::cos(angle), std::sin(angle)};
        Placement own = at;
        own.origin = at.ToPlane(middle + Vector2{look.position.x, look.position.y});
        own.xAxis = at.xAxis * right.x + at.yAxis * right.y;
        own.yAxis = at.yAxis * right.x - at.xAxis * right.y;
        const Rect place{-look.size / 2, -look.size / 2, look.size, look.size};
        if (sprite)
            pen.Icon(own, place, *sprite, look.color, 1);
        else
            pen.Panel(own, place, look.size / 2, look.color);
    }
}

REFLECT(ParticleElement, Element)
{
    FIELDS(ParticleElement, style)
    type.Field("sprite", &ParticleElement::sprite).Optional();
}

} // namespace platform
