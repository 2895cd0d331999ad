#include "vehicles/stunts/player_vehicle_stunts_observer.h"

#include "flow/machines/player_machine.h"
#include "flow/player_handler.h"

namespace game
{

void PlayerVehicleStuntsObserver::AddListeners()
{
    _listeners.Add(_playerMachine.explorationState().OnDrivingEvent, this, &PlayerVehicleStuntsObserver::OnDriving);
    _listeners.Add(_playerMachine.explorationState().OnWalkingEvent, this, &PlayerVehicleStuntsObserver::OnWalking);
}

void PlayerVehicleStuntsObserver::RemoveListeners()
{
    _listeners.Clear();
    _comboListeners.Clear();
    _observing.Stop();
}

void PlayerVehicleStuntsObserver::OnDriving()
{
    // From one vehicle straight into another.
    OnWalking();
    const Handle<IEnterableVehicle>& current = _playerHandler.GetCurrentVehicle();
    if (!current)
        return;
    const Object& vehicle = current->GetVehicleGo();
    _detect = vehicle.Find<StuntDetect>();
    if (_detect)
    {
        _detect->SetEnabled(true);
        StateController& combo = _detect->GetCombo().GetStateController();
        combo.Reset();
        _comboListeners.Add(combo.OnStarted, this, &PlayerVehicleStuntsObserver::OnComboStarted);
        _comboListeners.Add(combo.OnComplete, this, &PlayerVehicleStuntsObserver::OnComboComplete);
        _comboListeners.Add(combo.OnCanceled, this, &PlayerVehicleStuntsObserver::OnComboCanceled);
    }
    _jumpAssist = vehicle.Find<JumpAssist>();
    if (_jumpAssist)
        _jumpAssist->SetEnabled(true);
}

void PlayerVehicleStuntsObserver::OnWalking()
{
    _observing.Stop();
    if (_detect)
    {
        _detect->GetCombo().GetStateController().Cancel();
        _detect->SetEnabled(false);
    }
    _comboListeners.Clear();
    _detect = {};
    if (_jumpAssist)
        _jumpAssist->SetEnabled(false);
    _jumpAssist = {};
}

void PlayerVehicleStuntsObserver::OnComboStarted()
{
    OnStartedEvent.Raise();
    _observing = _host.StartRoutine(Observing());
}

void PlayerVehicleStuntsObserver::OnComboComplete()
{
    _observing.Stop();
    OnCompleteEvent.Raise(_detect->GetCombo().GetData());
}

void PlayerVehicleStuntsObserver::OnComboCanceled()
{
    _observing.Stop();
    OnCanceledEvent.Raise();
}

Routine PlayerVehicleStuntsObserver::Observing()
{
    for (;;)
    {
        co_await NextFrame();
        if (_detect)
            OnUpdatedEvent.Raise(_detect->GetCombo().GetData());
    }
}

} // namespace game
