/*
 * Works out what lights a picture apart from its lamps: the sky, up to two directional lights, the
 * ambience, the haze and the water around the camera. The constructor settles this once for a
 * camera, and ApplyTo turns it into uniforms for as many programs as need it. A camera with a sky
 * of its own gets neither suns nor shadows nor water. Sky and lights are kept as bare pointers, so
 * they have to outlive the object.
 */
#include "platform/painter/lighting.h"

#include "platform/gl/program.h"
#include "platform/picture/camera.h"
#include "platform/picture/render.h"

namespace platform
{
namespace
{

/// What an intensity of 1 does to a white wall.
constexpr float Daylight = 1.5f;

/// A sun that sinks below the ground fades instead of going out at once.
Vector3 SunlightOf(const Light* sun)
{
    // Full light needs a slope of 0.05, a sun about 3 degrees high; 0.025 gives half, and at the
    // horizon or below nothing is left.
    return sun ? LightOf(*sun, Clamp01(-sun->object().forward().y * 20)) : Vector3::Zero;
}

Vector3 WayTo(const Light* sun) { return sun ? -sun->object().forward() : Vector3::Up; }

bool ThrowsShadows(const Light& light) { return light.shadows != LightShadows::None && light.shadowStrength > 0; }

} // namespace

Vector3 LightOf(const Light& light, float share) { return Linear(light.color, light.intensity * Daylight * share); }

Lighting::Lighting(const Rendering& rendering, const Camera& camera)
{
    // Static, because `sky` may still point to it after the constructor has ended.
    static const Sky DefaultSky;
    const Sky* const own = camera.sky.get();
    sky = own ? own : rendering.sky() ? rendering.sky() : &DefaultSky;
    const AmbientLight& around = own ? own->ambient : rendering.ambient;
    ambient = Linear(around.color, around.intensity);
    // Nobody wants haze on a map.
    const bool isMap = camera.parallelHeight > 0;
    hazeDistance = isMap ? 1e9f : sky->hazeDistance;
    if (own)
        return;
    for (const Light* const light : rendering.lights())
    {
        if (light->kind != LightKind::Directional)
            continue;
        // A light with shadows pushes out a sun without them, which becomes the second. Of A
        // without and B and C with shadows, A is the sun first, then B takes its place, and C at
        // last replaces A as the second.
        if (!sun || (ThrowsShadows(*light) && !ThrowsShadows(*sun)))
            second = std::exchange(sun, light);
        else
            second = light;
    }
    sunLight = SunlightOf(sun);
    secondLight = SunlightOf(second);
    // Without a sun its light is zero, so the null pointer is not followed. ApplyTo relies on this
    // too: shadows other than None mean that there is a sun.
    if (rendering.settings.shadows && camera.shadows && sunLight != Vector3::Zero && ThrowsShadows(*sun))
        shadows = sun->shadows;
    // The green of the horizon serves as the measure of brightness for the sea.
    if (camera.object().position().y < sky->seaLevel && !isMap)
        water = Linear(sky->sea, Linear(sky->colors().horizon).y);
}

void Lighting::ApplyTo(const GlProgram& program) const
{
    program.Set("toSun", WayTo(sun));
    program.Set("sunLight", sunLight);
    program.Set("toSecond", WayTo(second));
    program.Set("secondLight", secondLight);
    const SkyColors& colors = sky->colors();
    program.Set("zenith", colors.zenith);
    program.Set("horizon", colors.horizon);
    program.Set("ground", colors.ground);
    program.Set("shadowStrength", shadows != LightShadows::None ? sun->shadowStrength : 0.0f);
    program.Set("water", water);
    program.Set("night", night());
    program.Set("hazeDistance", hazeDistance);
    // Light from all around has the colours of the day, and that of the ambience on top.
    const Vector3 heaven = Lerp(Linear(sky->day.horizon), Linear(sky->day.zenith), 0.25f);
    program.Set("above", Scale(Scale(heaven, {0.62f, 0.52f, 0.45f}), ambient));
    // The ground throws back sunlight: without any it gives half of its colour, with a sunlight of
    // 1 it gives 2.1 times as much.
    program.Set("below", Scale(Scale(Linear(sky->day.ground), Vector3::One * 0.5f + sunLight * 1.6f), ambient));
}

} // namespace platform
