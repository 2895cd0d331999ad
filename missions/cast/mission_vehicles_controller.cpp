#include "missions/cast/mission_vehicles_controller.h"

#include "flow/game_play_handler.h"
#include "flow/player_handler.h"
#include "missions/cast/missions_points.h"
#include "missions/chain/missions_service_data.h"
#include "world/units/spawn_manager.h"

namespace game
{

MissionVehiclesController::MissionVehiclesController(GamePlayHandler& root, const MissionsServiceData& data,
                                                     const MissionsPoints& points, MissionItemPools& itemPools)
    : _root(root), _data(data), _points(points), _itemPools(itemPools), _entities(*data.vehiclesReleaseSettings)
{
}

Subscription MissionVehiclesController::DoActionWhenMissionEntitiesReleased(const std::string& missionId,
                                                                            const std::function<void()>& action)
{
    if (!_entities.Contains(missionId))
    {
        action();
        return {};
    }
    return _onReleased.Subscribe([missionId, action](const std::string& id) {
        if (id == missionId)
            action();
    });
}

MissionVehicle& MissionVehiclesController::SpawnEntity(const std::string& missionId,
                                                       const VehicleSpawnSettings& settings)
{
    const Object& place = *_points.GetPoint(*settings.placeId);
    CarUnit& unit = _root.spawnManager().Car.Pool(*settings.vehicle, place.position(), place.rotation());
    unit.LockRelease();
    MissionVehicle& vehicle = *_entities.Get(missionId).emplace_back(std::make_unique<MissionVehicle>(unit));
    vehicle.AddListeners();
    // Its events end with it.
    vehicle.OnDeadEvent.Add(this, &MissionVehiclesController::OnDead);
    return vehicle;
}

void MissionVehiclesController::SetIcon(MissionVehicle& vehicle, MissionIconType type)
{
    vehicle.SetIcon(_itemPools.PoolIcon(type), vehicle.GetConcreteUnit().GetRoofOffset() + _data.vehicleBodyOffset);
}

bool MissionVehiclesController::IsParked(const MissionVehicle& vehicle, Vector3 position) const
{
    return Distance(vehicle.GetPosition(), position) <= _data.parkingDistance;
}

void MissionVehiclesController::CancelEntities(const std::string& missionId)
{
    _entities.ForEach(missionId, [](MissionVehicle& vehicle) {
        vehicle.SetState(MissionVehicleState::Unused);
        vehicle.RemoveListeners();
    });
}

void MissionVehiclesController::Update()
{
    const Handle<Object> viewer = _root.playerHandler().GetCameraTransform();
    if (!viewer)
        return;
    for (const std::string& id : _entities.TryRelease(
             *viewer, [this](const std::unique_ptr<MissionVehicle>& vehicle) { ReleaseEntity(*vehicle); }))
        _onReleased.Raise(id);
}

void MissionVehiclesController::ReleaseEntity(MissionVehicle& vehicle)
{
    vehicle.RemoveListeners();
    CarUnit& unit = vehicle.GetConcreteUnit();
    unit.UnlockRelease();
    _root.spawnManager().Car.Release(unit);
}

} // namespace game
