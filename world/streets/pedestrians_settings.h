#pragma once

#include "core/time/worker.h"
#include "world/spawn_settings.h"
#include "world/units/characters_catalog.h"
#include "world/units/releaser.h"

namespace game
{

/// Who walks the streets. Distances are in metres, times in seconds, speeds in metres a second. The spawn settings hold
/// until a remote configuration brings others.
class PedestriansSettings : public Asset, public SpawnSettings
{
    REFLECTED(PedestriansSettings)
public:
    PedestriansSettings();

    WorkerSettings* spawnWorker = nullptr;
    UnitReleaseSettings* releaseSettings = nullptr;
    /// Between giving people back and looking for new ones.
    float releaseDelay = 0.2f;
    float navigateCustomerDelay = 1;
    /// Before each person of a group.
    float minEachNpcSpawnDelay = 0.4f;
    float maxEachNpcSpanDelay = 0.7f;
    /// From the player. Within his view they come from as much farther away, beyond what the camera draws.
    float minSpawnDistance = 20;
    float maxSpawnDistance = 40;
    float frontSpawnOffset = 100;
    float minTravelDistance = 60;
    float maxTravelDistance = 90;
    float minWalkSpeed = 1.2f;
    float maxWalkSpeed = 2.1f;
    float minRunSpeed = 4;
    float maxRunSpeed = 5.3f;
    /// Half the view, in degrees.
    float spawnAngle = 60;
    float minDistanceBetweenSpawns = 20;
    float minDistanceFromStartPositionToPath = 10;
    float maxWaypointDeviation = 5;
    float spawnInFrontChance = 0.8f;
    /// Of a player who stands still.
    float defaultPlayerSpeed = 5;
    /// How far ahead of the player people aim.
    float pathAheadTime = 20;
    /// Where the streets are fullest, and the shares of the limit outside of it and at night.
    Vector3 centre;
    float centreRadius = 300;
    float suburbShare = 1;
    float nightShare = 1;
};

class PedestriansManagerData : public Asset
{
    REFLECTED(PedestriansManagerData)
public:
    CharactersCatalog* charactersCatalog = nullptr;
    PedestriansSettings* settings = nullptr;
};

} // namespace game
