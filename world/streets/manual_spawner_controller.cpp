#include "world/streets/manual_spawner_controller.h"

#include "flow/event_machine.h"
#include "flow/player_handler.h"
#include "world/paths/path_handler.h"

namespace game
{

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
    _releaseWorker.SetProcessCallback([this] {
        ReleaseWorker();
        return Routine();
    });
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
    const Vector3 forward = view.forward();
    const Vector3 front = view.position() + Normalized(Vector3{forward.x, 0, forward.z}) * _data.spawnRadius;
    Vector3 position;
    if (!_pathHandler->GetNearestVehiclePosition(front, position, _data.spawnRadiusError))
        return std::nullopt;
    return position + Vector3{0, _data.spawnHeight, 0};
}

Quaternion ManualSpawnerController::GetVehicleSpawnRotation() const
{
    const Vector3 right = _playerHandler->GetMovingTransform()->right();
    const Vector3 across = _host.game().random().Float(0, 1) > 0.5f ? -right : right;
    return LookRotation({across.x, 0, across.z});
}

CarUnit* ManualSpawnerController::TrySpawnVehicle(UnitSettings& settings)
{
    const std::optional<Vector3> position = GetVehicleSpawnPosition();
    if (!position)
    {
        _eventMachine->FireFailNotify(_data.messageErrorSpawnImpossible);
        return nullptr;
    }
    return &SpawnVehicle(settings, *position, GetVehicleSpawnRotation());
}

CarUnit& ManualSpawnerController::SpawnVehicle(UnitSettings& settings, Vector3 position, Quaternion rotation)
{
    CarUnit& car = _carsManager->Pool(settings, position, rotation);
    _vehicles.push_back(std::make_unique<PlayerVehicle>(car));
    return car;
}

} // namespace game
