#include "world/streets/manual_spawner_controller.h"

#include "flow/event_machine.h"
#include "flow/player_handler.h"
#include "world/paths/path_handler.h"
#include "world/units/spawn_utils.h"

namespace game
{

namespace
{

/// How far off the ground for vehicles another place may lie (m).
constexpr float ShiftError = 1;

} // namespace

REFLECT(ManualSpawnerManagerData, Asset)
{
    FIELDS(ManualSpawnerManagerData, releaseWorker, releaseSettings, spawnRadius, spawnRadiusError, spawnHeight,
           messageErrorSpawnImpossible)
}

ManualSpawnerController::ManualSpawnerController(Component& host, const ManualSpawnerManagerData& data)
    : _host(host), _data(data), _vehicleReleaser(*data.releaseSettings), _releaseWorker(host, *data.releaseWorker)
{
}

void ManualSpawnerController::Init(EventMachine& eventMachine, PlayerHandler& playerHandler, PathHandler& pathHandler,
                                   UnitManager<CarUnit>& carsManager)
{
    _eventMachine = &eventMachine;
    _playerHandler = &playerHandler;
    _pathHandler = &pathHandler;
    _carsManager = &carsManager;
    _externalReleaseObserver.emplace(carsManager, _vehicles);
    _releaseWorker.SetProcessCallback([this] { ReleaseWorker(); });
}

void ManualSpawnerController::ReleaseWorker()
{
    if (const Handle<Object> camera = _playerHandler->GetCameraTransform())
        _vehicleReleaser.TryRelease(_vehicles, *camera, [this](const std::unique_ptr<PlayerVehicle>& vehicle) {
            _carsManager->Release(vehicle->GetConcreteUnit());
        });
}

std::optional<Vector3> ManualSpawnerController::GetVehicleSpawnPosition() const
{
    const Object& view = *_playerHandler->GetMovingTransform();
    const Vector3 ahead = Normalized(Flat(view.forward()));
    Vector3 position;
    if (!_pathHandler->GetNearestVehiclePosition(view.position() + ahead * _data.spawnRadius, position,
                                                 _data.spawnRadiusError))
        return std::nullopt;
    // Beside, behind or before the place when another vehicle stands there, or it would land on its roof.
    const Vector3 farther = ahead * _data.spawnRadiusError;
    const Vector3 aside = Cross(Vector3::Up, farther);
    for (const Vector3 shift : {Vector3::Zero, aside, -aside, farther, -farther})
    {
        Vector3 place;
        if (_pathHandler->GetNearestVehiclePosition(position + shift, place, ShiftError) &&
            !SpawnUtils::IsTaken(_host.game(), place))
            return place + Vector3{0, _data.spawnHeight, 0};
    }
    return std::nullopt;
}

Quaternion ManualSpawnerController::GetVehicleSpawnRotation(Vector3 place) const
{
    const Object& view = *_playerHandler->GetMovingTransform();
    const Quaternion across =
        LookRotation(Flat(_host.game().random().Float(0, 1) > 0.5f ? -view.right() : view.right()));
    const Vector3 ground = place - Vector3{0, _data.spawnHeight, 0};
    const auto canDriveOff = [&](Quaternion heading) { return SpawnUtils::CanDriveOff(_host.game(), ground, heading); };
    if (canDriveOff(across))
        return across;
    // On a pier nobody could turn round: it looks to where the roads are.
    const Vector3 roads = _pathHandler->GetNearestRoadNode(ground).value_or(ground) - ground;
    const Quaternion along = LookRotation(Flat(Dot(view.forward(), roads) < 0 ? -view.forward() : view.forward()));
    return canDriveOff(along) ? along : across;
}

void ManualSpawnerController::TellNoRoom() const { _eventMachine->FireFailNotify(_data.messageErrorSpawnImpossible); }

CarUnit* ManualSpawnerController::TrySpawnVehicle(UnitSettings& settings)
{
    const std::optional<Vector3> position = GetVehicleSpawnPosition();
    if (!position)
    {
        TellNoRoom();
        return nullptr;
    }
    return &SpawnVehicle(settings, *position, GetVehicleSpawnRotation(*position));
}

CarUnit& ManualSpawnerController::SpawnVehicle(UnitSettings& settings, Vector3 position, Quaternion rotation)
{
    CarUnit& car = _carsManager->Pool(settings, position, rotation);
    Adopt(car);
    return car;
}

} // namespace game
