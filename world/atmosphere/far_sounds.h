#pragma once

#include "core/helpers/min_max_value.h"
#include "platform/base/random.h"
#include "platform/sound/audio.h"

#include <vector>

namespace game
{

/// Now and then something is heard from somewhere in the streets: a horn, a door, a dog.
class FarSounds : public Component
{
    REFLECTED(FarSounds)
public:
    Handle<AudioSource> source;
    std::vector<AudioClip*> clips;
    /// It belongs to these: silent where they are.
    std::vector<Handle<AudioSource>> hums;
    /// Seconds between two.
    MinMaxValue pause;
    /// Metres from who hears it.
    MinMaxValue distance;

    void WhenEnabled() override { StartRoutine(Sounding()); }

private:
    Routine Sounding();

    /// Of its own: what is only heard changes nothing in a run.
    Random _random{0};
};

} // namespace game
