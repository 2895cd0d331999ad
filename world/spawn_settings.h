#pragma once

#include "core/names.h"
#include "platform/data/reflection.h"

namespace game
{

/// How many come into the streets around the player. Times are in seconds, distances in metres.
struct SpawnSettings
{
    REFLECTED(SpawnSettings)
    int totalSpawnLimit = 0;
    int minSpawnCount = 0;
    int maxSpawnCount = 0;
    float minSpawnDelay = 0;
    float maxSpawnDelay = 0;
    float playerMaxHoldingTime = 0;
    float playerDistanceDelta = 0;
};

} // namespace game
