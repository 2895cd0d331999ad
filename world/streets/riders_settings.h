#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

namespace game
{

class CharactersCatalog;
class DriverSettings;
class UnitReleaseSettings;
class VehiclesCatalog;
class WorkerSettings;

/// Who drives in the streets. Times are in seconds, distances in metres. What SpawnSettings have too holds until a remote
/// configuration brings others.
class RidersSettings : public Asset
{
    REFLECTED(RidersSettings)
public:
    WorkerSettings* spawnWorker = nullptr;
    UnitReleaseSettings* releaseSettings = nullptr;
    /// After each car of a wave.
    float minSpawnDelay = 0.1f;
    float maxSpawnDelay = 0.2f;
    /// Between giving cars back and looking for new ones.
    float releaseDelay = 0.2f;
    float playerMaxHoldingTime = 10;
    int totalCount = 10;
    int minSpawnCount = 2;
    int maxSpawnCount = 3;
    float minDistanceBetweenSpawns = 30;
    /// In the view, and beside or behind it.
    float minSpawnForwardDistance = 90;
    float maxSpawnForwardDistance = 120;
    float minSpawnDistance = 40;
    float maxSpawnDistance = 60;
    /// From there to the road.
    float maxSpawnDistanceDeviation = 10;
    /// Of the first route, and of those after it.
    float minTravelDistance = 100;
    float maxTravelDistance = 200;
    float playerDistanceDelta = 10;
    float minWanderDistance = 100;
    float maxWanderDistance = 200;
    /// Half the view, in degrees.
    float fovAngle = 70;
    // How they keep to their lane.
    float simpleRoadHalfWidth = 2.5f;
    float maxWaypointDeviation = 0.5f;
    float waypointDeviationChance = 0.1f;
};

class RidersManagerData : public Asset
{
    REFLECTED(RidersManagerData)
public:
    VehiclesCatalog* vehiclesCatalog = nullptr;
    /// Who sits at the wheel.
    CharactersCatalog* catalog = nullptr;
    DriverSettings* driverSettings = nullptr;
    RidersSettings* settings = nullptr;
};

} // namespace game
