#pragma once

#include "jobs/ambulance/ambulance_state.h"
#include "jobs/orders/job_target_handler.h"

namespace game
{

class AmbulanceTargetHandler : public JobTargetHandler
{
public:
    /// The radius is that of the circle around the patient and his hospital.
    AmbulanceTargetHandler(const JobServices& services, float zoneRadius);

    void AddListeners();

private:
    void OnEnterWaitingCall();
    void OnEnterPicking(const OrderPtr& drive) { Lead(drive, _zoneRadius, WordIDs::pick_up_the_patient); }
    void OnEnterDelivering(const OrderPtr& drive) { Lead(drive, _zoneRadius, WordIDs::take_patient_to_hospital); }
    void OnTimeUpdated(float time);
    void OnOrderFinish(const AmbulanceOrderPtr& order);
    void OnOrderCancelled(const AmbulanceOrderPtr& order);
    void OnVehicleStateUpdated(VehicleState state);

    AmbulanceState& _state;
    const float _zoneRadius;
};

} // namespace game
