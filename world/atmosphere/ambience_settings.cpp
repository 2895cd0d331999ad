/*
 * Gives each channel its clips and fades its two sources, so that the one of the given period
 * reaches the wanted volume while the other goes silent.
 */
#include "world/atmosphere/ambience_settings.h"

#include "platform/game.h"

namespace game
{

void AmbienceMixer::SetClips(const AmbienceClips& clips)
{
    daySource->clip = clips.GetDayClip();
    nightSource->clip = clips.GetNightClip();
}

Routine AmbienceMixer::FadeVolume(float volume, DayPeriod dayPeriod, float duration)
{
    const bool isNight = dayPeriod == DayPeriod::Night;
    TweenVolume(_dayTween, daySource, isNight ? 0 : volume, duration);
    TweenVolume(_nightTween, nightSource, isNight ? volume : 0, duration);
    // Copies are watched, so a newer fade that replaces the members ends this wait by stopping
    // these two, and does not prolong it.
    co_await Until([day = _dayTween, night = _nightTween] { return !day.running() && !night.running(); });
}

void AmbienceMixer::TweenVolume(Tween& running, const Handle<AudioSource>& source, float volume, float duration)
{
    // Two fades of one source would both write its volume.
    running.Stop();
    if (!source)
        return;
    const auto begin = [source, volume] {
        // A source that plays already goes on without starting its clip over.
        if (volume > 0 && !source->playing())
            source->Play();
    };
    const auto complete = [source, volume] {
        if (volume <= 0)
            source->Stop();
    };
    // Begins at the volume reached so far, so a fade cut short goes on without a jump.
    running = source->game().tweens().Value(
        source->volume, volume,
        {.duration = duration, .owner = source->life(), .onStart = begin, .onComplete = complete},
        [source](float value) { source->volume = value; });
}

REFLECT(AmbienceClips, Asset)
{
    FIELDS(AmbienceClips, day, volume)
    type.Field("night", &AmbienceClips::night).Optional();
}

REFLECT(AmbienceManagerData, Asset) { FIELDS(AmbienceManagerData, checkWorker, defaultAmbience, instantFadeSpeed) }

REFLECT(AmbienceSoundProducer, Component) { FIELDS(AmbienceSoundProducer, clips, outerRadius, innerRadius) }

REFLECT_FIELDS(AmbienceMixer, daySource, nightSource)

REFLECT_FIELDS(AmbienceBindings, producers, primaryAmbience, secondaryAmbience)

} // namespace game
