/*
 * Turns the events of the hunter state into the goal the player sees: a text, the timer and the
 * route. Entering an order sets the lead to the crime zone, crossing the edge of the zone swaps
 * the text, and a new wait, a finished order or a broken vehicle releases the navigator.
 */
#include "jobs/police/prisoners_target_handler.h"

#include "core/words.h"
#include "flow/event_machine.h"
#include "jobs/mini_game_machine.h"
#include "navigation/navigator/navigator_module.h"

namespace game
{

PrisonersTargetHandler::PrisonersTargetHandler(const JobServices& services, const Handle<MapEntity>& destinationIcon,
                                               float zoneRadius)
    : JobTargetHandler(services, destinationIcon, zoneRadius), _state(services.machine.hunterState())
{
}

void PrisonersTargetHandler::AddListeners()
{
    _listeners.Add(_state.OnExitStateEvent, this, &PrisonersTargetHandler::ShowNothing);
    _listeners.Add(_state.OnEnterWaitingCallEvent, this, &PrisonersTargetHandler::OnEnterWaitingCall);
    _listeners.Add(_state.OnEnterOrderEvent, this, &PrisonersTargetHandler::OnEnterOrderState);
    _listeners.Add(_state.OnEnterSearchingZoneEvent, this, &PrisonersTargetHandler::OnEnterSearchingZone);
    _listeners.Add(_state.OnExitSearchingZoneEvent, this, &PrisonersTargetHandler::OnExitSearchingZone);
    _listeners.Add(_state.OnRemainingTimeUpdatedEvent, this, &PrisonersTargetHandler::OnTimeUpdated);
    // A completed and a cancelled order end in the same way.
    _listeners.Add(_state.OnCompleteOrderEvent, this, &PrisonersTargetHandler::OnOrderFinish);
    _listeners.Add(_state.OnCancelOrderEvent, this, &PrisonersTargetHandler::OnOrderFinish);
    _listeners.Add(_state.OnVehicleStateUpdatedEvent, this, &PrisonersTargetHandler::OnVehicleStateUpdated);
}

// Both take the order from the state, so it must still be set when the zone events fire.
void PrisonersTargetHandler::OnEnterSearchingZone() { ShowOrder(_state.order()->Order, WordIDs::eliminate_criminals); }
void PrisonersTargetHandler::OnExitSearchingZone() { ShowOrder(_state.order()->Order, WordIDs::follow_to_crime_zone); }

void PrisonersTargetHandler::OnEnterWaitingCall()
{
    _services.navigator.Release();
    ShowState("hunter_waiting_call", WordIDs::ambulance_searching);
}

void PrisonersTargetHandler::OnEnterOrderState(const HunterOrderPtr& order)
{
    Lead(order->Order, WordIDs::follow_to_crime_zone);
}

void PrisonersTargetHandler::OnTimeUpdated(float time)
{
    // The timer is addressed by the id of the running order, so an update needs one.
    _services.eventMachine.FireTargetTimerUpdated(_state.order()->Order->Id, time);
}

void PrisonersTargetHandler::OnOrderFinish(const HunterOrderPtr& order)
{
    _services.navigator.Release();
    // Taken from the event, so the state need not hold the order any more.
    ShowOrder(order->Order, WordIDs::eliminate_criminals);
}

void PrisonersTargetHandler::OnVehicleStateUpdated(VehicleState state)
{
    // Other vehicle states leave text and route as they are.
    if (state != VehicleState::Broken)
        return;
    _services.navigator.Release();
    ShowState("hunter_fix", WordIDs::police_fix);
}

} // namespace game
