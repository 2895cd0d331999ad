#include "world/streets/riders_settings.h"

#include "core/time/worker.h"
#include "vehicles/ai/driver_settings.h"
#include "vehicles/vehicles_catalog.h"
#include "world/units/releaser.h"

namespace game
{

REFLECT(RidersSettings, Asset)
{
    FIELDS(RidersSettings, spawnWorker, releaseSettings, minSpawnDelay, maxSpawnDelay, releaseDelay,
           playerMaxHoldingTime, totalCount, minSpawnCount, maxSpawnCount, minDistanceBetweenSpawns,
           minSpawnForwardDistance, maxSpawnForwardDistance, minSpawnDistance, maxSpawnDistance,
           maxSpawnDistanceDeviation, minTravelDistance, maxTravelDistance, playerDistanceDelta, minWanderDistance,
           maxWanderDistance, fovAngle, simpleRoadHalfWidth, maxWaypointDeviation, waypointDeviationChance)
}
REFLECT(RidersManagerData, Asset) { FIELDS(RidersManagerData, vehiclesCatalog, catalog, driverSettings, settings) }

} // namespace game
