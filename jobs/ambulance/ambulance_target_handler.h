#pragma once

#include "jobs/ambulance/ambulance_state.h"
#include "jobs/job_services.h"

namespace game
{

/// Tells the player of an ambulance what to do next, and leads him there.
class AmbulanceTargetHandler
{
public:
    /// The radius is that of the circle around the patient and his hospital.
    AmbulanceTargetHandler(const JobServices& services, float zoneRadius);

    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnEnterWaitingCall();
    void OnEnterPicking(const OrderPtr& order) { Lead(order, WordIDs::pick_up_the_patient); }
    void OnEnterDelivering(const OrderPtr& order) { Lead(order, WordIDs::take_patient_to_hospital); }
    void OnTimeUpdated(float time);
    void OnOrderFinish(const AmbulanceOrderPtr& order);
    void OnOrderCancelled(const AmbulanceOrderPtr& order);
    void OnVehicleStateUpdated(VehicleState state);
    void OnExitAmbulance();
    void ShowState(const char* id, WordIDs title);
    void Lead(const OrderPtr& order, WordIDs title);

    const JobServices& _services;
    AmbulanceState& _state;
    const float _zoneRadius;
    Subscriptions _listeners;
};

} // namespace game
