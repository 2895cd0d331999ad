#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

namespace game
{

/// Who drives in the streets. Times are in seconds, distances in metres.
class RidersSettings : public Asset
{
    REFLECTED(RidersSettings)
public:
    int totalCount = 10;
    int minSpawnCount = 2;
    int maxSpawnCount = 3;
    float minSpawnDelay = 0.1f;
    float maxSpawnDelay = 0.2f;
    float playerMaxHoldingTime = 10;
    float playerDistanceDelta = 10;
};

} // namespace game
