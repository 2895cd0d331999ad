#pragma once

#include "jobs/orders/job_target_handler.h"
#include "jobs/taxi/taxi_state.h"

namespace game
{

class TaxiTargetHandler : public JobTargetHandler
{
public:
    TaxiTargetHandler(const JobServices& services, const Handle<MapEntity>& destinationIcon, float zoneRadius);

    void AddListeners();

private:
    void OnPassengerSuggested(const Handle<TaxiPassenger>& passenger);
    void OnEnterSearching();
    void OnEnterOrder(const OrderPtr& order);
    void OnTimeUpdated(float time);
    void OnOrderFinish(const OrderPtr& order);
    void OnOrderCancelled(const OrderPtr& order);
    void OnVehicleStateUpdated(VehicleState state);

    TaxiState& _state;
};

} // namespace game
