#include "jobs/ambulance/ambulance_target_handler.h"

#include "flow/event_machine.h"
#include "jobs/mini_game_machine.h"
#include "jobs/orders/targets.h"
#include "navigation/navigator/navigator_module.h"

namespace game
{

AmbulanceTargetHandler::AmbulanceTargetHandler(const JobServices& services, float zoneRadius)
    : _services(services), _state(services.machine.ambulanceState()), _zoneRadius(zoneRadius)
{
}

void AmbulanceTargetHandler::AddListeners()
{
    _listeners.Add(_state.OnExitStateEvent, this, &AmbulanceTargetHandler::OnExitAmbulance);
    _listeners.Add(_state.OnEnterWaitingCallEvent, this, &AmbulanceTargetHandler::OnEnterWaitingCall);
    _listeners.Add(_state.OnEnterPickingEvent, this, &AmbulanceTargetHandler::OnEnterPicking);
    _listeners.Add(_state.OnEnterDeliveringEvent, this, &AmbulanceTargetHandler::OnEnterDelivering);
    _listeners.Add(_state.OnRemainingTimeUpdatedEvent, this, &AmbulanceTargetHandler::OnTimeUpdated);
    _listeners.Add(_state.OnCompleteOrderEvent, this, &AmbulanceTargetHandler::OnOrderFinish);
    _listeners.Add(_state.OnCancelOrderEvent, this, &AmbulanceTargetHandler::OnOrderCancelled);
    _listeners.Add(_state.OnVehicleStateUpdatedEvent, this, &AmbulanceTargetHandler::OnVehicleStateUpdated);
}

void AmbulanceTargetHandler::ShowState(const char* id, WordIDs title)
{
    _services.navigator.Release();
    _services.eventMachine.FireTargetChanged(std::make_shared<MiniGameStateTarget>(_services.host.game(), id, title));
}

void AmbulanceTargetHandler::OnEnterWaitingCall() { ShowState("ambulance_waiting_call", WordIDs::ambulance_searching); }

void AmbulanceTargetHandler::Lead(const OrderPtr& order, WordIDs title)
{
    _services.navigator.Navigate(MakeOrderTargets(*order, _zoneRadius));
    _services.eventMachine.FireTargetChanged(
        std::make_shared<MiniGameOrderTarget>(_services.host.game(), order, title));
}

void AmbulanceTargetHandler::OnTimeUpdated(float time)
{
    const AmbulanceOrder& order = *_state.order();
    _services.eventMachine.FireTargetTimerUpdated((_state.IsPicking() ? order.PickingOrder : order.DeliveringOrder)->Id,
                                                  time);
}

void AmbulanceTargetHandler::OnOrderFinish(const AmbulanceOrderPtr& order)
{
    _services.navigator.Release();
    _services.eventMachine.FireTargetChanged(std::make_shared<MiniGameOrderTarget>(
        _services.host.game(), order->DeliveringOrder, WordIDs::take_patient_to_hospital));
}

void AmbulanceTargetHandler::OnOrderCancelled(const AmbulanceOrderPtr& order)
{
    // A broken vehicle has already told what comes next.
    if (order->CancelReason != OrderCancelReason::VehicleBroken)
        OnOrderFinish(order);
}

void AmbulanceTargetHandler::OnVehicleStateUpdated(VehicleState state)
{
    if (state == VehicleState::Broken)
        ShowState("ambulance_fix", WordIDs::ambulance_fix);
}

void AmbulanceTargetHandler::OnExitAmbulance()
{
    _services.navigator.Release();
    _services.eventMachine.FireTargetChanged(nullptr);
}

} // namespace game
