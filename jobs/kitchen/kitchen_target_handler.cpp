/*
 * Translates the phases of the kitchen job into the target shown to the player. The state raises
 * an event, and the handler for it passes on a word, with the running order where there is one, to
 * ShowState or ShowOrder of the base class. Entering the job releases the navigator, and leaving
 * it fires a null target. Nothing arrives before AddListeners has been called.
 */
#include "jobs/kitchen/kitchen_target_handler.h"

#include "core/words.h"
#include "flow/event_machine.h"
#include "jobs/mini_game_machine.h"
#include "navigation/navigator/navigator_module.h"

namespace game
{

KitchenTargetHandler::KitchenTargetHandler(const JobServices& services)
    : JobTargetHandler(services), _state(services.machine.kitchenState())
{
}

void KitchenTargetHandler::AddListeners()
{
    _listeners.Add(_state.OnEnterStateEvent, this, &KitchenTargetHandler::OnEnterState);
    _listeners.Add(_state.OnExitStateEvent, this, &KitchenTargetHandler::OnExitState);
    _listeners.Add(_state.OnEnterWaitingEvent, this, &KitchenTargetHandler::OnEnterWaiting);
    // Construction has no listener here: the assembling text set when the order comes in stands
    // until cooking begins.
    _listeners.Add(_state.OnEnterOrderEvent, this, &KitchenTargetHandler::OnEnterOrderState);
    _listeners.Add(_state.OnEnterCookingEvent, this, &KitchenTargetHandler::OnEnterCooking);
    _listeners.Add(_state.OnEnterPackingEvent, this, &KitchenTargetHandler::OnEnterPacking);
    _listeners.Add(_state.OnEnterDeliveryEvent, this, &KitchenTargetHandler::OnEnterDelivery);
    _listeners.Add(_state.OnCompleteOrderEvent, this, &KitchenTargetHandler::OnOrderStateUpdated);
    _listeners.Add(_state.OnCancelOrderEvent, this, &KitchenTargetHandler::OnOrderStateUpdated);
    _listeners.Add(_state.OnRemainingTimeUpdatedEvent, this, &KitchenTargetHandler::OnTimeUpdated);
}

void KitchenTargetHandler::OnEnterWaiting() { ShowState("kitchen_waiting_order", WordIDs::kitchen_wait_order); }
void KitchenTargetHandler::OnEnterCooking() { ShowOrder(_state.order(), WordIDs::kitchen_bake_pizz); }
void KitchenTargetHandler::OnEnterPacking() { ShowOrder(_state.order(), WordIDs::kitchen_pack_pizza); }
void KitchenTargetHandler::OnEnterDelivery() { ShowOrder(_state.order(), WordIDs::kitchen_serve_pizza); }
void KitchenTargetHandler::OnEnterOrderState(const KitchenOrderPtr& order)
{
    ShowOrder(order, WordIDs::kitchen_assemble_pizza);
}
// Serves both completion and cancelling. The state has changed the order's status before it raises
// either event, so ShowOrder gets the order with its final status.
void KitchenTargetHandler::OnOrderStateUpdated(const KitchenOrderPtr& order)
{
    ShowOrder(order, WordIDs::kitchen_serve_pizza);
}

void KitchenTargetHandler::OnEnterState() { _services.navigator.Release(); }
void KitchenTargetHandler::OnExitState() { _services.eventMachine.FireTargetChanged(nullptr); }

void KitchenTargetHandler::OnTimeUpdated(float seconds)
{
    // The order's id ties the time to its target. The order is read without a check, so a time may
    // be told only once an order has come in.
    _services.eventMachine.FireTargetTimerUpdated(_state.order()->Id, seconds);
}

} // namespace game
