/*
 * Keeps track of the phase of the pizza job and tells listeners about each change. Calls that
 * don't fit the current phase are ignored. An order that fails or runs out of time brings the
 * phase back to None, from which waiting can start again. Whether the player is out of the room is
 * tracked apart from the phase.
 */
#include "jobs/kitchen/kitchen_state.h"

#include <cmath>
#include <utility>

namespace game
{

// The phase is stored before the event, so listeners already see the new one; entering it twice
// raises nothing.
void KitchenState::Enter(KitchenSubState state, Event<>& event)
{
    if (std::exchange(_state, state) != state)
        event.Raise();
}

// Leaving a phase that isn't current does nothing, so a caller needn't know which one is running.
void KitchenState::Exit(KitchenSubState state, Event<>& event)
{
    if (_state != state)
        return;
    _state = KitchenSubState::None;
    event.Raise();
}

void KitchenState::OnEnterState()
{
    _isOutOfRoom = false;
    BaseState::OnEnterState();
    OnEnterWaiting();
}

void KitchenState::OnExitState()
{
    OnExitWaiting();
    OnCancelOrder();
    BaseState::OnExitState();
}

void KitchenState::OnEnterWaiting()
{
    // An order in progress is not interrupted; it has to end first.
    if (_state == KitchenSubState::None)
        Enter(KitchenSubState::Waiting, OnEnterWaitingEvent);
}

// ---- An order

void KitchenState::OnEnterOrder(const KitchenOrderPtr& order)
{
    if (_state == KitchenSubState::Order)
        return;
    // All of this is set before the event, because listeners may ask for it.
    _order = order;
    _orderStartTime = _clock.time();
    _remainingTime = order->Time;
    _state = KitchenSubState::Order;
    OnEnterOrderEvent.Raise(order);
}

void KitchenState::OnBonusUpdated(const OrderBonus& bonus)
{
    if (!IsOrder())
        return;
    // A multiplier of 0.25 on a price of 30 gives 7.5, hence a bonus of 8.
    _order->OrderBonus = bonus;
    // Rounded up even from a hair above whole money: the oven's factor seldom leaves a whole product.
    _order->Bonus = int(std::ceil(bonus.multiplier * float(_order->Price)));
}

void KitchenState::OnCompleteOrder()
{
    if (!IsDelivery())
        return;
    _order->UpdateStatus(OrderStatus::Completed);
    OnExitDelivery();
    OnCompleteOrderEvent.Raise(_order);
}

void KitchenState::OnCancelOrder()
{
    if (!IsOrder())
        return;
    // Set first, so that listeners to the exits below already find the order failed.
    _order->UpdateStatus(OrderStatus::Failed);
    OnExitConstruction();
    OnExitCooking();
    OnExitPacking();
    OnExitDelivery();
    _state = KitchenSubState::None;
    OnCancelOrderEvent.Raise(_order);
}

void KitchenState::OnRemainingTimeUpdated(float seconds)
{
    if (!IsOrder())
        return;
    _remainingTime = seconds;
    OnRemainingTimeUpdatedEvent.Raise(seconds);
    if (seconds > 0)
        return;
    // Given before the cancellation, whose event hands the order to listeners.
    _order->CancelReason = OrderCancelReason::TimeOver;
    OnCancelOrder();
    OnEnterWaiting();
}

void KitchenState::OnConstructionIngredientComplete(int index)
{
    if (IsConstruction())
        OnConstructionIngredientCompleteEvent.Raise(index);
}

void KitchenState::OnCookingStateUpdated(const KitchenCookingState& state)
{
    if (IsCooking())
        OnCookingStateUpdatedEvent.Raise(state);
}

// ---- The room

void KitchenState::OnLeaveRoom()
{
    if (!isActive())
        return;
    _leaveStartTime = _clock.time();
    _isOutOfRoom = true;
    OnLeaveRoomEvent.Raise();
}

void KitchenState::OnEnterRoom()
{
    // The flag is cleared as it is read, so one absence ends with one event.
    if (isActive() && std::exchange(_isOutOfRoom, false))
        OnEnterRoomEvent.Raise();
}

void KitchenState::OnLeavePercentUpdated(float percent)
{
    if (_isOutOfRoom)
        OnLeavePercentUpdatedEvent.Raise(percent);
}

} // namespace game
