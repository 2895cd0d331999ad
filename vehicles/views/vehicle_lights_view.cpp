/*
 * Switches a vehicle's front and rear lamps, by hand through the bindings or by itself with the
 * time of day. Entering, a reset of the damage and a new day period lead to ApplyDayPeriod, while
 * leaving and death lead to SwitchOff.
 */
#include "vehicles/views/vehicle_lights_view.h"

#include "flow/game_play_handler.h"
#include "flow/scene_objects.h"

namespace game
{

void VehicleLightsBindingsView::SetFrontLightsState(bool on) { SceneObjects::SetState(frontLights, on); }
void VehicleLightsBindingsView::SetRearLightsState(bool on) { SceneObjects::SetState(rearLights, on); }

void VehicleLightsBindingsView::EnableAll()
{
    EnableFront();
    EnableRear();
}

void VehicleLightsBindingsView::DisableAll()
{
    DisableFront();
    DisableRear();
}

DayNightCycleHandler* VehicleLightsView::dayNight() const
{
    return GamePlayHandler::Instance ? &GamePlayHandler::Instance->dayNightCycleHandler() : nullptr;
}

void VehicleLightsView::WhenCreated()
{
    _vehicle = object().Find<IEnterableVehicle>();
    _damage = object().Find<IDamage>();
    if (_vehicle)
    {
        _vehicle->OnEnter().Add(this, &VehicleLightsView::ApplyDayPeriod);
        _vehicle->OnExit().Add(this, &VehicleLightsView::SwitchOff);
    }
    if (_damage)
    {
        _damage->OnReset().Add(this, &VehicleLightsView::ApplyDayPeriod);
        _damage->OnDead().Add(this, &VehicleLightsView::SwitchOff);
    }
}

// Dark first, because ApplyDayPeriod leaves the lamps as they are when nobody drives or there is
// no day. The cycle is listened to only while enabled, the vehicle and the damage from creation
// on.
void VehicleLightsView::WhenEnabled()
{
    SwitchOff();
    ApplyDayPeriod();
    if (DayNightCycleHandler* const day = dayNight())
        _dayListener.Add(day->OnDayPeriodChanged, this, &VehicleLightsView::OnDayPeriodChanged);
}

void VehicleLightsView::ApplyDayPeriod()
{
    const DayNightCycleHandler* const day = dayNight();
    // A wreck counts as not driven even with a driver in it; without an IDamage the vehicle cannot
    // be dead.
    const bool isDriven = _vehicle && _vehicle->HasDriver() && !(_damage && _damage->IsDead());
    if (!day || !autoEnable || !isDriven)
        return;
    const bool isNight = day->GetCurrentDayPeriod() == DayPeriod::Night;
    lightsBindings->SetFrontLightsState(isNight);
    lightsBindings->SetRearLightsState(isNight);
}

REFLECT(VehicleLightsBindingsView, Component) { FIELDS(VehicleLightsBindingsView, frontLights, rearLights) }
REFLECT(VehicleLightsView, Component) { FIELDS(VehicleLightsView, lightsBindings, autoEnable) }

} // namespace game
