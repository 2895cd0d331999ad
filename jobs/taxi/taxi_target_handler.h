#pragma once

#include "jobs/job_services.h"
#include "jobs/taxi/taxi_state.h"
#include "navigation/objective/target_item.h"

namespace game
{

/// Tells the player of a taxi what to do next, and leads him there.
class TaxiTargetHandler
{
public:
    /// The radius is that of the circles around clients and destinations.
    TaxiTargetHandler(const JobServices& services, float zoneRadius);

    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnPassengerSuggested(const Handle<TaxiPassenger>& passenger);
    void OnEnterSearching();
    void OnEnterOrder(const OrderPtr& order);
    void OnTimeUpdated(float time);
    void OnOrderFinish(const OrderPtr& order);
    void OnOrderCancelled(const OrderPtr& order);
    void OnVehicleStateUpdated(VehicleState state);
    void OnExitTaxi();
    void ShowState(const char* id, WordIDs title);
    void ShowOrder(const OrderPtr& order);

    const JobServices& _services;
    TaxiState& _state;
    const float _zoneRadius;
    Subscriptions _listeners;
};

} // namespace game
