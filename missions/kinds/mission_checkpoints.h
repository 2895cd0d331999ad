#pragma once

#include "flow/damage/pool_handler.h"
#include "missions/cast/track_checkpoint_binding.h"
#include "missions/chain/mission_run.h"

namespace game
{

class MissionCheckpointsData : public AbstractMission
{
    REFLECTED(MissionCheckpointsData)
public:
    /// The start; the other gates of a lap are its children.
    WorldId* checkpoints = nullptr;
    /// Laps that end where they begin; 0 for a course from the first gate to the last.
    int loopsCount = 0;
    /// Of the gates, in metres.
    float width = 12;
};

} // namespace game

namespace game::Missions
{

/// Drive through the gates of a course. The next few are seen, and roll on as he passes them.
class MissionCheckpoints : public AbstractMission<MissionCheckpointsData>
{
public:
    using AbstractMission::AbstractMission;

private:
    using Gate = PoolHandler<TrackCheckpointBinding>::Item;

    void StartMission() override;
    void EndMission() override;
    void OnGatePassed(int gate);
    void PlaceGates();
    void PlaceGate(int gate, int position);
    Phrase GetGateTitle(int position) const;

    /// The whole course.
    std::vector<Handle<Object>> _positions;
    std::vector<Gate> _gates;
    /// The next to be passed, and the gate that stands there.
    int _positionIndex = 0;
    int _viewIndex = 0;
    /// Game seconds.
    float _startTime = 0;
};

} // namespace game::Missions
