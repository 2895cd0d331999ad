#pragma once

#include "jobs/orders/job_target_handler.h"
#include "jobs/police/hunter_state.h"

namespace game
{

class PrisonersTargetHandler : public JobTargetHandler
{
public:
    /// The icon shows the crime zone on the map; the radius is that of the zone.
    PrisonersTargetHandler(const JobServices& services, const Handle<MapEntity>& destinationIcon, float zoneRadius);

    void AddListeners();

private:
    void OnEnterWaitingCall();
    void OnEnterOrderState(const HunterOrderPtr& order);
    void OnEnterSearchingZone();
    void OnExitSearchingZone();
    void OnTimeUpdated(float time);
    void OnOrderFinish(const HunterOrderPtr& order);
    void OnVehicleStateUpdated(VehicleState state);

    HunterState& _state;
};

} // namespace game
