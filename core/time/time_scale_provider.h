#pragma once

#include "core/names.h"
#include "platform/base/events.h"

#include <utility>

namespace platform
{
class Clock;
}

namespace game
{

/// A counted pause of the game's time: it runs again when the last request is released. Who pauses keeps a TimePause.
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

/// Holds the game's time until it ends, at the latest with its owner.
class TimePause
{
public:
    TimePause() = default;
    explicit TimePause(TimeScaleProvider& time) : _time(&time) { time.Pause(); }
    TimePause(TimePause&& other) noexcept : _time(std::exchange(other._time, nullptr)) {}
    TimePause& operator=(TimePause&& other) noexcept
    {
        std::swap(_time, other._time);
        return *this;
    }
    ~TimePause() { End(); }
    void End()
    {
        if (TimeScaleProvider* const time = std::exchange(_time, nullptr))
            time->Play();
    }
    explicit operator bool() const { return _time != nullptr; }

private:
    TimeScaleProvider* _time = nullptr;
};

} // namespace game
