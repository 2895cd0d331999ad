#include "jobs/ambulance/ambulance_state.h"

#include "jobs/ambulance/ambulance_settings.h"
#include "vehicles/jobs/specialized_vehicles.h"

namespace game
{

AmbulanceState::AmbulanceState(const Clock& clock, PlayerVehicle playerVehicle,
                               const AmbulancePatientsSettings& settings)
    : DrivingJobState(clock, std::move(playerVehicle), settings), _settings(settings)
{
}

bool AmbulanceState::IsJobVehicle(const Object& vehicle) const { return vehicle.Has<AmbulanceVehicle>(); }
float AmbulanceState::GetIncomeCallExpireTime() const { return _settings.incomeCallExpireTime; }

void AmbulanceState::OnEnterState()
{
    DrivingJobState::OnEnterState();
    _state = AmbulanceSubState::None;
    SetVehicle(currentVehicle());
}

void AmbulanceState::OnExitState()
{
    EndPhase(OrderCancelReason::PlayerQuitVehicle);
    LeaveVehicle();
    BaseState::OnExitState();
}

void AmbulanceState::EndPhase(OrderCancelReason reason)
{
    OnExitWaitingCall();
    OnExitWaitingAcceptance(false);
    TryCancelOrderWithReason(reason);
}

// ---- Calls

void AmbulanceState::OnEnterWaitingCall()
{
    if (_state != AmbulanceSubState::None || GetVehicleState() == VehicleState::Broken)
        return;
    _state = AmbulanceSubState::WaitingCall;
    OnEnterWaitingCallEvent.Raise();
}

void AmbulanceState::OnExitWaitingCall()
{
    if (!IsWaitingCall())
        return;
    _state = AmbulanceSubState::None;
    OnExitWaitingCallEvent.Raise();
}

void AmbulanceState::OnEnterWaitingAcceptance(const AmbulanceOrderPtr& order)
{
    if (_state != AmbulanceSubState::None)
        return;
    _order = order;
    _state = AmbulanceSubState::WaitingAcceptance;
    OnEnterWaitingAcceptanceEvent.Raise(order);
}

void AmbulanceState::OnExitWaitingAcceptance(bool withReject)
{
    if (!IsWaitingAcceptance())
        return;
    _state = AmbulanceSubState::None;
    OnExitWaitingAcceptanceEvent.Raise(withReject);
}

// ---- An order

void AmbulanceState::OnEnterPicking()
{
    if (_state != AmbulanceSubState::None)
        return;
    StopOrderCancelTimer();
    _state = AmbulanceSubState::Picking;
    _pickingStartTime = _clock.time();
    const OrderPtr& drive = _order->PickingOrder;
    OnEnterPickingEvent.Raise(drive);
    OnRemainingTimeUpdated(drive->Time);
    OnDistanceUpdated(drive->Distance);
}

void AmbulanceState::OnEnterDelivering()
{
    if (!IsPicking())
        return;
    _state = AmbulanceSubState::Delivering;
    OnEnterDeliveringEvent.Raise(_order->DeliveringOrder);
    OnDistanceUpdated(_order->DeliveringOrder->Distance);
}

void AmbulanceState::OnDistanceUpdated(float distance)
{
    if (!IsOrder())
        return;
    _distance = distance;
    OnDistanceUpdatedEvent.Raise(distance);
}

void AmbulanceState::OnRemainingTimeUpdated(float remainingTime)
{
    if (!IsOrder())
        return;
    _remainingTime = remainingTime;
    OnRemainingTimeUpdatedEvent.Raise(remainingTime);
    if (remainingTime > 0)
        return;
    TryCancelOrderWithReason(OrderCancelReason::TimeOver);
    OnEnterWaitingCall();
}

void AmbulanceState::OnBonusUpdated(const OrderBonus& bonus)
{
    if (!IsDelivering())
        return;
    _order->DeliveringOrder->SetBonus(bonus);
    _order->PickingOrder->SetBonus(bonus);
}

void AmbulanceState::OnCompleteOrder()
{
    if (!IsDelivering())
        return;
    _state = AmbulanceSubState::None;
    _order->DeliveringOrder->UpdateStatus(OrderStatus::Completed);
    _order->PickingOrder->UpdateStatus(OrderStatus::Completed);
    OnCompleteOrderEvent.Raise(_order);
}

void AmbulanceState::TryCancelOrderWithReason(OrderCancelReason reason)
{
    if (!IsOrder())
        return;
    _order->CancelReason = reason;
    _order->PickingOrder->CancelReason = reason;
    _order->DeliveringOrder->CancelReason = reason;
    OnCancelOrder();
}

void AmbulanceState::OnCancelOrder()
{
    if (!IsOrder())
        return;
    _state = AmbulanceSubState::None;
    _order->DeliveringOrder->UpdateStatus(OrderStatus::Failed);
    _order->PickingOrder->UpdateStatus(OrderStatus::Failed);
    OnCancelOrderEvent.Raise(_order);
}

} // namespace game
