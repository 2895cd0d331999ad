/*
 * Keeps the cars of missions from spawning until they return to the pool. SpawnEntity takes a car,
 * locks it against release and wraps it in a role within the mission's group. CancelEntities only
 * marks the roles as unused and silences them; Update later gives back those that the releaser
 * lets go. Until then a new run under the same id can take such a car over.
 */
#include "missions/cast/mission_vehicles_controller.h"

#include "flow/game_play_handler.h"
#include "flow/player_handler.h"
#include "missions/cast/missions_points.h"
#include "missions/chain/missions_service_data.h"
#include "world/units/spawn_manager.h"

#include <algorithm>

namespace game
{

MissionVehiclesController::MissionVehiclesController(GamePlayHandler& root, const MissionsServiceData& data,
                                                     const MissionsPoints& points, MissionItemPools& itemPools)
    : _root(root), _data(data), _points(points), _itemPools(itemPools), _entities(*data.vehiclesReleaseSettings)
{
}

MissionVehicle& MissionVehiclesController::SpawnEntity(const std::string& missionId,
                                                       const VehicleSpawnSettings& settings)
{
    MissionGroups<MissionVehicle>::Group& group = _entities.Get(missionId);
    // Comes before the new role is added, since it may erase an old one from the same group.
    CarUnit& unit = GetUnit(group, settings);
    unit.LockRelease();
    // The role lives behind a pointer, so the returned reference survives growth of the group. It
    // ends when the role is released or its car is reused.
    MissionVehicle& vehicle = *group.emplace_back(std::make_unique<MissionVehicle>(unit));
    vehicle.AddListeners();
    // Its events end with it.
    vehicle.OnDeadEvent.Add(this, &MissionVehiclesController::OnDead);
    return vehicle;
}

CarUnit& MissionVehiclesController::GetUnit(MissionGroups<MissionVehicle>::Group& group,
                                            const VehicleSpawnSettings& settings)
{
    const Object& place = *_points.GetPoint(*settings.placeId);
    const auto left = std::ranges::find_if(
        group, [&](const auto& old) { return old->CanRelease() && IsParked(*old, place.position()); });
    if (left == group.end())
        return _root.spawnManager().Car.Pool(*settings.vehicle, place.position(), place.rotation());
    // The player may stand beside it: he sees no other in its place.
    CarUnit& unit = (*left)->GetConcreteUnit();
    // Destroys the old role only; the car is merely referred to by it and goes on to the new one.
    group.erase(left);
    unit.damage()->ResetHealth();
    // A car on its wheels stays exactly where it was left; any other is set down anew at the
    // place.
    if (!unit.vehicle()->IsGrounded())
        unit.Respawn(place.position(), place.rotation());
    return unit;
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
    // The roles stay in their group: Unused is what makes CanRelease true for Update and for
    // GetUnit.
    _entities.ForEach(missionId, [](MissionVehicle& vehicle) {
        vehicle.SetState(MissionVehicleState::Unused);
        vehicle.RemoveListeners();
    });
}

void MissionVehiclesController::Update()
{
    // Without a camera there is nobody to measure from, so the groups wait for a later call.
    if (const Handle<Object> viewer = _root.playerHandler().GetCameraTransform())
        _entities.TryRelease(*viewer,
                             [this](const std::unique_ptr<MissionVehicle>& vehicle) { ReleaseEntity(*vehicle); });
}

void MissionVehiclesController::ReleaseEntity(MissionVehicle& vehicle)
{
    // The car lives on in its pool while the role ends after this call, so no callback may still
    // point to the role.
    vehicle.RemoveListeners();
    CarUnit& unit = vehicle.GetConcreteUnit();
    unit.UnlockRelease();
    _root.spawnManager().Car.Release(unit);
}

} // namespace game
