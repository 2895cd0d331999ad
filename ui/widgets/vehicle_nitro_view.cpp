/*
 * Reads a vehicle's power shift each frame and shows it on a slider. OnDriving looks up the
 * tachometer and shows the object only if there is a power shift; OnWalking hides it and drops the
 * tachometer, which also ends the reading. Init must come before AddListeners.
 */
#include "ui/widgets/vehicle_nitro_view.h"

#include "flow/machines/player_machine.h"
#include "flow/player_handler.h"

namespace game
{

void VehicleNitroView::Init(PlayerMachine& playerMachine, const PlayerHandler& playerHandler)
{
    _playerMachine = &playerMachine;
    _playerHandler = &playerHandler;
}

void VehicleNitroView::AddListeners()
{
    _listeners.Add(_playerMachine->explorationState().OnDrivingEvent, this, &VehicleNitroView::OnDriving);
    _listeners.Add(_playerMachine->explorationState().OnWalkingEvent, this, &VehicleNitroView::OnWalking);
}

void VehicleNitroView::OnDriving()
{
    const Handle<IEnterableVehicle>& enterable = _playerHandler->GetCurrentVehicle();
    const Handle<IVehicle> vehicle = enterable ? enterable->GetVehicle() : Handle<IVehicle>();
    const Handle<IVehicleTachometer> tachometer = vehicle ? vehicle->GetTachometer() : Handle<IVehicleTachometer>();
    if (!tachometer || !tachometer->HasPowerShift())
        return;
    _tachometer = tachometer;
    object().SetActive(true);
}

void VehicleNitroView::OnWalking()
{
    object().SetActive(false);
    _tachometer = {};
}

void VehicleNitroView::EachFrame()
{
    if (!_tachometer)
        return;
    const float boost = _tachometer->GetPowerShift();
    // Compares with the value last shown, not with that of the last frame, so slow changes add up:
    // in steps of 0.004 the third one shows.
    if (std::abs(_boost - boost) < 0.01f)
        return;
    _boost = boost;
    _slider->SetValue(Clamp01(boost / 100));
}

REFLECT(VehicleNitroView, Component) { type.Field("slider", &VehicleNitroView::_slider); }

} // namespace game
