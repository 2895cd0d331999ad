#pragma once

#include "missions/cast/mission_groups.h"
#include "missions/cast/mission_item_pools.h"
#include "missions/cast/mission_vehicle.h"
#include "missions/chain/mission_data.h"

namespace game
{

class GamePlayHandler;
class MissionsPoints;
class MissionsServiceData;

/// The vehicles of the story, in groups by the mission that needs them. Those that are not needed any more go when nobody
/// looks.
class MissionVehiclesController
{
public:
    MissionVehiclesController(GamePlayHandler& root, const MissionsServiceData& data, const MissionsPoints& points,
                              MissionItemPools& itemPools);

    /// Now and then.
    void Update();

    MissionVehicle& SpawnEntity(const std::string& missionId, const VehicleSpawnSettings& settings);
    void SetExplosionIcon(MissionVehicle& vehicle) { SetIcon(vehicle, MissionIconType::Explosion); }
    void SetExclamationIcon(MissionVehicle& vehicle) { SetIcon(vehicle, MissionIconType::Exclamation); }
    bool IsParked(const MissionVehicle& vehicle, Vector3 position) const;
    /// A group that does not exist is no harm.
    void CancelEntities(const std::string& missionId);

private:
    void SetIcon(MissionVehicle& vehicle, MissionIconType type);
    void OnDead(MissionVehicle& vehicle) { vehicle.RemoveListeners(); }
    /// The one that an earlier run has left in that place, as good as new, or another.
    CarUnit& GetUnit(MissionGroups<MissionVehicle>::Group& group, const VehicleSpawnSettings& settings);
    void ReleaseEntity(MissionVehicle& vehicle);

    GamePlayHandler& _root;
    const MissionsServiceData& _data;
    const MissionsPoints& _points;
    MissionItemPools& _itemPools;
    MissionGroups<MissionVehicle> _entities;
};

} // namespace game
