#include "jobs/police/hunter_settings.h"

#include "core/time/worker.h"
#include "world/pedestrian_speed.h"
#include "world/units/releaser.h"

namespace game
{

REFLECT_FIELDS(HunterOrderTargetGroup, titles, targets, weight)
REFLECT(HunterOrderDifficulty, OrderDifficulty) { FIELDS(HunterOrderDifficulty, groups) }
REFLECT(HunterSettings, DrivingJobSettings)
{
    FIELDS(HunterSettings, huntingWorker, spawnWorker, callTitles, orderDifficulties, searchingRadius,
           playerDetectionRadius, incomeCallExpireTime, releaseSettings, releaseDelay, spawnDelay, extraRejectTimeDelay,
           minDistanceBetweenSpawns, pedestrianSpeed)
}
REFLECT(PrisonersManagerData, Asset) { FIELDS(PrisonersManagerData, settings) }

} // namespace game
