/*
 * Readies the units that fill fixed places and passes the player's coming and going on to them. A
 * role only borrows its unit: Init stores the pointer and Dispose clears it, so calls for an empty
 * place reach no unit.
 */
#include "world/units/static_roles.h"

namespace game
{

void StaticHuman::Prepare()
{
    if (_unit)
        _unit->HideOnMap();
}

void StaticPedestrian::Prepare()
{
    StaticHuman::Prepare();
    HumanBotUnit* const unit = GetConcreteUnit();
    if (!unit || !unit->IsInitialized())
        return;
    unit->DisableAllItems();
    // One id picks both the item and the pose, so that they match.
    const int id = unit->GetRandomIdleAnimationId();
    // Who is busy with something does not turn his head.
    unit->SetLookAtState(!unit->TryActivateItem(id));
    unit->SetIdleStateWithOverride(id);
}

void StaticGangster::MeetPlayer(bool isDriver)
{
    const HumanBotUnit* const unit = GetConcreteUnit();
    if (unit && unit->brain())
        unit->brain()->SetBehaviour(isDriver ? NpcBehaviour::Passive : NpcBehaviour::Aggressive);
}

void StaticVehicle::Init(CarUnit& unit)
{
    _unit = &unit;
    _active = false;
    _activator = unit.vehicle()->GetActivator();
}

void StaticVehicle::Dispose()
{
    _unit = nullptr;
    _active = false;
    _activator = {};
}

void StaticVehicle::Prepare()
{
    if (_unit)
        _unit->HideOnMap();
}

void StaticVehicle::Activate()
{
    // The activator hears only of changes: a second call in a row ends here.
    if (_active)
        return;
    _active = true;
    if (_activator)
        _activator->ActivateVehicle();
}

void StaticVehicle::Deactivate()
{
    if (!_active)
        return;
    _active = false;
    if (_activator)
        _activator->DeactivateVehicle();
}

} // namespace game
