#pragma once

#include "platform/base/events.h"
#include "platform/base/routines.h"
#include "vehicles/cars/jump_assist.h"
#include "vehicles/stunts/stunt_detect.h"

namespace game
{

class PlayerHandler;
class PlayerMachine;

/// Has the stunts of whatever vehicle the player drives noticed, and passes them on.
class PlayerVehicleStuntsObserver
{
public:
    /// The host runs its routine.
    PlayerVehicleStuntsObserver(Component& host, PlayerMachine& playerMachine, PlayerHandler& playerHandler)
        : _host(host), _playerMachine(playerMachine), _playerHandler(playerHandler)
    {
    }
    void AddListeners();
    void RemoveListeners();

    Event<> OnStartedEvent;
    /// Every frame while a combo grows.
    Event<const StuntData&> OnUpdatedEvent;
    Event<const StuntData&> OnCompleteEvent;
    Event<> OnCanceledEvent;

private:
    void OnDriving();
    void OnWalking();
    void OnComboStarted();
    void OnComboComplete();
    void OnComboCanceled();
    Routine Observing();

    Component& _host;
    PlayerMachine& _playerMachine;
    PlayerHandler& _playerHandler;
    Subscriptions _listeners;
    Subscriptions _comboListeners;
    Handle<StuntDetect> _detect;
    Handle<JumpAssist> _jumpAssist;
    RoutineHandle _observing;
};

} // namespace game
