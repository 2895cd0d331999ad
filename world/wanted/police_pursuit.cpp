/*
 * Directs the police who are in the hunt. UpdatePedestriansBrains switches officers between
 * chasing the player, running to his last known position and wandering around it, while
 * UpdateRidersChasingPaths sends the cars along fresh waypoints. The functions that set a mode's
 * settings turn it into orders for the brain, and the starting ones fall back to neutral orders
 * when no hunt is on. What a new unit can't be told yet waits in routines, which look the unit up
 * again before they touch it.
 */
#include "flow/machines/game_machine.h"
#include "flow/player_handler.h"
#include "platform/scene/layers.h"
#include "platform/ways/navmesh.h"
#include "world/paths/path_handler.h"
#include "world/units/view.h"
#include "world/units/when_ready.h"
#include "world/wanted/wanted_handler.h"
#include "world/wanted/wanted_remote_config.h"

#include <algorithm>

namespace game
{
namespace
{

constexpr Vector3 EyeHeight{0, 1.5f, 0};
/// Who has lost sight of the player runs at this share of his speed for so many seconds.
constexpr float SearchShare = 0.7f;
constexpr float SearchTime = 5;

// A squared distance under 1e-10 means less than 0.00001 apart, which forgives rounding but no
// real move.
bool IsSame(Vector3 a, Vector3 b) { return LengthSquared(a - b) < 1e-10f; }

} // namespace

void WantedHandler::UpdatePedestriansBrains(float deltaTime)
{
    if (!IsDue(_pedestriansBrainsTimer, _settings.unitsUpdateRate, deltaTime))
        return;
    for (const std::unique_ptr<PolicePedestrian>& pedestrian : _pedestrians)
    {
        if (!pedestrian->CanMove())
            continue;
        // Both calls act on chasers only and come before the mode is changed, so whoever starts to
        // chase below is first checked on the next due pass. The slowing comes first, because
        // UpdateSight works from the speed it stores.
        TrySlowDownPedestrian(*pedestrian);
        UpdateSight(*pedestrian);
        Npc& mind = *pedestrian->humanBotUnit().brain();
        if (_isPlayerInSearchRadius)
        {
            SetChasingPedestrianSettings(*pedestrian);
            continue;
        }
        // Who has lost sight of the player goes there even if he was sent there before.
        if (pedestrian->targetMode() == PoliceTargetMode::Chasing || !IsSame(mind.destination(), _lastPosition))
        {
            // Either he was chasing until now or the last position is not where he was sent, so he
            // needs a new destination.
            SetLastPositionPedestrianSettings(*pedestrian);
            continue;
        }
        const PoliceTargetMode mode = pedestrian->targetMode();
        // The brain's destination is already known to match. The agent's is asked as well, so that
        // he is made to run only when he is walking to that very place.
        if (mode == PoliceTargetMode::LastPlayerPosition && mind.movementState() == MovementState::Walk &&
            IsSame(mind.agent()->destination(), _lastPosition))
            mind.SetMovementState(MovementState::Run);
        // Whoever wanders already is left out, or he would get the same orders again each time he
        // came near the centre.
        const bool isSent = mode == PoliceTargetMode::Starting || mode == PoliceTargetMode::LastPlayerPosition;
        // An agent halts this far short of its goal, so waiting for exact arrival could leave him
        // standing there.
        if (isSent && Distance(pedestrian->GetPosition(), _lastPosition) <= mind.agent()->stoppingDistance())
            SetWanderPedestrianSettings(*pedestrian);
    }
}

// ---- What they are told

void WantedHandler::SetStartingPedestrianSettings(PolicePedestrian& pedestrian)
{
    if (!_isWanted)
        return SetNeutralPedestrianSettings(pedestrian);
    HumanBotUnit& unit = pedestrian.humanBotUnit();
    Npc& mind = *unit.brain();
    // Whoever returns from the reserve may have slowed down in an earlier chase. Clearing the
    // state lets TrySlowDownPedestrian act once more after the new starting speed.
    pedestrian.SetSlowDownSpeedState(false);
    unit.StartPlayerDetection();
    pedestrian.SetRunSpeed(_host.game().random().Float(Config().minStartingRunSpeed, Config().maxStartingRunSpeed));
    mind.SetMovementState(MovementState::Run);
    mind.SetBehaviour(NpcBehaviour::Aggressive);
    mind.SetRelationToPlayer(NpcRelation::Enemy);
    // A unit fresh from the pool may not take orders yet, so its destination follows in a routine.
    // The position is passed by value and stays that of this moment.
    _host.StartRoutine(PedestrianPostSpawn(unit, _lastPosition));
    _host.StartRoutine(ShowOnMapDelayed(_pedestrians, unit));
}

template <class Role>
Role* WantedHandler::FindHunter(const std::vector<std::unique_ptr<Role>>& list, const IUnit& unit)
{
    // Units are matched by address. Null means that the unit has left this list or no longer
    // exists, so routines ask here after a wait instead of keeping a role that may have been
    // destroyed.
    const auto found = std::ranges::find_if(list, [&](const auto& role) { return role->GetUnit() == &unit; });
    return found != list.end() && unit.Exists() ? found->get() : nullptr;
}

Routine WantedHandler::PedestrianPostSpawn(HumanBotUnit& unit, Vector3 lastPosition)
{
    // WhenReady answers no if the unit was taken back or spawned anew during the wait. The lookup
    // also stops for an officer who went to the reserve meanwhile, whose neutral orders would
    // otherwise be overwritten.
    if (!co_await WhenReady(unit) || !FindHunter(_pedestrians, unit))
        co_return;
    Npc& mind = *unit.brain();
    mind.SetLookAtTarget({});
    mind.ClearTarget();
    mind.SetWanderType(WanderType::Destination);
    mind.SetDestination(lastPosition);
}

template <class Role>
Routine WantedHandler::ShowOnMapDelayed(const std::vector<std::unique_ptr<Role>>& list, const IUnit& unit)
{
    // The list is held by reference and read only after the wait, so it has to be one that lasts,
    // such as a member of the handler, and not a local one.
    co_await NextFrame();
    if (Role* const role = FindHunter(list, unit))
        role->ShowOnMap();
}

void WantedHandler::SetChasingPedestrianSettings(PolicePedestrian& pedestrian)
{
    Npc& mind = *pedestrian.humanBotUnit().brain();
    const Handle<Object>& player = _services->playerHandler.GetAttacker();
    // An officer busy with somebody else keeps both his target and his mode.
    if (mind.target() && mind.target() != player)
        return;
    // Set before the return below, so that an officer who found the player by himself also gets
    // the checks for slowing down and for sight.
    pedestrian.SetTargetMode(PoliceTargetMode::Chasing);
    // Who has noticed him by himself is after him already.
    if (mind.target())
        return;
    mind.SetBehaviour(NpcBehaviour::Aggressive);
    mind.SetMovementState(MovementState::Run);
    mind.OverrideTarget(player);
}

void WantedHandler::TrySlowDownPedestrian(PolicePedestrian& pedestrian)
{
    if (pedestrian.targetMode() != PoliceTargetMode::Chasing || pedestrian.IsSlowDownSpeed())
        return;
    Random& random = _host.game().random();
    Npc& mind = *pedestrian.humanBotUnit().brain();
    // The limit is drawn anew on each check, so officers don't all slow down at the same distance.
    // With limits from 8 to 12, one at 13 runs on, one at 7 slows down and one at 10 may do
    // either.
    if (mind.DistanceToTarget() >
        random.Float(Config().minDecreasingRunSpeedDistance, Config().maxDecreasingRunSpeedDistance))
        return;
    pedestrian.SetSlowDownSpeedState(true);
    pedestrian.SetRunSpeed(random.Float(Config().minStandardRunSpeed, Config().maxStandardRunSpeed));
}

void WantedHandler::UpdateSight(PolicePedestrian& pedestrian)
{
    if (pedestrian.targetMode() != PoliceTargetMode::Chasing)
        return;
    Game& game = _host.game();
    const int walls = game.layers().Mask({"ImportantBuildings", "SecondaryBuildings"});
    const Vector3 eyes = pedestrian.GetPosition() + EyeHeight;
    const Vector3 player = _services->playerHandler.GetMovingTransform()->position();
    // The time is renewed on each check while a wall is in the way. If the view was last blocked
    // at 100, he searches until 105.
    if (View::IsViewBlocked(game.physics(), eyes, player, walls))
        pedestrian.SetLostSightAt(now());
    const bool searches = now() < pedestrian.lostSightAt() + SearchTime;
    // The share is taken from the speed kept in the role, not from the brain's, so it doesn't
    // build up: 6 m/s becomes 4.2 on each check and 6 again afterwards.
    pedestrian.humanBotUnit().brain()->SetRunSpeed(pedestrian.runSpeed() * (searches ? SearchShare : 1));
}

void WantedHandler::SetLastPositionPedestrianSettings(PolicePedestrian& pedestrian)
{
    Npc& mind = *pedestrian.humanBotUnit().brain();
    pedestrian.SetTargetMode(PoliceTargetMode::LastPlayerPosition);
    mind.SetMovementState(MovementState::Run);
    mind.ClearTarget();
    mind.SetWanderType(WanderType::Destination);
    mind.SetBehaviour(NpcBehaviour::Aggressive);
    // UpdatePedestriansBrains compares this destination with _lastPosition to tell whether he must
    // be sent again.
    mind.SetDestination(_lastPosition);
}

void WantedHandler::SetWanderPedestrianSettings(PolicePedestrian& pedestrian)
{
    Npc& mind = *pedestrian.humanBotUnit().brain();
    pedestrian.SetTargetMode(PoliceTargetMode::Wander);
    mind.SetMovementState(MovementState::Walk);
    mind.ClearTarget();
    mind.SetBehaviour(NpcBehaviour::Aggressive);
    mind.SetWanderCenter(_lastPosition);
}

void WantedHandler::SetNeutralPedestrianSettings(PolicePedestrian& pedestrian)
{
    HumanBotUnit& unit = pedestrian.humanBotUnit();
    Npc& mind = *unit.brain();
    pedestrian.SetTargetMode(PoliceTargetMode::Neutral);
    mind.ReturnToDefaultState();
    mind.SetBehaviour(NpcBehaviour::Passive);
    mind.SetRelationToPlayer(NpcRelation::Neutral);
    mind.SetWanderType(WanderType::Dynamic);
    // SetWanderPedestrianSettings may have left the centre at the player's last position, where he
    // has no more business.
    mind.RenewWanderCenter();
    unit.StopPlayerDetection();
    pedestrian.HideOnMap();
}

// ---- Cars

void WantedHandler::RidersLifecycle()
{
    const float deltaTime = _host.game().clock().frameTime();
    // Cars in the reserve still drive about, so their brains need updating too; the chasing paths
    // below go to the active ones alone.
    for (const Riders* const list : {&_riders, &_ridersReserve})
    {
        for (const std::unique_ptr<PoliceRider>& rider : *list)
        {
            if (!rider->IsDead())
                rider->brain().Update(deltaTime);
        }
    }
    UpdateRidersChasingPaths(deltaTime);
}

void WantedHandler::UpdateRidersChasingPaths(float deltaTime)
{
    if (!IsDue(_vehicleRepathTimer, _settings.vehicleRepathRate, deltaTime))
        return;
    Random& random = _host.game().random();
    const Vector3 player = _services->playerHandler.GetMovingTransform()->position();
    const float walked = _services->playerHandler.GetWalkingDuration();
    const float ahead = random.Float(_settings.vehicleMinPredictionTime, _settings.vehicleMaxPredictionTime);
    const float passed = now() - _lastRepathTime;
    // From x = 0 to x = 30 in 2 s is 15 m/s, so a prediction of 2 s lies 30 m further on. If no
    // time has passed the velocity is zero rather than a division by zero. CalculateVehiclePath
    // uses it as well.
    _playerVelocity = passed > 0 ? (player - _lastPlayerPositionVehicles) / passed : Vector3();
    const Vector3 predicted = player + _playerVelocity * ahead;
    // Stored only now, since the velocity above needs the values of the run before.
    _lastPlayerPositionVehicles = player;
    _lastRepathTime = now();

    for (const std::unique_ptr<PoliceRider>& rider : _riders)
    {
        if (rider->IsDead())
            continue;
        const CarUnit& car = rider->carUnit();
        CarDriverBrain& brain = rider->brain();
        const float distance = Distance(car.position(), predicted);
        // A newcomer keeps his first path until he is old enough, stops or comes near. With limits
        // of 10 s and 40 m, a moving car 4 s old is left alone at 60 m and redirected at 30 m.
        if (rider->targetMode() == PoliceTargetMode::Starting &&
            car.lifetime() < _settings.vehicleLifeTimeBeforeChasing && brain.IsMoving() &&
            distance > _settings.vehicleMinDistanceBeforeChasing)
            continue;
        if (rider->targetMode() == PoliceTargetMode::Wander && !_isPlayerInSearchRadius)
            return;
        // The chance is drawn last, and again on each repath while the other conditions hold, so a
        // low value delays getting out rather than ruling it out.
        if (rider->CanLeft() && car.lifetime() > _settings.vehicleLeftLifeTime &&
            walked > _settings.vehicleLeftPlayerWalkDuration && distance <= _settings.vehicleLeftMaxPlayerDistance &&
            random.Float(0, 1) < _settings.vehicleLeftChance)
        {
            brain.ExitVehicle();
            continue;
        }
        Vector3 target = _isPlayerInSearchRadius ? predicted : _lastPosition;
        rider->SetTargetMode(_isPlayerInSearchRadius ? PoliceTargetMode::Chasing
                                                     : PoliceTargetMode::LastPlayerPosition);
        // Keeps the cars from all heading for one point. A draw of (0.5, -0.5) with a deviation of
        // 6 moves the target by 3 along x and by -3 along z and leaves its height alone.
        if (random.Float(0, 1) <= _settings.vehicleTargetPositionDeviationChance)
        {
            const Vector2 aside = random.InDisc() * _settings.vehicleTargetPositionDeviation;
            target = target + Vector3{aside.x, 0, aside.y};
        }
        // Where he would be soon there may be no road.
        if (CreateVehiclePath(car.position(), target) ||
            (_isPlayerInSearchRadius && CreateVehiclePath(car.position(), player)))
            brain.SetWaypoints(_vehicleBufferPath, false, false);
    }
}

bool WantedHandler::CreateVehiclePath(Vector3 position, Vector3 target)
{
    const PathHandler& paths = _services->pathHandler;
    // The buffer is shared and overwritten on each call, even a failing one, so a caller has to
    // use it right after a true answer and before the next call.
    _vehicleBufferPath = paths.CreateNavMeshVehiclePath(position, target);
    if (_vehicleBufferPath.empty() &&
        !paths.IsReachableByVehicle(position, target, _vehicleBufferPath, _settings.vehicleMaxSamplePathError))
        return false;
    // Being reachable is not enough: without points there is nothing to drive along.
    return !_vehicleBufferPath.empty();
}

void WantedHandler::SetStartingRiderSettings(PoliceRider& rider)
{
    if (!_isWanted)
        return SetNeutralRiderSettings(rider);
    rider.brain().ChangeDriverSettings(*_settings.driverSettings);
    rider.brain().ActivateSiren();
    rider.SetTargetMode(PoliceTargetMode::Starting);
    _host.StartRoutine(ShowOnMapDelayed(_riders, rider.carUnit()));
}

void WantedHandler::SetNeutralRiderSettings(PoliceRider& rider)
{
    rider.brain().ChangeDriverSettings(*_settings.wanderDriverSettings);
    rider.brain().DeactivateSiren();
    rider.SetTargetMode(PoliceTargetMode::Neutral);
    rider.HideOnMap();
    // During an arrest this gives no path; OnArrestOver asks again for the cars that can move.
    AssignNewWanderPath(rider);
}

void WantedHandler::AssignNewWanderPath(PoliceRider& rider)
{
    PathHandler& paths = _services->pathHandler;
    const Object& car = *rider.carUnit().transform();
    const Vector3 position = car.position();
    const std::optional<Vector3> road = paths.GetNearestRoadNode(position);
    if (!road || _isArresting)
        return;
    // Away from the road he first drives to the nearest node. When a neutral or wandering car gets
    // there, RiderOnReachedDestination calls this again and the search below has its turn.
    if (Distance(*road, position) > _settings.vehicleWanderRoadDistance)
    {
        if (CreateVehiclePath(position, *road))
            rider.brain().SetWaypoints(_vehicleBufferPath, false, false);
        return;
    }
    const Vector3 forward = car.forward();
    const Vector3 right = car.right();
    // Directions are tried from straight ahead round to straight back, and the first usable node
    // wins, so a car turns round only when nothing else is left.
    for (const Vector3 direction :
         {forward, forward + right, forward - right, right, -right, right - forward, -forward - right, -forward})
    {
        const float distance =
            _host.game().random().Float(_settings.vehicleMinWanderDistance, _settings.vehicleMaxWanderDistance);
        // A sum such as forward + right is about 1.41 long and would stretch the distance if it
        // weren't normalized.
        const std::optional<Vector3> node = paths.GetNearestRoadNode(position + Normalized(direction) * distance);
        // The nearest node may lie right beside the car. With a least distance of 50 and a share
        // of 0.5, nodes nearer than 25 are refused and the next direction is tried.
        if (!node ||
            Distance(*node, position) < _settings.vehicleMinWanderDistance * _settings.vehicleMinWanderErrorPercent)
            continue;
        paths.CreateRoadPath(
            position, *node,
            [this, life = Life(_life),
             brain = Handle<CarDriverBrain>(&rider.brain(), rider.brain().life())](const std::vector<Vector3>& path) {
                // By the time the path arrives the handler or the brain may be gone, or an arrest
                // may have begun, so the checks made when it was asked for don't suffice.
                if (life.alive() && brain && !_isArresting)
                    brain->SetWaypoints(_services->pathHandler.ProcessRoadPath(path, _waypointSettings), false, false);
            });
        return;
    }
}

void WantedHandler::RiderOnReachedDestination(PoliceRider& rider)
{
    switch (rider.targetMode())
    {
    // These get their paths from UpdateRidersChasingPaths, so arriving changes nothing.
    case PoliceTargetMode::Starting:
    case PoliceTargetMode::Chasing: return;
    // He has found nobody there, so from now on he drives about like the others below.
    case PoliceTargetMode::LastPlayerPosition: rider.SetTargetMode(PoliceTargetMode::Wander); break;
    case PoliceTargetMode::Wander:
    case PoliceTargetMode::Neutral: break;
    }
    AssignNewWanderPath(rider);
}

void WantedHandler::RiderOnLeftCar(PoliceRider& rider)
{
    rider.HideOnMap();
    ReleaseDriver(_services->pools, rider.rider());
    const CarUnit& car = rider.carUnit();
    // He goes on as an officer on foot, made from the Npc kind kept when the car was spawned, at
    // the car's exit and facing the way it does.
    HumanBotUnit& unit = _services->pools.Npc.Pool(rider.driverNpc(), car.enterableVehicle()->GetExitPosition(),
                                                   LookRotation(Flat(car.transform()->forward())));
    Pedestrians& list = _isWanted ? _pedestrians : _pedestriansReserve;
    SetStartingPedestrianSettings(*list.emplace_back(std::make_unique<PolicePedestrian>(unit)));
    // Who throws police out of their car or wrecks it is wanted for it; not for what the traffic does to them.
    const IDamage& damage = *car.damage();
    // With a leaveCarHealthPercent of 20, a driver who gets out at 60 percent starts a hunt
    // whoever hit the car last. At 10 percent it starts only if the last attacker relates to the
    // player.
    const bool isWrecked = damage.GetHealthPercent() <= rider.brain().driverSettings().leaveCarHealthPercent;
    if (!_isWanted && (!isWrecked || _services->playerHandler.IsRelatesToPlayer(damage.GetLastAttacker())))
        _services->gameMachine.Wanted();
}

} // namespace game
