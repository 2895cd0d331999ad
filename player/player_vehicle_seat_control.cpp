#include "player/player_vehicle_seat_control.h"

namespace game
{

void PlayerVehicleSeatControl::AddListeners()
{
    ExplorationState& exploration = _playerMachine->explorationState();
    exploration.OnTryEnterVehicleEvent.Add(this, &PlayerVehicleSeatControl::OnTryEnter);
    exploration.OnTryLeaveVehicleEvent.Add(this, &PlayerVehicleSeatControl::OnTryLeave);
}

void PlayerVehicleSeatControl::RemoveListeners()
{
    ExplorationState& exploration = _playerMachine->explorationState();
    exploration.OnTryEnterVehicleEvent.Remove(this, &PlayerVehicleSeatControl::OnTryEnter);
    exploration.OnTryLeaveVehicleEvent.Remove(this, &PlayerVehicleSeatControl::OnTryLeave);
}

} // namespace game
