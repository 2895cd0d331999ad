/*
 * Shows and hides places in the city as missions start and complete, and replays those changes for
 * the missions already behind the player.
 */
#include "missions/chain/missions_lifetime_actions.h"

#include "missions/cast/missions_points.h"

namespace game
{

void MissionsLifetimeActions::AddListeners()
{
    _listeners.Add(_missions.OnStartedEvent, this, &MissionsLifetimeActions::OnMissionStarted);
    _listeners.Add(_missions.OnCompleteEvent, this, &MissionsLifetimeActions::OnMissionComplete);
}

void MissionsLifetimeActions::PrepareWorld(int mission) const
{
    // With mission 2 this replays 0 and 1; the During changes of 2 itself come with its start
    // event. Going in story order lets a later mission override an earlier one.
    for (int i = 0; i < mission && i < int(_data.missions.size()); ++i)
    {
        const std::string& id = _data.missions[std::size_t(i)]->id;
        Run(id, MissionLifetimeActionOrder::Before);
        Run(id, MissionLifetimeActionOrder::During);
        Run(id, MissionLifetimeActionOrder::After);
    }
}

void MissionsLifetimeActions::Run(const std::string& mission, MissionLifetimeActionOrder order) const
{
    for (const MissionLifeTimeAction& action : _data.missionsActions->actions)
    {
        // Missions are matched by id, not by pointer.
        if (action.order != order || action.mission->id != mission)
            continue;
        for (const WorldId* const item : action.items)
            SetActive(_points.GetPoint(*item), action.type == MissionLifetimeActionType::Show);
    }
}

} // namespace game
