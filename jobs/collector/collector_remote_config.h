#pragma once

#include "core/names.h"
#include "platform/data/reflection.h"

namespace game
{

/// The numbers of a collector run. Distances are in metres, times in seconds.
struct CollectorRemoteConfig
{
    REFLECTED(CollectorRemoteConfig)
    int collectiblesParallelCount = 0;
    /// Ends the run.
    int collectiblesMaxCount = 0;
    float bonusTimePerCollectible = 0;
    float sessionDurationSeconds = 0;
    // Rewards without and with full progress.
    int rewardXpMin = 0;
    int rewardXpMax = 0;
    int rewardMoneyMin = 0;
    int rewardMoneyMax = 0;
    float distanceToPlayerMin = 0;
    float distanceToPlayerMax = 0;
    int obstaclesPerCollectibleCount = 0;
    float obstacleMinRadius = 0;
    float obstacleMaxRadius = 0;
};

} // namespace game
