/*
 * Moves a job from waiting for a call through the offer to the order and back to None. Each
 * transition checks the phase first and returns without an event if it does not fit, so a repeated
 * call does no harm. The phase changes before the event is raised, so listeners already see the
 * new one.
 */
#include "jobs/driving/call_job_state.h"

namespace game
{

template <class Call>
void CallJobState<Call>::OnEnterState()
{
    DrivingJobState::OnEnterState();
    _phase = CallPhase::None;
    // The phase has to be None by now: SetVehicle can lead through OnServiceable to
    // OnEnterWaitingCall, which would otherwise do nothing.
    SetVehicle(currentVehicle());
}

template <class Call>
void CallJobState<Call>::OnExitState()
{
    // No phase is checked here, since the calls that do not fit it do nothing. They precede
    // LeaveVehicle, so that listeners still find the vehicle.
    EndCall();
    OnCancelOrder();
    LeaveVehicle();
    BaseState::OnExitState();
}

// ---- Calls

template <class Call>
void CallJobState<Call>::OnEnterWaitingCall()
{
    // A broken vehicle gets no calls; once it is repaired, OnServiceable leads here again.
    if (_phase != CallPhase::None || GetVehicleState() == VehicleState::Broken)
        return;
    _phase = CallPhase::WaitingCall;
    OnEnterWaitingCallEvent.Raise();
}

template <class Call>
void CallJobState<Call>::OnExitWaitingCall()
{
    if (!IsWaitingCall())
        return;
    _phase = CallPhase::None;
    OnExitWaitingCallEvent.Raise();
}

template <class Call>
void CallJobState<Call>::OnEnterWaitingAcceptance(const CallPtr& order)
{
    if (_phase != CallPhase::None)
        return;
    _order = order;
    _phase = CallPhase::WaitingAcceptance;
    OnEnterWaitingAcceptanceEvent.Raise(order);
}

template <class Call>
void CallJobState<Call>::OnExitWaitingAcceptance(bool withReject)
{
    if (!IsWaitingAcceptance())
        return;
    _phase = CallPhase::None;
    OnExitWaitingAcceptanceEvent.Raise(withReject);
}

template <class Call>
void CallJobState<Call>::EndCall()
{
    OnExitWaitingCall();
    OnExitWaitingAcceptance(false);
}

// ---- An order

template <class Call>
bool CallJobState<Call>::BeginOrder()
{
    // An offer that is still open counts as busy too, so OnExitWaitingAcceptance has to come
    // before this.
    if (_phase != CallPhase::None)
        return false;
    _phase = CallPhase::Order;
    StartOrderTime();
    return true;
}

template <class Call>
void CallJobState<Call>::OnBonusUpdated(const OrderBonus& bonus)
{
    if (CanComplete())
        _order->SetBonus(bonus);
}

template <class Call>
void CallJobState<Call>::OnCompleteOrder()
{
    if (!CanComplete())
        return;
    _phase = CallPhase::None;
    _order->UpdateStatus(OrderStatus::Completed);
    OnCompleteOrderEvent.Raise(_order);
}

template <class Call>
void CallJobState<Call>::TryCancelOrderWithReason(OrderCancelReason reason)
{
    if (!IsOrder())
        return;
    // The reason is set first, so that listeners to the cancel event can read it from the order.
    _order->SetCancelReason(reason);
    OnCancelOrder();
}

template <class Call>
void CallJobState<Call>::OnCancelOrder()
{
    if (!IsOrder())
        return;
    _phase = CallPhase::None;
    _order->UpdateStatus(OrderStatus::Failed);
    OnCancelOrderEvent.Raise(_order);
}

// The bodies are visible only in this source, so another Call type needs its own instantiation
// here, or it will not link.
template class CallJobState<AmbulanceOrder>;
template class CallJobState<HunterOrder>;

} // namespace game
