#pragma once

#include "flow/damage/pool_handler.h"
#include "missions/chain/mission_run.h"
#include "platform/effects/particles.h"

namespace game
{

class MissionVehicle;

class MissionStealVehicleData : public AbstractMission
{
    REFLECTED(MissionStealVehicleData)
public:
    std::vector<VehicleStealSettings> vehicles;
    MarkerSettings vehicleMarkers;
    MarkerSettings destinationMarkers;
};

} // namespace game

namespace game::Missions
{

/// Bring vehicles to their parking places, with the police behind. One that is wrecked fails it.
class MissionStealVehicle : public AbstractMission<MissionStealVehicleData>
{
public:
    using AbstractMission::AbstractMission;
    Phrase GetTitle() const override { return GetCountedTitle(_parkedCount, int(Data.vehicles.size())); }

private:
    struct Stolen
    {
        MissionVehicle& vehicle;
        Handle<Object> place;
        /// For good: nobody can bring it back if something pushes it away.
        bool isParked = false;
    };

    void StartMission() override;
    void EndMission() override;
    void OnVehicleEnter(MissionVehicle& vehicle);
    void OnVehicleExit();
    /// Tells him to get out, for only then it counts.
    void NoticeArrival();
    /// Whether there are any new ones.
    bool FindParked();

    std::vector<Stolen> _vehicles;
    int _parkedCount = 0;
    /// By the player; null while he is in none of them.
    const Stolen* _driven = nullptr;
    bool _hasArrived = false;
    /// Where the one that he drives has to go.
    PoolHandler<ParticleSystem>::Item _checkpoint;
};

} // namespace game::Missions
