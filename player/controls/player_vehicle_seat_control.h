#pragma once

#include "flow/machines/player_machine.h"

namespace game
{

class EventMachine;

/// Turns the wishes to get in and out into the player's orders.
class PlayerVehicleSeatControl
{
public:
    void Init(PlayerMachine& playerMachine, EventMachine& eventMachine);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    /// Asks the player whether he gives up the order that he drives for.
    void RequestExit();
    void AcceptExit(VehicleExitReason reason) { OnExitEvent.Raise(reason); }

    Event<Handle<IEnterableVehicle>> OnEnterEvent;
    Event<VehicleExitReason> OnExitEvent;

private:
    void OnTryEnter(Handle<IEnterableVehicle> vehicle) { OnEnterEvent.Raise(vehicle); }
    void OnTryLeave(VehicleExitReason reason) { AcceptExit(reason); }
    void OnOrderQuitAccepted() { AcceptExit(VehicleExitReason::OrderQuitAccept); }

    PlayerMachine* _playerMachine = nullptr;
    EventMachine* _eventMachine = nullptr;
    Subscriptions _listeners;
};

} // namespace game
