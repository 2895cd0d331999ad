#pragma once

#include "missions/chain/mission_run.h"

namespace game
{

class MissionVehicle;

class MissionKillingData : public AbstractMission
{
    REFLECTED(MissionKillingData)
public:
    std::vector<BotSpawnSettings> killingTargets;
};

class MissionExplodeVehicleData : public AbstractMission
{
    REFLECTED(MissionExplodeVehicleData)
public:
    std::vector<VehicleSpawnSettings> vehicles;
};

} // namespace game

namespace game::Missions
{

/// Beat everybody who waits somewhere.
class MissionKilling : public AbstractMission<MissionKillingData>
{
public:
    using AbstractMission::AbstractMission;
    Phrase GetTitle() const override { return GetCountedTitle(_deadCount, int(Data.killingTargets.size())); }

private:
    void StartMission() override;
    void EndMission() override;
    void OnEnemyDead();

    int _deadCount = 0;
};

/// Wreck vehicles, whose guards won't like it.
class MissionExplodeVehicle : public AbstractMission<MissionExplodeVehicleData>
{
public:
    using AbstractMission::AbstractMission;
    Phrase GetTitle() const override { return GetCountedTitle(_explodedCount, int(Data.vehicles.size())); }

private:
    void StartMission() override;
    void EndMission() override;
    void OnVehicleDamaged(const MissionVehicle& vehicle);
    void OnVehicleDead();

    int _explodedCount = 0;
};

} // namespace game::Missions
