#pragma once

#include "core/time/worker.h"
#include "platform/base/tweens.h"
#include "platform/sound/audio.h"
#include "world/atmosphere/day_night_settings.h"

namespace game
{

/// The sound of a place.
class AmbienceClips : public Asset
{
    REFLECTED(AmbienceClips)
public:
    AudioClip* day = nullptr;
    /// The day's, if there is none.
    AudioClip* night = nullptr;
    float volume = 1;

    AudioClip* GetDayClip() const { return day; }
    AudioClip* GetNightClip() const { return night ? night : day; }
    float GetVolume() const { return volume; }
};

class AmbienceManagerData : public Asset
{
    REFLECTED(AmbienceManagerData)
public:
    WorkerSettings* checkWorker = nullptr;
    /// That of the whole city.
    AmbienceClips* defaultAmbience = nullptr;
    /// Seconds of every fade.
    float instantFadeSpeed = 1.5f;
};

/// A place with a sound of its own.
class AmbienceSoundProducer : public Component
{
    REFLECTED(AmbienceSoundProducer)
public:
    AmbienceClips* clips = nullptr;
    /// Metres from which it is heard.
    float outerRadius = 90;
    /// Within which nothing else is.
    float innerRadius = 35;
};

/// One channel: a source for the day's sound and one for the night's.
struct AmbienceMixer
{
    REFLECTED(AmbienceMixer)
    Handle<AudioSource> daySource;
    Handle<AudioSource> nightSource;

    void SetClips(const AmbienceClips& clips);
    /// Ends when both have faded, or when a newer fade has taken over.
    Routine FadeVolume(float volume, DayPeriod dayPeriod, float duration);

private:
    /// The newest fade of a source is the one that counts.
    static void TweenVolume(Tween& running, const Handle<AudioSource>& source, float volume, float duration);

    Tween _dayTween;
    Tween _nightTween;
};

struct AmbienceBindings
{
    REFLECTED(AmbienceBindings)
    std::vector<Handle<AmbienceSoundProducer>> producers;
    AmbienceMixer primaryAmbience;
    AmbienceMixer secondaryAmbience;
};

} // namespace game
