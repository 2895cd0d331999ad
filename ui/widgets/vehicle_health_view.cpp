/*
 * Follows the vehicle at hand with two sets of subscriptions: _listeners lasts from AddListeners
 * to RemoveListeners, _vehicle only until the player gets out or drives again. Damage and reset
 * move the slider, and the slider's own change of value writes the number. Init must come before
 * AddListeners, which uses the player machine.
 */
#include "ui/widgets/vehicle_health_view.h"

#include "flow/machines/player_machine.h"
#include "flow/player_handler.h"

namespace game
{

void VehicleHealthView::Init(PlayerMachine& playerMachine, const PlayerHandler& playerHandler)
{
    _playerMachine = &playerMachine;
    _playerHandler = &playerHandler;
}

void VehicleHealthView::AddListeners()
{
    _listeners.Add(_playerMachine->explorationState().OnDrivingEvent, this, &VehicleHealthView::OnDriving);
    _listeners.Add(_playerMachine->explorationState().OnWalkingEvent, this, &VehicleHealthView::OnWalking);
    _listeners.Add(_slider->GetSlider()->onValueChanged, this, &VehicleHealthView::WriteNumber);
}

void VehicleHealthView::RemoveListeners()
{
    _listeners.Clear();
    _vehicle.Clear();
}

void VehicleHealthView::OnDriving()
{
    object().SetActive(true);
    // Events of a vehicle driven before must not move this bar any more.
    _vehicle.Clear();
    const Handle<IEnterableVehicle>& vehicle = _playerHandler->GetCurrentVehicle();
    if (!vehicle)
        return;
    _damage = vehicle->GetDamageSystem();
    if (!_damage)
        return;
    _vehicle.Add(_damage->OnDamaged(), this, &VehicleHealthView::OnDamaged);
    _vehicle.Add(_damage->OnReset(), this, &VehicleHealthView::OnDamaged);
    _slider->InitValue(_damage->GetHealthPercent());
    // Another vehicle may have the same share of more health.
    WriteNumber(_damage->GetHealthPercent());
}

void VehicleHealthView::OnWalking()
{
    object().SetActive(false);
    _vehicle.Clear();
}

void VehicleHealthView::OnDamaged()
{
    if (_damage)
        _slider->SetValue(_damage->GetHealthPercent());
}

// A product of 28.9999 is lifted to 29.0009 and written as 29, while 28.5 is still written as 28.
void VehicleHealthView::WriteNumber(float share)
{
    // A share of whole points must not fall short of them by rounding.
    if (_damage)
        _value->SetText(std::to_string(int(std::floor(float(_damage->GetMaxHealth()) * share + 0.001f))));
}

REFLECT(VehicleHealthView, Component)
{
    type.Field("slider", &VehicleHealthView::_slider);
    type.Field("value", &VehicleHealthView::_value);
}

} // namespace game
