/*
 * Adds each frame's unscaled time to three separate timers and raises an event for each one that
 * reaches its threshold, so session time counts on while the game's time stands.
 */
#include "core/time/session_timer_provider.h"

#include "platform/base/clock.h"

namespace game
{

void SessionTimerProvider::UpdateFrame()
{
    const float seconds = _clock.unscaledFrameTime();
    const auto passes = [seconds](float& timer, float threshold) {
        timer += seconds;
        // Summed frame times fall a hair short.
        if (timer < threshold - float(TimeTolerance))
            return false;
        timer = 0;
        return true;
    };
    const bool halfMinute = passes(_timerHalfMinute, SecondsInHalfMinute);
    const bool tick = passes(_timerTick, TickInSeconds);
    const bool minute = passes(_time, SecondsInMinute);
    // When all three fall in one frame, tick and half-minute listeners still read the old count
    // from GetMinutes.
    if (tick)
        OnSessionTimerTickEvent.Raise();
    if (halfMinute)
        OnSessionTimerHalfMinuteTick.Raise();
    if (minute)
        OnSessionMinuteChangedEvent.Raise(++_minutes);
}

} // namespace game
