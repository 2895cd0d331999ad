/*
 * Plays the particles, sounds, shakes and flashes of one object together and tells when they are
 * over. Play starts everything anew and sets _end to when the longest shake or flash runs out;
 * playing() joins that time with the particles and sounds still running. PlayApart relies on this
 * to destroy the object once all is done.
 */
#include "platform/effects/feedback.h"

#include "platform/effects/effects.h"
#include "platform/effects/particles.h"
#include "platform/game.h"
#include "platform/picture/camera.h"
#include "platform/picture/render.h"
#include "platform/sound/audio.h"

#include <algorithm>

namespace platform
{

void FeedbackPlayer::WhenCreated()
{
    // Gathered only here, so inactive children are included and effects added later are not
    // played.
    _particles = object().FindAllDown<ParticleSystem>(Inactive::Included);
    _sounds = object().FindAllDown<AudioSource>(Inactive::Included);
}

void FeedbackPlayer::WhenDisabled() { Stop(); }

void FeedbackPlayer::Play(Vector3 position, float intensity)
{
    Stop();
    object().SetPosition(position);
    for (const Handle<ParticleSystem>& particles : _particles)
    {
        if (!particles)
            continue;
        particles->rate = intensity;
        particles->Play();
    }
    for (const Handle<AudioSource>& sound : _sounds)
    {
        if (!sound)
            continue;
        // A looped sound takes no account of the intensity.
        if (sound->loop)
            sound->Play();
        else
            sound->PlayOnce(sound->clip, intensity);
    }

    const Camera* const camera = game().screen().mainCamera();
    const float distance = camera ? Distance(camera->object().position(), position) : 0;
    // Falls off evenly with the camera's distance: at 4 metres with a reach of 10, 0.6 of the
    // intensity is left. A reach of 0, or no camera, gives the full intensity.
    const auto felt = [&](float reach) { return intensity * (reach > 0 ? Clamp01(1 - distance / reach) : 1); };
    const double now = game().clock().exactTime();
    _end = now;
    for (const ShakeFeedback& shake : shakes)
    {
        game().rendering().effects().Shake(shake.metres * felt(shake.reach), shake.seconds);
        _end = std::max(_end, now + double(shake.seconds));
    }
    for (const FlashFeedback& flash : flashes)
    {
        Color color = flash.color;
        color.a *= felt(flash.reach);
        game().rendering().effects().Flash(color, flash.seconds);
        _end = std::max(_end, now + double(flash.seconds));
    }
}

void FeedbackPlayer::Stop()
{
    for (const Handle<ParticleSystem>& particles : _particles)
    {
        if (particles)
            particles->Stop();
    }
    for (const Handle<AudioSource>& sound : _sounds)
    {
        if (sound)
            sound->Stop();
    }
    // Shakes and flashes already handed to Effects fade out there; only this player stops counting
    // them.
    _end = 0;
}

void FeedbackPlayer::PlayApart()
{
    object().SetParent(nullptr);
    Play();
    StartRoutine(Ending());
}

Routine FeedbackPlayer::Ending()
{
    // Play has already set _end, so the wait does not finish before the effect has begun.
    co_await Until([this] { return !playing(); });
    object().Destroy();
}

bool FeedbackPlayer::playing() const
{
    const auto plays = [](const auto& effect) { return effect && effect->playing(); };
    return game().clock().exactTime() < _end || std::ranges::any_of(_particles, plays) ||
           std::ranges::any_of(_sounds, plays);
}

REFLECT_FIELDS(ShakeFeedback, metres, seconds, reach)

REFLECT_FIELDS(FlashFeedback, color, seconds, reach)

REFLECT(FeedbackPlayer, Component)
{
    // Play is overloaded; the cast picks the form without arguments for the data to call.
    FIELDS(FeedbackPlayer, shakes, flashes)
    type.Operation("Play", static_cast<void (FeedbackPlayer::*)()>(&FeedbackPlayer::Play));
    type.Operation("Stop", &FeedbackPlayer::Stop);
}

} // namespace platform
