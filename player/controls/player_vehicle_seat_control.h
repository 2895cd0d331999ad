#pragma once

#include "flow/machines/player_machine.h"

namespace game
{

class EventMachine;
class MiniGameMachine;

/// Turns the wishes to get in and out into the player's orders. Who drives for somebody is asked first whether he gives
/// that up.
class PlayerVehicleSeatControl
{
public:
    void Init(PlayerMachine& playerMachine, MiniGameMachine& miniGameMachine, EventMachine& eventMachine);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    /// Asks the player whether he gives up the order that he drives for.
    void RequestExit();
    void AcceptExit(VehicleExitReason reason) { OnExitEvent.Raise(reason); }

    Event<Handle<IEnterableVehicle>> OnEnterEvent;
    Event<VehicleExitReason> OnExitEvent;

private:
    void OnTryEnter(Handle<IEnterableVehicle> vehicle) { OnEnterEvent.Raise(vehicle); }
    void OnTryLeave(VehicleExitReason reason);
    bool HasOrder() const;
    void OnOrderQuitAccepted() { AcceptExit(VehicleExitReason::OrderQuitAccept); }

    PlayerMachine* _playerMachine = nullptr;
    MiniGameMachine* _miniGameMachine = nullptr;
    EventMachine* _eventMachine = nullptr;
    Subscriptions _listeners;
};

} // namespace game
