#include "player/controls/player_vehicle_seat_control.h"

namespace game
{

void PlayerVehicleSeatControl::AddListeners()
{
    ExplorationState& exploration = _playerMachine->explorationState();
    _listeners.Add(exploration.OnTryEnterVehicleEvent, this, &PlayerVehicleSeatControl::OnTryEnter);
    _listeners.Add(exploration.OnTryLeaveVehicleEvent, this, &PlayerVehicleSeatControl::OnTryLeave);
}

} // namespace game
