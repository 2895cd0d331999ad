#pragma once

#include "flow/damage/pool_handler.h"
#include "missions/cast/track_checkpoint_binding.h"
#include "platform/effects/particles.h"
#include "player/figures/follower.h"

#include <array>

namespace game
{

class MissionsServiceData;

/// The signs that float over people and vehicles of the story.
ENUMERATION(MissionIconType, Exclamation, Skull, Explosion, Question, Killer)

/// What missions show in the city for a while. Who takes something places it, and releases it.
class MissionItemPools
{
public:
    explicit MissionItemPools(const MissionsServiceData& data) : _data(data) {}

    PoolHandler<Follower>::Item PoolIcon(MissionIconType type);
    /// A light on the ground, where something has to be brought.
    PoolHandler<ParticleSystem>::Item PoolCheckpoint();
    PoolHandler<TrackCheckpointBinding>::Item PoolTrackCheckpoint();

private:
    const MissionsServiceData& _data;
    /// By their type.
    std::array<PoolHandler<Follower>, 5> _icons;
    PoolHandler<ParticleSystem> _checkpoints;
    PoolHandler<TrackCheckpointBinding> _trackCheckpoints;
};

} // namespace game
