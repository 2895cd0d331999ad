#pragma once

#include "platform/scene/scene.h"

namespace platform
{

ENUMERATION(LightKind,
            /// Seen from everywhere. Shines along its object's forward direction, and not at all upwards: a sun below
            /// the ground lights nothing.
            Directional,
            /// To all sides.
            Point,
            /// A cone along the forward direction.
            Spot)

ENUMERATION(LightShadows, None, Hard, Soft)

/// Two directional lights are drawn, the one with shadows as the sun, and those of the others that are nearest.
class Light : public Component
{
    REFLECTED(Light)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

    LightKind kind = LightKind::Point;
    Color color;
    /// 1 is full daylight, from a lamp right beside it.
    float intensity = 1;
    /// Metres at which a point or spot light has faded away.
    float range = 10;
    /// Degrees from one side of a spot light to the other.
    float angle = 60;
    /// Thrown by one directional light.
    LightShadows shadows = LightShadows::None;
    /// 1 leaves nothing of the light, 0 all of it.
    float shadowStrength = 1;
};

/// Light from all around.
struct AmbientLight
{
    REFLECTED(AmbientLight)
    Color color;
    float intensity = 1;
};

struct SkyColors
{
    REFLECTED(SkyColors)
    Color zenith;
    Color horizon;
    /// Below the horizon.
    Color ground;
};

/// What lies between and behind things.
class Sky : public Component
{
    REFLECTED(Sky)
public:
    /// A camera of its own may show one that is off.
    void WhenCreated() override { Refresh(); }
    void WhenEnabled() override;
    void WhenDisabled() override;

    /// 0 by day, 0.5 in the evening, 1 by night.
    float timeOfDay = 0;
    SkyColors day{{0.24f, 0.52f, 0.82f, 1}, {0.84f, 0.89f, 0.91f, 1}, {0.36f, 0.34f, 0.32f, 1}};
    SkyColors evening{{0.26f, 0.30f, 0.55f, 1}, {0.95f, 0.62f, 0.42f, 1}, {0.27f, 0.22f, 0.22f, 1}};
    SkyColors night{{0.04f, 0.06f, 0.15f, 1}, {0.13f, 0.17f, 0.30f, 1}, {0.07f, 0.08f, 0.11f, 1}};
    /// What the scene begins with.
    AmbientLight ambient;
    /// Metres at which the haze takes half of the colour.
    float hazeDistance = 450;
    /// Height of the sea, and how it looks from below; nobody dives in a scene without.
    float seaLevel = -1e9f;
    Color sea{0.16f, 0.5f, 0.6f, 1};

    /// After a change of the time of day.
    void Refresh();
    const SkyColors& colors() const { return _colors; }

private:
    SkyColors _colors = day;
};

} // namespace platform
