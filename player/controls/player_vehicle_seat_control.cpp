#include "player/controls/player_vehicle_seat_control.h"

#include "flow/event_machine.h"

namespace game
{

void PlayerVehicleSeatControl::Init(PlayerMachine& playerMachine, EventMachine& eventMachine)
{
    _playerMachine = &playerMachine;
    _eventMachine = &eventMachine;
}

void PlayerVehicleSeatControl::AddListeners()
{
    ExplorationState& exploration = _playerMachine->explorationState();
    _listeners.Add(exploration.OnTryEnterVehicleEvent, this, &PlayerVehicleSeatControl::OnTryEnter);
    _listeners.Add(exploration.OnTryLeaveVehicleEvent, this, &PlayerVehicleSeatControl::OnTryLeave);
    _listeners.Add(_eventMachine->OnOrderQuitAccepted, this, &PlayerVehicleSeatControl::OnOrderQuitAccepted);
}

void PlayerVehicleSeatControl::RequestExit() { _eventMachine->FireOrderRequestQuit(); }

} // namespace game
