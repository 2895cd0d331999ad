/*
 * Keeps the rendering's lists of lights and skies in step with what is enabled. A sky mixes its
 * colours before it is listed, and hands over its ambient light when it is switched on.
 */
#include "platform/picture/light.h"

#include "platform/game.h"
#include "platform/picture/render.h"

namespace platform
{

void Light::WhenEnabled() { game().rendering()._lights.push_back(this); }

void Light::WhenDisabled() { std::erase(game().rendering()._lights, this); }

void Sky::WhenEnabled()
{
    Refresh();
    game().rendering()._skies.push_back(this);
    game().rendering().ambient = ambient;
}

void Sky::WhenDisabled() { std::erase(game().rendering()._skies, this); }

// Runs from day at 0 through evening at 0.5 to night at 1. A time of 0.75 doubles to 1.5, which is
// halfway from evening to night.
void Sky::Refresh()
{
    const float part = Clamp01(timeOfDay) * 2;
    const SkyColors& from = part < 1 ? day : evening;
    const SkyColors& to = part < 1 ? evening : night;
    const float share = part < 1 ? part : part - 1;
    _colors = {Lerp(from.zenith, to.zenith, share), Lerp(from.horizon, to.horizon, share),
               Lerp(from.ground, to.ground, share)};
}

REFLECT(Light, Component) { FIELDS(Light, kind, color, intensity, range, angle, shadows, shadowStrength) }

REFLECT_FIELDS(AmbientLight, color, intensity)

REFLECT_FIELDS(SkyColors, zenith, horizon, ground)

REFLECT(Sky, Component) { FIELDS(Sky, timeOfDay, day, evening, night, ambient, hazeDistance, seaLevel, sea) }

} // namespace platform
