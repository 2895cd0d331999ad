#pragma once

#include "jobs/driving/driving_job_settings.h"

namespace game
{

class PedestrianSpeed;
class UnitReleaseSettings;
class WorkerSettings;

/// Criminals who appear together.
struct HunterOrderTargetGroup : IWeight
{
    REFLECTED(HunterOrderTargetGroup)
    std::vector<WordIDs> titles;
    std::vector<HunterOrderTarget> targets;
    float weight = 0;

    float GetWeight() const override { return weight; }
    const std::vector<HunterOrderTarget>& GetTargets() const { return targets; }
};

struct HunterOrderDifficulty : OrderDifficulty
{
    REFLECTED(HunterOrderDifficulty)
    std::vector<HunterOrderTargetGroup> groups;
};

/// How the police job runs. Distances are in metres, times in seconds.
class HunterSettings : public DrivingJobSettings
{
    REFLECTED(HunterSettings)
public:
    /// Watches time and distance while an order runs.
    WorkerSettings* huntingWorker = nullptr;
    /// Brings the calls.
    WorkerSettings* spawnWorker = nullptr;
    std::vector<WordIDs> callTitles;
    std::vector<HunterOrderDifficulty> orderDifficulties;
    /// Of the crime zone.
    float searchingRadius = 50;
    /// From here on criminals notice the player.
    float playerDetectionRadius = 20;
    /// For which a call waits for the player.
    float incomeCallExpireTime = 10;
    UnitReleaseSettings* releaseSettings = nullptr;
    float releaseDelay = 0;
    /// Until the next call.
    MinMaxValue spawnDelay;
    /// And for each refusal after the first in a row.
    float extraRejectTimeDelay = 30;
    /// To each of the last few scenes.
    float minDistanceBetweenSpawns = 0;
    PedestrianSpeed* pedestrianSpeed = nullptr;

    /// Around the scene, where criminals appear and stay.
    float SpawnRadius() const { return searchingRadius * 0.5f; }
    float SpawnErrorDistance() const { return SpawnRadius() * 0.1f; }
};

class PrisonersManagerData : public Asset
{
    REFLECTED(PrisonersManagerData)
public:
    HunterSettings* settings = nullptr;
};

} // namespace game
