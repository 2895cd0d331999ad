/*
 * Turns the damage and door events of a car into events that carry the MissionVehicle itself, and
 * looks after the one icon above it.
 */
#include "missions/cast/mission_vehicle.h"

namespace game
{

void MissionVehicle::AddListeners()
{
    _listeners.Add(_unit.damage()->OnDamaged().Subscribe([this] { OnDamagedEvent.Raise(*this); }));
    _listeners.Add(_unit.damage()->OnDead().Subscribe([this] { OnDeadEvent.Raise(*this); }));
    _listeners.Add(_unit.enterableVehicle()->OnEnter(), this, &MissionVehicle::OnEnter);
    _listeners.Add(_unit.enterableVehicle()->OnExit(), this, &MissionVehicle::OnExit);
}

void MissionVehicle::RemoveListeners()
{
    _listeners.Clear();
    UnsetIcon();
}

void MissionVehicle::OnEnter()
{
    if (_icon)
        _icon->Hide();
    OnEnterVehicleEvent.Raise(*this);
}

void MissionVehicle::OnExit()
{
    if (_icon)
        _icon->Show();
    OnExitVehicleEvent.Raise(*this);
}

void MissionVehicle::SetIcon(const PoolHandler<Follower>::Item& icon, float offset)
{
    // The former icon goes back first: once _icon is overwritten, nothing here could release it.
    UnsetIcon();
    _icon = icon;
    icon->GetItem()->SetTarget(_unit.transform());
    icon->GetItem()->SetOffset(offset);
}

void MissionVehicle::UnsetIcon()
{
    // _icon is null before the release, so a second call finds nothing and no item is given back
    // twice.
    if (const auto icon = std::exchange(_icon, nullptr))
        icon->Release();
}

} // namespace game
