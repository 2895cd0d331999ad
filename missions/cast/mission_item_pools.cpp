/*
 * Hands out the signs and checkpoints of missions from pools, each filled from a template in the
 * missions' data.
 */
#include "missions/cast/mission_item_pools.h"

#include "missions/chain/missions_service_data.h"

namespace game
{

PoolHandler<Follower>::Item MissionItemPools::PoolIcon(MissionIconType type)
{
    // In the order of MissionIconType, whose value picks both template and pool: Skull is 1 and
    // takes the second of each. A new type needs an entry here and a larger _icons.
    const Handle<Follower>* const templates[] = {&_data.dialogueSignTemplate, &_data.skullSignTemplate,
                                                 &_data.explosionSignTemplate, &_data.questionSignTemplate,
                                                 &_data.killerSignTemplate};
    return _icons[std::size_t(type)].Pool(*templates[std::size_t(type)]);
}

PoolHandler<ParticleSystem>::Item MissionItemPools::PoolCheckpoint()
{
    return _checkpoints.Pool(_data.checkpointTemplate);
}

PoolHandler<TrackCheckpointBinding>::Item MissionItemPools::PoolTrackCheckpoint()
{
    return _trackCheckpoints.Pool(_data.trackCheckpointTemplate);
}

} // namespace game
