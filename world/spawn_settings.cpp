/*
 * Gives pedestrians their starting spawn numbers and lists the fields of the spawn settings, the
 * pedestrians' settings and their manager's data for reflection.
 */
#include "world/spawn_settings.h"

#include "world/streets/pedestrians_settings.h"

namespace game
{

// SpawnSettings itself starts at zeros, so these numbers stand until others are set. Designated
// initialisers must keep the order in which the struct declares its fields.
PedestriansSettings::PedestriansSettings()
    : SpawnSettings{.totalSpawnLimit = 25,
                    .minSpawnCount = 2,
                    .maxSpawnCount = 3,
                    .minSpawnDelay = 5,
                    .maxSpawnDelay = 8,
                    .playerMaxHoldingTime = 10,
                    .playerDistanceDelta = 30}
{
}

// Named once for both the plain struct and the asset that inherits it. A number added to
// SpawnSettings must be added here too, or neither list will have it.
#define SPAWN_NUMBERS                                                                                                  \
    totalSpawnLimit, minSpawnCount, maxSpawnCount, minSpawnDelay, maxSpawnDelay, playerMaxHoldingTime,                 \
        playerDistanceDelta

REFLECT_FIELDS(SpawnSettings, SPAWN_NUMBERS)
REFLECT(PedestriansSettings, Asset)
{
    FIELDS(PedestriansSettings, SPAWN_NUMBERS)
    FIELDS(PedestriansSettings, spawnWorker, releaseSettings, releaseDelay, navigateCustomerDelay, minEachNpcSpawnDelay,
           maxEachNpcSpanDelay, minSpawnDistance, maxSpawnDistance, frontSpawnOffset, minTravelDistance,
           maxTravelDistance, minWalkSpeed, maxWalkSpeed, minRunSpeed, maxRunSpeed, spawnAngle)
    FIELDS(PedestriansSettings, minDistanceBetweenSpawns, minDistanceFromStartPositionToPath, maxWaypointDeviation,
           spawnInFrontChance, defaultPlayerSpeed, pathAheadTime, centre, centreRadius, suburbShare, nightShare)
}
REFLECT(PedestriansManagerData, Asset) { FIELDS(PedestriansManagerData, charactersCatalog, settings) }

} // namespace game
