#pragma once

#include "core/names.h"
#include "platform/base/events.h"

namespace platform
{
class Clock;
}

namespace game
{

/// A counted pause of the game's time: it runs again when the last request is released.
class TimeScaleProvider
{
public:
    explicit TimeScaleProvider(Clock& clock) : _clock(clock) {}

    void Pause();
    void Play();

    Event<> OnBeforePauseEvent;
    Event<> OnPauseEvent;
    Event<> OnPlayEvent;

private:
    Clock& _clock;
    int _pausesCount = 0;
};

} // namespace game
