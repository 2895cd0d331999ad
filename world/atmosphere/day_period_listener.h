#pragma once

#include "platform/data/bound_event.h"
#include "world/atmosphere/day_night_settings.h"

namespace game
{

/// Tells things of the scene which period of the day it is, at once when it is switched on.
class DayPeriodListener : public Component
{
    REFLECTED(DayPeriodListener)
public:
    /// After the root of the gameplay scene, whose day it follows.
    static constexpr int Order = 1;

    void WhenEnabled() override;
    void WhenDisabled() override { _following.Clear(); }

    BoundEvent<> onDay;
    BoundEvent<> onEvening;
    BoundEvent<> onNight;

private:
    void OnDayPeriodChanged(DayPeriod period);

    Subscriptions _following;
};

} // namespace game
