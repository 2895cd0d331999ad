/*
 * Declares the handler that turns the ambulance state's events into the target, route and timer
 * shown to the player. Its private methods are reached through the subscriptions made in
 * AddListeners.
 */
#pragma once

#include "jobs/ambulance/ambulance_state.h"
#include "jobs/orders/job_target_handler.h"

namespace game
{

class AmbulanceTargetHandler : public JobTargetHandler
{
public:
    AmbulanceTargetHandler(const JobServices& services, const Handle<MapEntity>& destinationIcon, float zoneRadius);

    void AddListeners();

private:
    void OnEnterWaitingCall();
    void OnEnterPicking(const OrderPtr& drive);
    void OnEnterDelivering(const OrderPtr& drive);
    void OnTimeUpdated(float time);
    void OnOrderFinish(const AmbulanceOrderPtr& order);
    void OnOrderCancelled(const AmbulanceOrderPtr& order);
    void OnVehicleStateUpdated(VehicleState state);

    // Borrowed from the machine in the services, which has to outlive this handler.
    AmbulanceState& _state;
};

} // namespace game
