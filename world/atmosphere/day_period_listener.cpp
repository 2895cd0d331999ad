#include "world/atmosphere/day_period_listener.h"

#include "flow/game_play_handler.h"
#include "world/atmosphere/day_night_cycle_handler.h"

namespace game
{

void DayPeriodListener::WhenEnabled()
{
    if (!GamePlayHandler::Instance)
        return;
    DayNightCycleHandler& day = GamePlayHandler::Instance->dayNightCycleHandler();
    OnDayPeriodChanged(day.GetCurrentDayPeriod());
    _following.Add(day.OnDayPeriodChanged, this, &DayPeriodListener::OnDayPeriodChanged);
}

void DayPeriodListener::OnDayPeriodChanged(DayPeriod period)
{
    switch (period)
    {
    case DayPeriod::Day: onDay.Raise(); break;
    case DayPeriod::Evening: onEvening.Raise(); break;
    case DayPeriod::Night: onNight.Raise(); break;
    }
}

REFLECT(DayPeriodListener, Component) { FIELDS(DayPeriodListener, onDay, onEvening, onNight) }

} // namespace game
