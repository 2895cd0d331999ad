#pragma once

#include "flow/machines/player_machine.h"

namespace game
{

/// Turns the wishes to get in and out into the player's orders.
class PlayerVehicleSeatControl
{
public:
    void Init(PlayerMachine& playerMachine) { _playerMachine = &playerMachine; }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    Event<Handle<IEnterableVehicle>> OnEnterEvent;
    Event<VehicleExitReason> OnExitEvent;

private:
    void OnTryEnter(Handle<IEnterableVehicle> vehicle) { OnEnterEvent.Raise(vehicle); }
    void OnTryLeave(VehicleExitReason reason) { OnExitEvent.Raise(reason); }

    PlayerMachine* _playerMachine = nullptr;
    Subscriptions _listeners;
};

} // namespace game
