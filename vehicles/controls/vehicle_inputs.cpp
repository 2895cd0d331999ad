/*
 * Hands the shared driving controls to the vehicle: values are read from the hub at the moment of
 * asking, and its events are passed on as this input's own while the component is enabled.
 */
#include "vehicles/controls/vehicle_inputs.h"

#include "vehicles/controls/vehicle_input_system.h"

namespace game
{

using Hub = VehicleInputSystem;

float PlayerVehicleInput::GetSteering() const { return Hub::Horizontal; }
float PlayerVehicleInput::GetAcceleration() const { return Hub::Vertical; }
float PlayerVehicleInput::GetSteeringSecondary() const { return Hub::HorizontalSecondary; }
float PlayerVehicleInput::GetAccelerationSecondary() const { return Hub::VerticalSecondary; }
bool PlayerVehicleInput::GetBraking() const { return Hub::Braking; }
bool PlayerVehicleInput::GetShifting() const { return Hub::Shifting; }
bool PlayerVehicleInput::GetSpeedShiftUp() const { return Hub::SpeedUp; }
bool PlayerVehicleInput::GetSpeedShiftDown() const { return Hub::SpeedDown; }
bool PlayerVehicleInput::GetSecondaryFire() const { return Hub::SecondaryFire; }

// The subscriptions go into _relays, which WhenDisabled clears; otherwise each new enabling would
// add a second set and every event would arrive twice.
void PlayerVehicleInput::WhenEnabled()
{
    // Capturing `to` by reference is sound after this lambda returns, since it names the member
    // event itself and not a local.
    const auto relay = [this](Event<>& from, Event<>& to) { _relays.Add(from.Subscribe([&to] { to.Raise(); })); };
    relay(Hub::OnResetVehicle, ResetVehicle());
    relay(Hub::OnActivateHorn, ActivateHorn());
    relay(Hub::OnExitVehicle, ExitVehicle());
    relay(Hub::OnActivateSiren, ActivateSiren());
    relay(Hub::OnDeactivateSiren, DeactivateSiren());
    relay(Hub::OnToggleSiren, ToggleSiren());
    relay(Hub::OnToggleVehicleMusic, ToggleMusic());
    relay(Hub::OnPrimaryFire, FirePrimary());
}

REFLECT(PlayerVehicleInput, Component) {}

} // namespace game
