#pragma once

#include "platform/base/map.h"
#include "world/units/unit_settings.h"

#include <vector>

namespace platform
{
class Random;
}

namespace game
{

class CharactersCatalog;
class DriverSettings;
class VehiclesCatalog;
class WorkerSettings;

/// Police units of one kind that a wanted level keeps around the player.
struct WantedResource
{
    REFLECTED(WantedResource)
    std::vector<UnitSettings*> units;
    /// Drivers, where the units are cars.
    std::vector<UnitSettings*> secondaryUnits;
    int count = 0;

    /// Any of them; null when there is none.
    UnitSettings* GetUnit(Random& random) const;
    UnitSettings* GetSecondaryUnit(Random& random) const;
};

/// What holds for every wanted level, whoever lists the police. Times are in seconds, distances in metres.
struct WantedRuleNumbers
{
    REFLECTED(WantedRuleNumbers)
    /// The longest gap between two kills of one streak.
    float expireTime = 0;
    /// Of a streak, and of all kills at this level, that raise the level.
    int score = 0;
    int totalScore = 0;
    /// The player escapes this far from where he was last seen and from all police.
    float vanishDistance = 0;
    float vanishTime = 0;
    /// Police who are nearer see the player.
    float pursuitRadius = 0;
    float arrestDistance = 0;
    float arrestTime = 0;
    /// From a new level until police that are far away leave.
    float dynamicRespawnTime = 0;
    int vanishMinReward = 0;
    int vanishMaxReward = 0;
};

struct WantedRule : WantedRuleNumbers
{
    REFLECTED(WantedRule)
    std::vector<WantedResource> npcList;
    std::vector<WantedResource> vehiclesList;
};

/// How a player becomes wanted and how the police run. Times are in seconds, distances in metres, speeds in
/// metres a second.
struct WantedNumbers
{
    REFLECTED(WantedNumbers)
    /// The kills that make the player wanted for certain; the chance of each later one, 0 to 1.
    int wantedForceKillsCount = 0;
    float wantedChance = 0;
    float vanishStartDelayTime = 0;
    float arrestStartDelayTime = 0;
    float minStartingRunSpeed = 0;
    float maxStartingRunSpeed = 0;
    float minStandardRunSpeed = 0;
    float maxStandardRunSpeed = 0;
    float minDecreasingRunSpeedDistance = 0;
    float maxDecreasingRunSpeedDistance = 0;
};

class WantedSettings : public Asset, public WantedNumbers
{
    REFLECTED(WantedSettings)
public:
    static constexpr int DefaultScore = 1;
    /// Of a level without a rule: no police, no reward.
    static const WantedRule DefaultRule;

    WantedSettings();

    const WantedRule& GetRule(int level) const;
    int GetScore(UnitType unitType) const { return scores.Get(unitType, DefaultScore); }

    WorkerSettings* backgroundWorker = nullptr;
    WorkerSettings* ridersLifeCycleWorker = nullptr;
    WorkerSettings* wantedLifeCycleWorker = nullptr;
    // Whom and what remote rules can name.
    CharactersCatalog* characters = nullptr;
    VehiclesCatalog* vehicles = nullptr;
    /// By wanted level; the first holds while the player is not wanted.
    std::vector<WantedRule> rules;
    /// Of a kill, by the victim's type.
    Map<UnitType, int> scores;
    /// So long after a new level every kill begins a streak.
    float levelUpdateDelay = 3;
    // Between two looks at the number of police, at what they do, and at how near they are.
    float resourcesUpdateRate = 1;
    float unitsUpdateRate = 1;
    float updateDistancesRate = 0.5f;
    // Where police on foot begin: behind the view, or so much farther ahead of it.
    float minSpawnDistance = 20;
    float maxSpawnDistance = 30;
    float frontSpawnOffset = 80;
    // The same for police cars.
    float minVehicleSpawnDistance = 40;
    float maxVehicleSpawnDistance = 60;
    float frontVehicleSpawnOffset = 80;
    /// Of police who hunt, and of those who don't.
    DriverSettings* driverSettings = nullptr;
    DriverSettings* wanderDriverSettings = nullptr;
    int maxSpawnRetries = 5;
    // Half the view, in degrees, on foot and at the wheel.
    float defaultFov = 80;
    float driverFov = 60;
    /// How far beside the walkable ground a policeman's place may lie, and a car's beside a road.
    float maxHumanSpawnDistanceError = 2;
    float maxVehicleSpawnDistanceError = 5;
    // The dead go when they are farther away than this, ahead and behind, for so long at least.
    float frontDeadDistanceClear = 80;
    float backDeadDistanceClear = 40;
    float minDeadDuration = 10;
    /// Nearer ones take the hunt up again.
    float reserveRestoreDistance = 15;
    // Police who hunt nobody go when they are farther away than this for so long.
    float frontDirtyDistance = 100;
    float backDirtyDistance = 60;
    float minDirtyDuration = 5;
    // The lane of police cars.
    float vehicleHalfRoadWidth = 2.5f;
    float vehicleMaxWaypointDeviation = 0.5f;
    float vehicleWaypointDeviationChance = 0.1f;
    /// Between two looks for the player's place.
    float vehicleRepathRate = 0.3f;
    // How far beside it they aim, and how often.
    float vehicleTargetPositionDeviation = 4;
    float vehicleTargetPositionDeviationChance = 0.8f;
    // New cars keep their way so long, or until they are so near.
    float vehicleLifeTimeBeforeChasing = 5;
    float vehicleMinDistanceBeforeChasing = 20;
    // They drive to where the player will be so much later.
    float vehicleMinPredictionTime = 5;
    float vehicleMaxPredictionTime = 10;
    /// Police farther away than this leave after a new level, for others to come nearer.
    float minDynamicRespawnDistance = 110;
    /// Nobody arrests from another storey.
    float maxHeightDistance = 3.5f;
    // A crew gets out near a player who has walked for so long, when it has driven for so long.
    float vehicleLeftChance = 0.35f;
    float vehicleLeftPlayerWalkDuration = 15;
    float vehicleLeftMaxPlayerDistance = 30;
    float vehicleLeftLifeTime = 30;
    /// So many times farther than on foot police cars see who drives.
    float vehiclePursuitFactor = 2;
    /// Of crews who ever do.
    float vehicleLeftFeatureChance = 0.2f;
    // The next place of a car that looks around; a road may lie somewhat nearer.
    float vehicleMinWanderDistance = 80;
    float vehicleMaxWanderDistance = 100;
    float vehicleMinWanderErrorPercent = 0.8f;
    /// Farther from a road it first drives back there.
    float vehicleWanderRoadDistance = 20;
    float vehicleMaxSamplePathError = 40;
};

class WantedManagerData : public Asset
{
    REFLECTED(WantedManagerData)
public:
    WantedSettings* settings = nullptr;
};

} // namespace game
