#pragma once

#include "jobs/job_services.h"
#include "jobs/police/hunter_state.h"

namespace platform
{
class MapEntity;
}

namespace game
{

/// Tells the player of a police car what to do next, and leads him there.
class PrisonersTargetHandler
{
public:
    /// The icon shows the crime zone on the map; the radius is that of the zone.
    PrisonersTargetHandler(const JobServices& services, const Handle<MapEntity>& destinationIcon, float zoneRadius);

    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnEnterWaitingCall();
    void OnEnterOrderState(const HunterOrderPtr& order);
    void OnEnterSearchingZone();
    void OnExitSearchingZone();
    void OnTimeUpdated(float time);
    void OnOrderFinish(const HunterOrderPtr& order);
    void OnVehicleStateUpdated(VehicleState state);
    void OnExitState();
    void ShowState(const char* id, WordIDs title);
    void ShowOrder(const HunterOrder& order, WordIDs title);

    const JobServices& _services;
    HunterState& _state;
    const Handle<MapEntity> _destinationIcon;
    const float _zoneRadius;
    Subscriptions _listeners;
};

} // namespace game
