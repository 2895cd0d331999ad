/*
 * Lists the numbers of the riders' settings, so that an asset can set them.
 */
#include "world/riders_settings.h"

namespace game
{

REFLECT(RidersSettings, Asset)
{
    FIELDS(RidersSettings, totalCount, minSpawnCount, maxSpawnCount, minSpawnDelay, maxSpawnDelay, playerMaxHoldingTime,
           playerDistanceDelta)
}

} // namespace game
