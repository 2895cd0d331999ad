#pragma once

#include "core/names.h"
#include "platform/interface/ui.h"

namespace game
{

class DayNightCycleHandler;

/// The phone's clock shows the city's time while it runs.
class AppTime
{
public:
    static constexpr float ClocksDelaySeconds = 0.5f;

    /// The host runs its routine.
    AppTime(Component& host, const DayNightCycleHandler& dayNightCycleHandler, const Handle<Label>& currentTime)
        : _host(host), _dayNightCycleHandler(dayNightCycleHandler), _currentTime(currentTime)
    {
    }
    void Start();
    void Stop() { _clocksTicker.Stop(); }

private:
    Routine Ticking();

    Component& _host;
    const DayNightCycleHandler& _dayNightCycleHandler;
    Handle<Label> _currentTime;
    RoutineHandle _clocksTicker;
};

} // namespace game
