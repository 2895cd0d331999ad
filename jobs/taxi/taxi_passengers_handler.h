#pragma once

#include "core/time/worker.h"
#include "jobs/driving/client_boarding.h"
#include "jobs/driving/order_destinations.h"
#include "jobs/driving/order_maker.h"
#include "jobs/taxi/taxi_passenger.h"
#include "jobs/taxi/taxi_target_handler.h"
#include "platform/interface/minimap.h"
#include "world/units/releaser.h"
#include "world/units/spawn_history.h"

#include <memory>
#include <optional>
#include <vector>

namespace game
{

class CharactersCatalog;
class PedestriansSettings;
class TaxiPassengersManagerData;
class TaxiPassengersSettings;

/// The places of the taxi job in the scene.
struct TaxiPassengersBindings
{
    REFLECTED(TaxiPassengersBindings)
    /// The circle on the ground around a client or destination.
    Handle<SpriteRenderer> interactiveZoneTemplate;
    /// Where a ride leads, on the map.
    Handle<MapEntity> destinationIcon;
    Handle<Object> destinationsContainer;
};

/// Runs the taxi job: clients wait by the road, get in where the taxi comes near them, are driven to a place against the
/// clock, and pay.
class TaxiPassengersHandler
{
public:
    TaxiPassengersHandler(const JobServices& services, const TaxiPassengersBindings& bindings,
                          const TaxiPassengersManagerData& data);

    void Starting();
    void AddListeners();
    void RemoveListeners();

    const std::vector<std::unique_ptr<TaxiPassenger>>& passengers() const { return _passengers; }

private:
    void OnEnterTaxi();
    void OnExitTaxi();
    void OnEnterSearching();
    void OnExitSearching();
    void OnCancelOrder(const OrderPtr& order);

    // ---- Who waits

    Routine Spawner();
    void Spawn(Object& camera);
    /// Near the pavement, where the player does not see him appear; so many degrees to each side.
    std::optional<Vector3> GetSpawnPosition(const Object& camera, float angleRange) const;
    TaxiPassenger& SpawnPassenger(Vector3 position);
    Routine SetUp(Handle<TaxiPassenger> passenger, Handle<Object> camera);
    /// The first client of a shift waits beside the taxi.
    bool AutoCreateOrder();
    void TrySuggestPassenger();
    void AutoRotation();
    void OnDead(TaxiPassenger& passenger);
    void ReleasePassenger(std::unique_ptr<TaxiPassenger> passenger);

    // ---- Who rides

    void BrainProcessing();
    void WaitingState(TaxiPassenger& passenger);
    void BoardedState(TaxiPassenger& passenger);
    /// False when the job is over.
    bool UpdateOrder(const TaxiPassenger& passenger);
    bool HasBoarded() const;
    void EnterInVehicle(TaxiPassenger& passenger);
    void OnEnterCar(TaxiPassenger& passenger, const Handle<RigUniversal>& seatRig);
    void OnBoarded(TaxiPassenger& passenger, const OrderPtr& order);
    void DoEmergencyExit(TaxiPassenger& passenger);
    void OnExitCar(TaxiPassenger& passenger);
    void OnUnBoarded(TaxiPassenger& passenger, Vector3 place);
    Routine ResetDelivered(Handle<TaxiPassenger> passenger, bool success);
    /// Beside the vehicle.
    Vector3 GetExitPosition(const TaxiPassenger& passenger) const;
    OrderPtr CreateOrder(Vector3 position);

    const JobServices& _services;
    const TaxiPassengersBindings& _bindings;
    CharactersCatalog& _charactersCatalog;
    const PedestriansSettings& _spawnSettings;
    const TaxiPassengersSettings& _settings;
    TaxiState& _state;
    OrderDestinations _destinations;
    OrderMaker _orders;
    ClientBoarding _boarding;
    TaxiTargetHandler _targetHandler;

    std::vector<std::unique_ptr<TaxiPassenger>> _passengers;
    PoolHandler<SpriteRenderer> _pool;
    SpawnHistory _spawnHistory;
    Worker _spawnWorker;
    Worker _brainsWorker;
    Worker _autoRotationWorker;
    Releaser<TaxiPassenger> _releaser;
    // Game times and the camera's place at the last clients.
    float _lastTime = 0;
    float _delay = 0;
    Vector3 _lastPosition;
    float _lastPositionTime = 0;
    bool _isFirstOrderCreated = false;
    Subscriptions _listeners;
    OwnLife _life;
};

} // namespace game
