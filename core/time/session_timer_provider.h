#pragma once

#include "core/names.h"
#include "platform/base/events.h"

namespace platform
{
class Clock;
}

namespace game
{

/// The session clock on unscaled time, advanced once a frame. What a frame runs over a threshold is dropped.
class SessionTimerProvider
{
public:
    static constexpr float SecondsInMinute = 60;
    static constexpr float SecondsInHalfMinute = 30;
    static constexpr float TickInSeconds = 10;

    explicit SessionTimerProvider(const Clock& clock) : _clock(clock) {}

    void UpdateFrame();
    int GetMinutes() const { return _minutes; }

    /// With the minutes of this session.
    Event<int> OnSessionMinuteChangedEvent;
    Event<> OnSessionTimerTickEvent;
    Event<> OnSessionTimerHalfMinuteTick;

private:
    const Clock& _clock;
    int _minutes = 0;
    float _time = 0;
    float _timerHalfMinute = 0;
    float _timerTick = 0;
};

} // namespace game
