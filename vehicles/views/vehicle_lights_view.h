/*
 * Parts the lamps of a vehicle from the rule that lights them: one component holds the two groups
 * and switches them, the other decides when and acts through it.
 */
#pragma once

#include "flow/damage/damage.h"
#include "vehicles/vehicle.h"
#include "world/atmosphere/day_night_cycle_handler.h"

namespace game
{

class VehicleLightsBindingsView : public Component
{
    REFLECTED(VehicleLightsBindingsView)
public:
    std::vector<Handle<Object>> frontLights;
    std::vector<Handle<Object>> rearLights;

    void SetFrontLightsState(bool on);
    void SetRearLightsState(bool on);
    void EnableFront() { SetFrontLightsState(true); }
    void DisableFront() { SetFrontLightsState(false); }
    void EnableRear() { SetRearLightsState(true); }
    void DisableRear() { SetRearLightsState(false); }
    void EnableAll();
    void DisableAll();
};

/// Has the lights on while somebody drives at night.
class VehicleLightsView : public Component
{
    REFLECTED(VehicleLightsView)
public:
    // Must be set before the view is enabled, since WhenEnabled begins by switching everything off
    // through it.
    Handle<VehicleLightsBindingsView> lightsBindings;
    bool autoEnable = true;

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override { _dayListener.Clear(); }

private:
    void ApplyDayPeriod();
    void OnDayPeriodChanged(DayPeriod) { ApplyDayPeriod(); }
    void SwitchOff() { lightsBindings->DisableAll(); }
    /// None in a scene without a day.
    DayNightCycleHandler* dayNight() const;

    Handle<IEnterableVehicle> _vehicle;
    Handle<IDamage> _damage;
    // Holds the day cycle's subscription alone; clearing it on disable keeps a second enable from
    // adding it twice.
    Subscriptions _dayListener;
};

} // namespace game
