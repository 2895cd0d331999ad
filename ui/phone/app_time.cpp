/*
 * Writes the city's hours and minutes into the label every half second; Start stops an earlier
 * routine first, so repeated calls leave only one running.
 */
#include "ui/phone/app_time.h"

#include "core/texts/strings.h"
#include "world/atmosphere/day_night_cycle_handler.h"

namespace game
{

void AppTime::Start()
{
    Stop();
    _clocksTicker = _host.StartRoutine(Ticking());
}

Routine AppTime::Ticking()
{
    while (_currentTime)
    {
        const DayNightTime now = _dayNightCycleHandler.GetCurrentTime();
        _currentTime->SetText(Strings::FormatTime(now.Hours, now.Minutes));
        co_await Seconds(ClocksDelaySeconds);
    }
}

} // namespace game
