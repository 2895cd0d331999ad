/*
 * Holds the default numbers of the collector job and describes them to reflection, both as a plain
 * configuration and as part of the asset.
 */
#include "jobs/collector/collector_manager_data.h"

#include "core/time/worker.h"
#include "jobs/collector/collector_activity_data.h"

namespace game
{

// Designated initializers must keep the order in which the configuration declares its fields. A
// field left out here falls back to the zero of its declaration.
CollectorManagerData::CollectorManagerData()
    : CollectorRemoteConfig{.collectiblesParallelCount = 10,
                            .collectiblesMaxCount = 100,
                            .bonusTimePerCollectible = 3,
                            .sessionDurationSeconds = 120,
                            .rewardXpMin = 60,
                            .rewardXpMax = 180,
                            .rewardMoneyMin = 200,
                            .rewardMoneyMax = 500,
                            .distanceToPlayerMin = 10,
                            .distanceToPlayerMax = 30,
                            .obstaclesPerCollectibleCount = 2,
                            .obstacleMinRadius = 5,
                            .obstacleMaxRadius = 10}
{
}

// One list serves both descriptions below, so a new number added here is reflected in the
// configuration and in the asset alike.
#define COLLECTOR_NUMBERS                                                                                              \
    collectiblesParallelCount, collectiblesMaxCount, bonusTimePerCollectible, sessionDurationSeconds, rewardXpMin,     \
        rewardXpMax, rewardMoneyMin, rewardMoneyMax, distanceToPlayerMin, distanceToPlayerMax,                         \
        obstaclesPerCollectibleCount, obstacleMinRadius, obstacleMaxRadius

REFLECT_FIELDS(CollectorRemoteConfig, COLLECTOR_NUMBERS)
REFLECT(CollectorManagerData, Asset) { FIELDS(CollectorManagerData, activity, worker, COLLECTOR_NUMBERS) }

} // namespace game
