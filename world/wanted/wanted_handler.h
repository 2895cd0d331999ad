#pragma once

#include "core/time/worker.h"
#include "platform/data/reflection.h"
#include "world/paths/path_settings.h"
#include "world/units/releaser.h"
#include "world/wanted/police_roles.h"
#include "world/wanted/wanted_rules.h"

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <vector>

namespace game
{

class ConfigProvider;
class GameMachine;
class PathHandler;
class PaycheckHandler;
class PlayerHandler;
class PlayerTrigger;
class VictimsHandler;
class WantedState;
struct WantedRemoteConfig;

struct WantedBindings
{
    REFLECTED(WantedBindings)
    /// Whoever enters one is wanted.
    std::vector<Handle<PlayerTrigger>> restrictedAreas;
};

/// The law: makes the player wanted for his kills, keeps the police of his wanted level around him, and says when he is
/// arrested or has escaped.
///
/// The three sides of it have a file each: wanted_handler.cpp (level, arrest, escape), police_force.cpp (who comes and
/// goes), police_pursuit.cpp (what they do).
class WantedHandler
{
public:
    static constexpr int RestrictedAreaWantedLevelIncrement = 2;

    struct Services
    {
        GameMachine& gameMachine;
        PlayerHandler& playerHandler;
        VictimsHandler& victimsHandler;
        PaycheckHandler& paycheckHandler;
        PathHandler& pathHandler;
        SpawnManager& pools;
        ConfigProvider& configProvider;
        /// Whether the police job has the player catch prisoners: those are no crime.
        std::function<bool()> isHunting;
    };

    /// The host runs its routines.
    WantedHandler(Component& host, const WantedBindings& bindings, const WantedManagerData& data);

    void Init(Services services);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    void Starting();

    /// Ask each time: another one may come.
    static const WantedRemoteConfig& Config();

    const std::vector<std::unique_ptr<PolicePedestrian>>& pedestrians() const { return _pedestrians; }
    const std::vector<std::unique_ptr<PolicePedestrian>>& pedestriansReserve() const { return _pedestriansReserve; }
    const std::vector<std::unique_ptr<PoliceRider>>& riders() const { return _riders; }
    const std::vector<std::unique_ptr<PoliceRider>>& ridersReserve() const { return _ridersReserve; }

private:
    using Pedestrians = std::vector<std::unique_ptr<PolicePedestrian>>;
    using Riders = std::vector<std::unique_ptr<PoliceRider>>;

    // ---- Level, arrest, escape

    void OnVictimDetected(IRoleVictim& victim);
    /// Whether killing him is a crime.
    bool CountsAsVictim(const IRoleVictim& victim) const;
    void ProcessCounters(const IRoleVictim& victim);
    void OnLevelUpdated(int level);
    void OnEnterState();
    void OnExitState();
    void OnConfigUpdated();
    void OnEnterRestrictedArea();
    void OnPlayerTeleported(Vector3 /*position*/) { _lastTeleportTime = now(); }
    void UpdateLastPlayerPosition();
    void WantedLifecycle();
    void UpdateDistances(float deltaTime);
    template <class Role>
    void UpdatePlayerStatesForGroup(const std::vector<std::unique_ptr<Role>>& list, Vector3 playerPosition,
                                    float pursuitRadius);
    void UpdateArrestPercent(float time);
    void UpdateVanishPercent(float time);
    /// True once in `rate` seconds; the timer is what is left.
    static bool IsDue(float& timer, float rate, float deltaTime);
    float now() const { return _host.game().clock().time(); }

    // ---- The force

    void DoBackgroundProcess();
    void UpdateResources(float deltaTime);
    void UpdateDynamicRespawn(float time);
    void SpawnPedestrian(const WantedResource& resource);
    template <class Role>
    void ProcessDeadUnits(std::vector<std::unique_ptr<Role>>& list);
    template <class Role>
    void ProcessFarAwayUnits(std::vector<std::unique_ptr<Role>>& list);
    /// How many units of the resource are missing among them.
    template <class Role>
    static int CountMissing(const WantedResource& resource, std::span<const std::unique_ptr<Role>> known);
    /// Looks for a road that leads to the player.
    void CalculateVehiclePath(const WantedResource& resource);
    void OnVehiclePathComplete(const WantedResource& resource, const std::vector<Vector3>& path);
    template <class Role>
    void ReserveUnits(std::vector<std::unique_ptr<Role>>& activeList, std::vector<std::unique_ptr<Role>>& reserveList,
                      void (WantedHandler::*onReserved)(Role&));
    template <class Role>
    void RestoreReservedUnits(std::vector<std::unique_ptr<Role>>& reserveList,
                              std::vector<std::unique_ptr<Role>>& activeList, void (WantedHandler::*onRestored)(Role&));
    void ReserveAll();
    /// Who has caught the player stays with him until he is taken away.
    void OnArrest();
    void OnArrestOver();
    void RestoreAll();
    void Release(std::unique_ptr<PolicePedestrian> pedestrian);
    void Release(std::unique_ptr<PoliceRider> rider);

    // ---- The pursuit

    void UpdatePedestriansBrains(float deltaTime);
    void SetStartingPedestrianSettings(PolicePedestrian& pedestrian);
    void SetChasingPedestrianSettings(PolicePedestrian& pedestrian);
    void SetLastPositionPedestrianSettings(PolicePedestrian& pedestrian);
    void SetWanderPedestrianSettings(PolicePedestrian& pedestrian);
    void SetNeutralPedestrianSettings(PolicePedestrian& pedestrian);
    void TrySlowDownPedestrian(PolicePedestrian& pedestrian);
    /// Who runs round corners gains on them.
    void UpdateSight(PolicePedestrian& pedestrian);
    Routine PedestrianPostSpawn(HumanBotUnit& unit, Vector3 lastPosition);
    template <class Role>
    Routine ShowOnMapDelayed(const std::vector<std::unique_ptr<Role>>& list, const IUnit& unit);
    /// Whether the unit still hunts the player for us: routines that wait may find it with another owner.
    template <class Role>
    static Role* FindHunter(const std::vector<std::unique_ptr<Role>>& list, const IUnit& unit);

    void RidersLifecycle();
    void UpdateRidersChasingPaths(float deltaTime);
    /// False when it keeps its way.
    bool CreateVehiclePath(Vector3 position, Vector3 target);
    void SetStartingRiderSettings(PoliceRider& rider);
    void SetNeutralRiderSettings(PoliceRider& rider);
    void AssignNewWanderPath(PoliceRider& rider);
    void RiderOnReachedDestination(PoliceRider& rider);
    void RiderOnLeftCar(PoliceRider& rider);

    Component& _host;
    const WantedSettings& _settings;
    const WantedBindings& _bindings;
    std::optional<Services> _services;
    WantedState* _wantedState = nullptr;
    Subscriptions _listeners;

    Pedestrians _pedestrians;
    /// Who hunts nobody.
    Pedestrians _pedestriansReserve;
    std::optional<ReleaseObserver<HumanBotUnit, PolicePedestrian>> _externalPedestrianReleaseObserver;
    std::optional<ReleaseObserver<HumanBotUnit, PolicePedestrian>> _externalPedestrianReserveReleaseObserver;
    Riders _riders;
    Riders _ridersReserve;
    std::optional<ReleaseObserver<CarUnit, PoliceRider>> _externalRidersReleaseObserver;
    std::optional<ReleaseObserver<CarUnit, PoliceRider>> _externalRidersReserveReleaseObserver;
    const WaypointSettings _waypointSettings;
    Worker _backgroundWorker;
    Worker _ridersLifeCycleWorker;
    Worker _wantedLifeCycleWorker;

    WantedRules _rules;
    WantedRule _currentRule;
    bool _isWanted = false;
    bool _isArresting = false;
    /// How many kills have made the player wanted in this scene.
    int _wantedKills = 0;
    // Seconds until the next look.
    float _resourcesTimer = 0;
    float _pedestriansBrainsTimer = 0;
    float _updateDistancesTimer = 0;
    float _vehicleRepathTimer = 0;
    float _lastKillTime = 0;
    float _lastLevelUpTime = 0;
    float _lastTeleportTime = -INFINITY;
    /// Of the streak, and since the last new level.
    int _killsScore = 0;
    int _totalLevelScore = 0;
    /// Where the player was last seen.
    Vector3 _lastPosition;
    bool _isPlayerInSearchRadius = false;
    bool _isPlayerInVanishRadius = false;
    bool _isPlayerInArrestRadius = false;
    /// 0 while no pause is being measured.
    float _lastPauseTime = 0;
    // Where the player was when the cars looked for him last, and when that was.
    Vector3 _lastPlayerPositionVehicles;
    Vector3 _playerVelocity;
    float _lastRepathTime = 0;
    std::vector<Vector3> _vehicleBufferPath;
    /// Roads may be found when it is gone.
    OwnLife _life;
};

} // namespace game
