/*
 * Keeps camera shakes and flashes as timed entries that fade by the game clock, and steps the
 * clouds of the listed particle systems. Advance drops what is over, then displaces the main
 * camera by the sum of the shakes. BeginFrame has to undo that before the game moves the camera,
 * or the offsets would pile up.
 */
#include "platform/effects/effects.h"

#include "platform/effects/particles.h"
#include "platform/game.h"
#include "platform/picture/camera.h"

namespace platform
{
namespace
{

/// Swings a second along each axis; they never meet in one beat.
constexpr Vector3 ShakeSpeed{17, 23, 13};

} // namespace

void Effects::Shake(float metres, float seconds)
{
    // Left divides by the seconds, so a length of zero must not get into the list.
    if (metres > 0 && seconds > 0)
        _shakes.push_back({_game.clock().exactTime(), seconds, metres, _random.InBall() * Pi});
}

void Effects::Flash(Color color, float seconds)
{
    if (color.a > 0 && seconds > 0)
        _flashes.push_back({.begin = _game.clock().exactTime(), .seconds = seconds, .color = color});
}

Color Effects::flash() const
{
    Color all{0, 0, 0, 0};
    for (const Fading& flash : _flashes)
    {
        // Lays each flash over the earlier ones. Two fresh ones of alpha 0.5 give an opacity of
        // 0.75, with the colour two thirds of the way to the later one. At opacity 0 the division
        // is skipped.
        const float share = flash.color.a * flash.Left(_game.clock().exactTime());
        const float opacity = share + all.a * (1 - share);
        all = opacity > 0 ? Lerp(all, flash.color, share / opacity) : all;
        all.a = opacity;
    }
    return all;
}

void Effects::BeginFrame()
{
    if (_shaken)
        _shaken->SetLocalPosition(_rest);
    _shaken = {};
}

void Effects::Advance()
{
    const double time = _game.clock().exactTime();
    for (ParticleSystem* const system : _particles)
    {
        const Object& object = system->object();
        if (system->style)
            system->_cloud.Advance(*system->style,
                                   {object.position(), object.rotation(), object.scale().x,
                                    system->emits ? system->rate : 0, system->firstColor},
                                   time, _random);
        system->_isListed = system->playing();
    }
    std::erase_if(_particles, [](const ParticleSystem* system) { return !system->_isListed; });

    const auto isOver = [&](const Fading& fading) { return fading.Left(time) <= 0; };
    std::erase_if(_flashes, isOver);
    std::erase_if(_shakes, isOver);
    const Camera* const camera = _game.screen().mainCamera();
    if (_shakes.empty() || !camera)
        return;
    Vector3 offset;
    for (const Fading& shake : _shakes)
    {
        // Age is in radians, a full turn a second, so ShakeSpeed.x gives 17 swings. Strength falls
        // with the square: at half time a quarter is left.
        const float age = float(time - shake.begin) * 2 * Pi;
        const float left = shake.Left(time);
        offset += Vector3{std::sin(shake.phase.x + age * ShakeSpeed.x), std::sin(shake.phase.y + age * ShakeSpeed.y),
                          std::sin(shake.phase.z + age * ShakeSpeed.z)} *
                  (shake.strength * left * left);
    }
    _shaken = camera->object();
    // Must be read before the offset is added, since BeginFrame restores it.
    _rest = _shaken->localPosition();
    _shaken->SetLocalPosition(_rest + offset);
}

} // namespace platform
