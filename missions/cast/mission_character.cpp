#include "missions/cast/mission_character.h"

#include "flow/damage/damage.h"
#include "world/npc/npc_bones.h"
#include "world/units/human_actor_unit.h"
#include "world/units/human_bot_unit.h"

namespace game
{

Handle<Object> MissionCharacter::GetBotHead() const { return NpcBones::GetHead(*_bot.brain()->animator()); }

Vector3 MissionCharacter::GetPosition() const
{
    return _state == MissionCharacterState::Passenger ? _actor.position() : _bot.position();
}

bool MissionCharacter::EnterVehicleAsPassenger(const Handle<IEnterableVehicle>& vehicle)
{
    // The vehicle seats him inside the call.
    _vehicle = vehicle;
    _state = MissionCharacterState::Passenger;
    if (!vehicle->EnterPassenger(*this))
    {
        _vehicle = {};
        _state = MissionCharacterState::Npc;
        return false;
    }
    _vehicleListeners.Add(vehicle->OnExit(), this, &MissionCharacter::ExitVehicleAsPassenger);
    if (const Handle<IDamage> damage = vehicle->GetDamageSystem())
        _vehicleListeners.Add(damage->OnDead(), this, &MissionCharacter::ExitVehicleAsPassenger);
    return true;
}

void MissionCharacter::ExitVehicleAsPassenger()
{
    _isLeaving = _state == MissionCharacterState::Passenger;
    UpdateExit();
}

void MissionCharacter::UpdateExit()
{
    if (_state != MissionCharacterState::Passenger)
        return;
    if (!_vehicle)
        OnExitVehicle();
    else if (_isLeaving)
        _vehicle->ExitPassenger(*this);
}

void MissionCharacter::OnEnterVehicle(const Handle<RigUniversal>& seatRig) { OnEnterCarEvent.Raise(*this, seatRig); }

void MissionCharacter::OnExitVehicle()
{
    if (_state != MissionCharacterState::Passenger)
        return;
    _vehicleListeners.Clear();
    _isLeaving = false;
    _state = MissionCharacterState::Npc;
    OnExitCarEvent.Raise(*this);
    _vehicle = {};
}

} // namespace game
