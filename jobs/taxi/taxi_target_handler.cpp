#include "jobs/taxi/taxi_target_handler.h"

#include "core/words.h"
#include "flow/event_machine.h"
#include "jobs/mini_game_machine.h"
#include "jobs/taxi/taxi_passenger.h"
#include "navigation/navigator/navigator_module.h"

namespace game
{

TaxiTargetHandler::TaxiTargetHandler(const JobServices& services, const Handle<MapEntity>& destinationIcon,
                                     float zoneRadius)
    : JobTargetHandler(services, destinationIcon, zoneRadius), _state(services.machine.taxiState())
{
}

void TaxiTargetHandler::AddListeners()
{
    _listeners.Add(_state.OnExitStateEvent, this, &TaxiTargetHandler::ShowNothing);
    _listeners.Add(_state.OnEnterSearchingEvent, this, &TaxiTargetHandler::OnEnterSearching);
    _listeners.Add(_state.OnPassengerSuggestedEvent, this, &TaxiTargetHandler::OnPassengerSuggested);
    _listeners.Add(_state.OnEnterOrderEvent, this, &TaxiTargetHandler::OnEnterOrder);
    _listeners.Add(_state.OnRemainingTimeUpdatedEvent, this, &TaxiTargetHandler::OnTimeUpdated);
    _listeners.Add(_state.OnCompleteOrderEvent, this, &TaxiTargetHandler::OnOrderFinish);
    _listeners.Add(_state.OnCancelOrderEvent, this, &TaxiTargetHandler::OnOrderCancelled);
    _listeners.Add(_state.OnVehicleStateUpdatedEvent, this, &TaxiTargetHandler::OnVehicleStateUpdated);
}

void TaxiTargetHandler::OnEnterSearching() { ShowState("taxi_search", WordIDs::find_the_customer); }
void TaxiTargetHandler::OnEnterOrder(const OrderPtr& order) { Lead(order, WordIDs::take_client_to_destination); }

void TaxiTargetHandler::OnPassengerSuggested(const Handle<TaxiPassenger>& passenger)
{
    if (!passenger)
        return _services.navigator.Release();
    const auto list = std::make_shared<TargetList>("taxi_passenger_suggest");
    TargetOptions options;
    options.Radius = _zoneRadius;
    options.Highlight = false;
    options.Line = true;
    list->AddTarget(passenger->zone().circle(), options);
    _services.navigator.Navigate(list);
}

void TaxiTargetHandler::OnTimeUpdated(float time)
{
    _services.eventMachine.FireTargetTimerUpdated(_state.order()->Id, time);
}

void TaxiTargetHandler::OnOrderFinish(const OrderPtr& order)
{
    _services.navigator.Release();
    ShowOrder(order, WordIDs::take_client_to_destination);
}

void TaxiTargetHandler::OnOrderCancelled(const OrderPtr& order)
{
    // A broken taxi has already told what comes next.
    if (order->CancelReason != OrderCancelReason::VehicleBroken)
        OnOrderFinish(order);
}

void TaxiTargetHandler::OnVehicleStateUpdated(VehicleState state)
{
    if (state != VehicleState::Broken)
        return;
    _services.navigator.Release();
    ShowState("taxi_fix", WordIDs::taxi_fix);
}

} // namespace game
