/*
 * Keeps what the player is told to do in step with the ambulance state. Each subscribed event
 * becomes a target: the drive that has begun, a search while no call is there, or a repair after a
 * breakdown. The route in the navigator is released whenever there is nowhere to drive for the
 * job.
 */
#include "jobs/ambulance/ambulance_target_handler.h"

#include "core/words.h"
#include "flow/event_machine.h"
#include "jobs/mini_game_machine.h"
#include "navigation/navigator/navigator_module.h"

namespace game
{

AmbulanceTargetHandler::AmbulanceTargetHandler(const JobServices& services, const Handle<MapEntity>& destinationIcon,
                                               float zoneRadius)
    : JobTargetHandler(services, destinationIcon, zoneRadius), _state(services.machine.ambulanceState())
{
}

void AmbulanceTargetHandler::AddListeners()
{
    _listeners.Add(_state.OnExitStateEvent, this, &AmbulanceTargetHandler::ShowNothing);
    _listeners.Add(_state.OnEnterWaitingCallEvent, this, &AmbulanceTargetHandler::OnEnterWaitingCall);
    _listeners.Add(_state.OnEnterPickingEvent, this, &AmbulanceTargetHandler::OnEnterPicking);
    _listeners.Add(_state.OnEnterDeliveringEvent, this, &AmbulanceTargetHandler::OnEnterDelivering);
    _listeners.Add(_state.OnRemainingTimeUpdatedEvent, this, &AmbulanceTargetHandler::OnTimeUpdated);
    _listeners.Add(_state.OnCompleteOrderEvent, this, &AmbulanceTargetHandler::OnOrderFinish);
    _listeners.Add(_state.OnCancelOrderEvent, this, &AmbulanceTargetHandler::OnOrderCancelled);
    _listeners.Add(_state.OnVehicleStateUpdatedEvent, this, &AmbulanceTargetHandler::OnVehicleStateUpdated);
}

void AmbulanceTargetHandler::OnEnterPicking(const OrderPtr& drive) { Lead(drive, WordIDs::pick_up_the_patient); }
void AmbulanceTargetHandler::OnEnterDelivering(const OrderPtr& drive)
{
    Lead(drive, WordIDs::take_patient_to_hospital);
}

void AmbulanceTargetHandler::OnEnterWaitingCall()
{
    // The route of the last order would otherwise go on leading to a place that no longer matters.
    _services.navigator.Release();
    ShowState("ambulance_waiting_call", WordIDs::ambulance_searching);
}

void AmbulanceTargetHandler::OnTimeUpdated(float time)
{
    // Counts on an order being there whenever the state tells a time.
    const AmbulanceOrder& order = *_state.order();
    // The timer is matched to its target by id, so it has to be the id of the current drive: the
    // picking order until the patient is aboard, the delivering order from then on.
    _services.eventMachine.FireTargetTimerUpdated((_state.IsPicking() ? order.PickingOrder : order.DeliveringOrder)->Id,
                                                  time);
}

void AmbulanceTargetHandler::OnOrderFinish(const AmbulanceOrderPtr& order)
{
    // Cancelled orders come here too, and are shown by their delivering drive whichever drive they
    // were on.
    _services.navigator.Release();
    ShowOrder(order->DeliveringOrder, WordIDs::take_patient_to_hospital);
}

void AmbulanceTargetHandler::OnOrderCancelled(const AmbulanceOrderPtr& order)
{
    // A broken vehicle has already told what comes next.
    if (order->CancelReason != OrderCancelReason::VehicleBroken)
        OnOrderFinish(order);
}

void AmbulanceTargetHandler::OnVehicleStateUpdated(VehicleState state)
{
    // Other vehicle states leave the shown target alone.
    if (state != VehicleState::Broken)
        return;
    // Comes before the order's cancellation, which OnOrderCancelled then passes over so that the
    // repair stays shown.
    _services.navigator.Release();
    ShowState("ambulance_fix", WordIDs::ambulance_fix);
}

} // namespace game
