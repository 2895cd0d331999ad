#include "jobs/police/hunter_state.h"

#include "jobs/mini_game_machine.h"
#include "jobs/police/hunter_settings.h"
#include "vehicles/jobs/specialized_vehicles.h"

namespace game
{

HunterState::HunterState(MiniGameMachine& machine, const Clock& clock, PlayerVehicle playerVehicle,
                         const HunterSettings& settings)
    : DrivingJobState(clock, std::move(playerVehicle), settings), _machine(machine), _settings(settings)
{
}

bool HunterState::IsJobVehicle(const Object& vehicle) const { return vehicle.Has<PoliceVehicle>(); }
float HunterState::GetIncomeCallExpireTime() const { return _settings.incomeCallExpireTime; }

void HunterState::OnEnterState()
{
    DrivingJobState::OnEnterState();
    _state = HunterSubState::None;
    SetVehicle(currentVehicle());
}

void HunterState::OnExitState()
{
    EndCall();
    OnCancelOrder();
    LeaveVehicle();
    BaseState::OnExitState();
}

void HunterState::SetVehicle(const Handle<IEnterableVehicle>& vehicle)
{
    // Tells its condition anew, since during an order nothing was told.
    ForgetVehicleState();
    DrivingJobState::SetVehicle(vehicle);
}

void HunterState::EndCall()
{
    OnExitWaitingCall();
    OnExitWaitingDecision(false);
}

// ---- Calls

void HunterState::OnEnterWaitingCall()
{
    if (_state != HunterSubState::None)
        return;
    _state = HunterSubState::WaitingCall;
    OnEnterWaitingCallEvent.Raise();
}

void HunterState::OnExitWaitingCall()
{
    if (IsWaitingCall())
        _state = HunterSubState::None;
}

void HunterState::OnEnterWaitingDecision(const HunterOrderPtr& order)
{
    if (_state != HunterSubState::None)
        return;
    _order = order;
    _state = HunterSubState::WaitingDecision;
    OnEnterWaitingDecisionEvent.Raise(order);
}

void HunterState::OnExitWaitingDecision(bool withReject)
{
    if (!IsWaitingDecision())
        return;
    _state = HunterSubState::None;
    OnExitWaitingDecisionEvent.Raise(withReject);
}

// ---- An order

void HunterState::OnEnterOrder()
{
    if (_state != HunterSubState::None)
        return;
    _state = HunterSubState::Order;
    _orderStartTime = _clock.time();
    _inSearchingZone = false;
    OnEnterOrderEvent.Raise(_order);
}

void HunterState::OnRemainingTimeUpdated(float remainingTime)
{
    if (!IsOrder())
        return;
    _remainingTime = remainingTime;
    OnRemainingTimeUpdatedEvent.Raise(remainingTime);
    if (remainingTime > 0)
        return;
    _order->Order->CancelReason = OrderCancelReason::TimeOver;
    OnCancelOrder();
    OnEnterAfterCompletion();
}

void HunterState::OnRemainingDistanceUpdated(float distance)
{
    if (!IsOrder())
        return;
    _remainingDistance = distance;
    const bool isInside = distance <= 0;
    if (isInside == _inSearchingZone)
        return;
    _inSearchingZone = isInside;
    (isInside ? OnEnterSearchingZoneEvent : OnExitSearchingZoneEvent).Raise();
}

void HunterState::OnBonusUpdated(const OrderBonus& bonus)
{
    if (IsOrder())
        _order->Order->SetBonus(bonus);
}

void HunterState::OnUpdateTargetHealth(int id, float health)
{
    if (IsOrder())
        OnUpdateTargetHealthEvent.Raise(id, health);
}

void HunterState::OnCompleteOrder()
{
    if (!IsOrder())
        return;
    _state = HunterSubState::None;
    _order->Order->UpdateStatus(OrderStatus::Completed);
    OnCompleteOrderEvent.Raise(_order);
}

void HunterState::OnCancelOrder()
{
    if (!IsOrder())
        return;
    _state = HunterSubState::None;
    _order->Order->UpdateStatus(OrderStatus::Failed);
    OnCancelOrderEvent.Raise(_order);
}

void HunterState::OnEnterAfterCompletion()
{
    if (IsValid())
        SetVehicle(currentVehicle());
    else
        _machine.HunterQuit();
}

} // namespace game
