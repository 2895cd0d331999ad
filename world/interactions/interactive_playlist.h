#pragma once

#include "core/names.h"
#include "platform/sound/audio.h"

namespace game
{

class SoundsCatalog;

/// Plays one sound after the other, and another one each time that it is switched on.
class InteractivePlaylist : public Component
{
    REFLECTED(InteractivePlaylist)
public:
    SoundsCatalog* playlist = nullptr;
    Handle<AudioSource> player;

    void WhenEnabled() override { Play(); }
    void WhenDisabled() override { Stop(); }
    void Play();
    void Stop();

private:
    Routine Playing();

    int _index = 0;
    RoutineHandle _playing;
};

} // namespace game
