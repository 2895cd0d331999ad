#pragma once

#include "flow/machines/base_state.h"
#include "jobs/orders/orders.h"

namespace game
{

ENUMERATION(KitchenSubState, None, Waiting, Order, Construction, Cooking, Packing, Delivery)

/// How far the pizza in the oven is.
struct KitchenCookingState
{
    Phrase Title;
    /// Along the scale of the oven, 0 to 1.
    float Progress = 0;
    /// On the bonus.
    float Multiplier = 0;
};

/// The job in the pizzeria. A new phase stands before its event, and the order's status before both.
class KitchenState : public BaseState
{
public:
    using BaseState::BaseState;
    void OnEnterState() override;
    void OnExitState() override;

    bool IsOrder() const { return _state >= KitchenSubState::Order; }
    bool IsConstruction() const { return _state == KitchenSubState::Construction; }
    bool IsCooking() const { return _state == KitchenSubState::Cooking; }
    bool IsPacking() const { return _state == KitchenSubState::Packing; }
    bool IsDelivery() const { return _state == KitchenSubState::Delivery; }

    /// The one that runs, or the last one.
    const KitchenOrderPtr& order() const { return _order; }
    /// Seconds, as last told.
    float remainingTime() const { return _remainingTime; }
    // Game time.
    float orderStartTime() const { return _orderStartTime; }
    float leaveStartTime() const { return _leaveStartTime; }
    /// The player has left the kitchen during the job.
    bool IsOutOfRoom() const { return _isOutOfRoom; }

    // ---- For MiniGameMachine. What does not fit the phase does nothing.

    void OnEnterWaiting();
    void OnExitWaiting() { Exit(KitchenSubState::Waiting, OnExitWaitingEvent); }
    void OnEnterConstruction() { Enter(KitchenSubState::Construction, OnEnterConstructionEvent); }
    void OnExitConstruction() { Exit(KitchenSubState::Construction, OnExitConstructionEvent); }
    void OnEnterCooking() { Enter(KitchenSubState::Cooking, OnEnterCookingEvent); }
    void OnExitCooking() { Exit(KitchenSubState::Cooking, OnExitCookingEvent); }
    void OnEnterPacking() { Enter(KitchenSubState::Packing, OnEnterPackingEvent); }
    void OnExitPacking() { Exit(KitchenSubState::Packing, OnExitPackingEvent); }
    void OnEnterDelivery() { Enter(KitchenSubState::Delivery, OnEnterDeliveryEvent); }
    void OnExitDelivery() { Exit(KitchenSubState::Delivery, OnExitDeliveryEvent); }
    void OnEnterOrder(const KitchenOrderPtr& order);
    void OnCompleteOrder();
    void OnCancelOrder();
    void OnRemainingTimeUpdated(float seconds);
    void OnConstructionIngredientComplete(int index);
    void OnCookingStateUpdated(const KitchenCookingState& state);
    void OnBonusUpdated(const OrderBonus& bonus);
    void OnLeaveRoom();
    void OnEnterRoom();
    void OnLeavePercentUpdated(float percent);

    Event<> OnEnterWaitingEvent;
    Event<> OnExitWaitingEvent;
    Event<> OnEnterConstructionEvent;
    Event<> OnExitConstructionEvent;
    Event<> OnEnterCookingEvent;
    Event<> OnExitCookingEvent;
    Event<> OnEnterPackingEvent;
    Event<> OnExitPackingEvent;
    Event<> OnEnterDeliveryEvent;
    Event<> OnExitDeliveryEvent;
    Event<> OnLeaveRoomEvent;
    Event<> OnEnterRoomEvent;
    Event<const KitchenOrderPtr&> OnEnterOrderEvent;
    Event<const KitchenOrderPtr&> OnCompleteOrderEvent;
    Event<const KitchenOrderPtr&> OnCancelOrderEvent;
    Event<float> OnRemainingTimeUpdatedEvent;
    /// The ingredient's place in the recipe.
    Event<int> OnConstructionIngredientCompleteEvent;
    Event<const KitchenCookingState&> OnCookingStateUpdatedEvent;
    /// Share of the time after which the job is lost, 0 to 1.
    Event<float> OnLeavePercentUpdatedEvent;

private:
    void Enter(KitchenSubState state, Event<>& event);
    void Exit(KitchenSubState state, Event<>& event);

    KitchenSubState _state = KitchenSubState::None;
    KitchenOrderPtr _order;
    float _remainingTime = 0;
    float _orderStartTime = 0;
    float _leaveStartTime = 0;
    bool _isOutOfRoom = false;
};

} // namespace game
