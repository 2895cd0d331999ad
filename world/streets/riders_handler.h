#pragma once

#include "core/time/worker.h"
#include "flow/updatable.h"
#include "world/paths/path_settings.h"
#include "world/streets/riders_settings.h"
#include "world/units/releaser.h"
#include "world/units/street_rider.h"

#include <deque>
#include <memory>
#include <optional>
#include <vector>

namespace game
{

class HumanBotUnit;
class PathHandler;
class PedestriansHandler;
class PlayerHandler;
struct SpawnSettings;

/// Keeps cars on the roads around the player: new ones come from where he does not see them, and what has stayed out of
/// view goes back to the pool.
class RidersHandler : public IUpdatable
{
public:
    /// The host runs its routines.
    RidersHandler(Component& host, const RidersManagerData& data);

    void Init(PlayerHandler& playerHandler, PathHandler& pathHandler, PedestriansHandler& pedestriansHandler,
              SpawnManager& pools);
    void Starting() { _spawnWorker.Start(); }
    void UpdateFrame() override;

    /// Also cars whose drivers have got out.
    const std::vector<std::unique_ptr<StreetRider>>& riders() const { return _riders; }

private:
    using OnRoute = std::function<void(std::vector<Vector3>)>;
    struct PastSpawn
    {
        Vector3 position;
        float time = 0;
    };

    Routine Spawner();
    /// Who is stuck near the player makes room as soon as he can't see it.
    void ReleaseStuck();
    /// Looks for a road that leads past the player.
    void Spawn(float playerSpeed);
    void OnPathCalculationComplete(const std::vector<Vector3>& waypoints);
    /// Answered on a later frame with the way along the right-hand lane.
    void CreateRoute(Vector3 from, Vector3 to, OnRoute onComplete);
    /// The player would see a car appear there.
    bool IsInSight(Vector3 position) const;

    void OnReachedDestination(StreetRider& rider);
    void OnLeftCar(StreetRider& rider);
    Routine FleeFrom(Handle<Object> car, HumanBotUnit& npc);
    const SpawnSettings& spawnSettings() const;

    Component& _host;
    const RidersSettings& _settings;
    const DriverSettings& _driverSettings;
    const VehiclesCatalog& _vehiclesCatalog;
    CharactersCatalog& _charactersCatalog;
    const WaypointSettings _waypointSettings;
    PlayerHandler* _playerHandler = nullptr;
    PathHandler* _pathHandler = nullptr;
    PedestriansHandler* _pedestriansHandler = nullptr;
    SpawnManager* _pools = nullptr;

    std::vector<std::unique_ptr<StreetRider>> _riders;
    std::deque<PastSpawn> _lastSpawn;
    float _nextStuckRelease = 0;
    Vector3 _lastPosition;
    float _lastPositionTime = 0;
    Worker _spawnWorker;
    Releaser<StreetRider> _releaser;
    std::optional<ReleaseObserver<CarUnit, StreetRider>> _externalReleaseObserver;
    /// Paths may arrive when it is gone.
    OwnLife _life;
};

} // namespace game
