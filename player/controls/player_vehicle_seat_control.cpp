/*
 * Passes wishes to enter or leave a vehicle on as events. Entering goes straight through, while
 * leaving during an active order first asks through the event machine and waits for the
 * acceptance. Init must precede AddListeners, which uses its pointers.
 */
#include "player/controls/player_vehicle_seat_control.h"

#include "flow/event_machine.h"
#include "jobs/mini_game_machine.h"

namespace game
{

void PlayerVehicleSeatControl::Init(PlayerMachine& playerMachine, MiniGameMachine& miniGameMachine,
                                    EventMachine& eventMachine)
{
    _playerMachine = &playerMachine;
    _miniGameMachine = &miniGameMachine;
    _eventMachine = &eventMachine;
}

void PlayerVehicleSeatControl::AddListeners()
{
    ExplorationState& exploration = _playerMachine->explorationState();
    _listeners.Add(exploration.OnTryEnterVehicleEvent, this, &PlayerVehicleSeatControl::OnTryEnter);
    _listeners.Add(exploration.OnTryLeaveVehicleEvent, this, &PlayerVehicleSeatControl::OnTryLeave);
    _listeners.Add(_eventMachine->OnOrderQuitAccepted, this, &PlayerVehicleSeatControl::OnOrderQuitAccepted);
}

bool PlayerVehicleSeatControl::HasOrder() const
{
    // While the countdown runs he has left the order's vehicle, whatever he drives now.
    const AmbulanceState& ambulance = _miniGameMachine->ambulanceState();
    const TaxiState& taxi = _miniGameMachine->taxiState();
    // A taxi that is delivering with no countdown counts as an order; once its countdown has
    // started it no longer does, and he gets out unasked.
    return (ambulance.IsOrder() && !ambulance.isCancelOrderStarted()) ||
           (taxi.isDelivering() && !taxi.isCancelOrderStarted());
}

// The reason is not kept while the question is open: an accepted one raises the exit with
// OrderQuitAccept, without testing HasOrder again.
void PlayerVehicleSeatControl::OnTryLeave(VehicleExitReason reason) { HasOrder() ? RequestExit() : AcceptExit(reason); }

void PlayerVehicleSeatControl::RequestExit() { _eventMachine->FireOrderRequestQuit(); }

} // namespace game
