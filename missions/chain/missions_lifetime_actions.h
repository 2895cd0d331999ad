#pragma once

#include "missions/chain/missions_service_data.h"

namespace game
{

class IMissionChain;
class MissionsPoints;

/// Changes the city as the story goes on, and brings it to where a loaded game stands.
class MissionsLifetimeActions
{
public:
    MissionsLifetimeActions(IMissionChain& missions, const MissionsServiceData& data, const MissionsPoints& points)
        : _missions(missions), _data(data), _points(points)
    {
    }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    /// As all missions before that one have left it.
    void PrepareWorld(int mission) const;

private:
    void OnMissionStarted(const MissionPtr& mission) { Run(mission->GetID(), MissionLifetimeActionOrder::During); }
    void OnMissionComplete(const MissionPtr& mission) { Run(mission->GetID(), MissionLifetimeActionOrder::After); }
    void Run(const std::string& mission, MissionLifetimeActionOrder order) const;

    IMissionChain& _missions;
    const MissionsServiceData& _data;
    const MissionsPoints& _points;
    Subscriptions _listeners;
};

} // namespace game
