/*
 * Brings police into the hunt and takes them out again. UpdateResources compares the current rule
 * with the living units and makes up what is missing: officers at once, cars by way of a road path
 * whose callback spawns them. Units move between the active lists and the reserve as the hunt ends
 * and resumes, and are given new orders on the way. DoBackgroundProcess and UpdateDynamicRespawn
 * hand units back to the pools once they are dead, far away or left behind.
 */
#include "flow/player_handler.h"
#include "world/paths/path_handler.h"
#include "world/units/characters_catalog.h"
#include "world/units/spawn_utils.h"
#include "world/wanted/wanted_handler.h"

#include <algorithm>

namespace game
{
namespace
{

/// Police begin behind the player's view: within this angle of the opposite direction.
constexpr float BackAngle = 72;
// So many of the last tries look in all directions. With maxSpawnRetries at 10, tries 0 to 7 look
// behind the player and 8 and 9 look all round.
constexpr int TriesAllAround = 2;
/// Above the ground, in metres.
constexpr float SpawnHeight = 0.05f;
/// Police cars are under way when they come (m/s).
constexpr float CarSpawnSpeed = 12;
/// Who drives faster (m/s) meets new ones within this angle ahead, since none from behind would reach him.
constexpr float FastPlayer = 14;
constexpr float AheadAngle = 25;
/// Nearer officers stay with whom they have arrested (m), and look at him for so long at most (s).
constexpr float GuardDistance = 15;
constexpr float GuardTime = 20;

/// Takes the roles out of the list that the test names.
template <class Role, class Test>
std::vector<std::unique_ptr<Role>> Take(std::vector<std::unique_ptr<Role>>& list, Test test)
{
    std::vector<std::unique_ptr<Role>> taken;
    // Each entry is dereferenced, so the list must hold no nulls on entry. The test runs once for
    // each role and may change it, as those do that start a time mark.
    for (std::unique_ptr<Role>& role : list)
    {
        if (test(*role))
            taken.push_back(std::move(role));
    }
    // A role that was moved out leaves a null behind. Erasing the nulls after the loop keeps the
    // iteration valid and the others in their order.
    std::erase(list, nullptr);
    return taken;
}

} // namespace

void WantedHandler::DoBackgroundProcess()
{
    ProcessDeadUnits(_pedestrians);
    ProcessDeadUnits(_pedestriansReserve);
    ProcessDeadUnits(_riders);
    ProcessDeadUnits(_ridersReserve);
    // Comes before the checks for distance, so that whoever rejoins the hunt here is no longer in
    // the lists they go through.
    RestoreAll();
    // Who lay on the ground when the hunt ended hears of it when he is up again.
    for (const std::unique_ptr<PolicePedestrian>& pedestrian : _pedestriansReserve)
    {
        // ReserveUnits passes over whoever can't move, so his mode is still one of the hunt. The
        // neutral orders change it, which keeps them from being given again on the next pass.
        if (pedestrian->CanMove() && pedestrian->targetMode() != PoliceTargetMode::Neutral)
            SetNeutralPedestrianSettings(*pedestrian);
    }
    ProcessFarAwayUnits(_pedestriansReserve);
    ProcessFarAwayUnits(_ridersReserve);
}

// ---- Coming

template <class Role>
int WantedHandler::CountMissing(const WantedResource& resource, std::span<const std::unique_ptr<Role>> known)
{
    // Four wanted of two kinds, with one living officer of the first and two of the second, gives
    // 4 - 1 - 2 = 1. With more than enough the result is negative, which the callers' loops treat
    // as nothing to do.
    int missing = resource.count;
    for (const UnitSettings* const unit : resource.units)
        missing -= int(std::ranges::count_if(
            known, [&](const auto& role) { return !role->IsDead() && role->GetTemplate() == unit; }));
    return missing;
}

void WantedHandler::UpdateResources(float deltaTime)
{
    if (!IsDue(_resourcesTimer, _settings.resourcesUpdateRate, deltaTime))
        return;
    // Who comes for one resource doesn't count for the next one of the same kind. Cars come on later frames.
    const std::size_t known = _pedestrians.size();
    for (const WantedResource& resource : _currentRule.npcList)
    {
        // The span is made anew for each resource, because spawning for the one before may have
        // moved the vector's storage.
        for (int missing = CountMissing(resource, std::span(std::as_const(_pedestrians)).first(known)); missing > 0;
             --missing)
            SpawnPedestrian(resource);
    }
    for (const WantedResource& resource : _currentRule.vehiclesList)
    {
        for (int missing = CountMissing(resource, std::span(std::as_const(_riders))); missing > 0; --missing)
            CalculateVehiclePath(resource);
    }
}

void WantedHandler::SpawnPedestrian(const WantedResource& resource)
{
    Random& random = _host.game().random();
    const PlayerHandler& player = _services->playerHandler;
    const Handle<Object> camera = player.GetCameraTransform();
    if (!camera)
        return;
    const float fov = player.IsWalker() ? _settings.defaultFov : _settings.driverFov;
    std::vector<Vector3> path;
    // The path doubles as the sign of success: the first point from which _lastPosition can be
    // reached fills it and ends the loop.
    for (int i = 0; i < _settings.maxSpawnRetries && path.empty(); ++i)
    {
        const float distance = random.Float(_settings.minSpawnDistance, _settings.maxSpawnDistance);
        // Who looks ashore from the sea has only water behind him.
        const bool isBehind = i < _settings.maxSpawnRetries - TriesAllAround;
        const SpawnPoint point = SpawnUtils::GetSpawnPosition(*camera, isBehind ? BackAngle : 180, fov, distance,
                                                              distance + _settings.frontSpawnOffset, isBehind);
        if (!_services->pathHandler.IsReachableByPedestrian(point.Position, _lastPosition, path,
                                                            _settings.maxHumanSpawnDistanceError))
            path.clear();
    }
    // When all tries have failed nobody comes now. He still counts as missing, so a later due
    // update tries again.
    UnitSettings* const unitTemplate = path.empty() ? nullptr : resource.GetUnit(random);
    if (!unitTemplate)
        return;
    // He starts on the first point of the path found, not on the point that was drawn, and faces
    // the last known position.
    const Vector3 ahead = _lastPosition - path.front();
    HumanBotUnit& unit =
        _services->pools.Npc.Pool(*unitTemplate, path.front() + Vector3::Up * SpawnHeight, LookRotation(Flat(ahead)));
    // Without a hunt the newcomer goes straight to the reserve, and SetStartingPedestrianSettings
    // gives him neutral orders instead.
    Pedestrians& list = _isWanted ? _pedestrians : _pedestriansReserve;
    SetStartingPedestrianSettings(*list.emplace_back(std::make_unique<PolicePedestrian>(unit)));
}

void WantedHandler::CalculateVehiclePath(const WantedResource& resource)
{
    const PlayerHandler& player = _services->playerHandler;
    PathHandler& paths = _services->pathHandler;
    const Handle<Object> camera = player.GetCameraTransform();
    if (!camera)
        return;
    const float fov = player.IsWalker() ? _settings.defaultFov : _settings.driverFov;
    const float distance =
        _host.game().random().Float(_settings.minVehicleSpawnDistance, _settings.maxVehicleSpawnDistance);
    // Squares are compared to spare a root: the limit of 14 m/s becomes 196.
    const bool isAhead = LengthSquared(_playerVelocity) > FastPlayer * FastPlayer;
    // At 20 m/s and a prediction time of 2 s this lies 40 m beyond the camera. The velocity is the
    // one UpdateRidersChasingPaths worked out last, so it is as old as that run.
    const Vector3 soon = camera->position() + _playerVelocity * _settings.vehicleMinPredictionTime;
    for (int i = 0; i < _settings.maxSpawnRetries; ++i)
    {
        const Vector3 point = SpawnUtils::GetSpawnPosition(*camera, isAhead ? AheadAngle : 180, fov, distance,
                                                           distance + _settings.frontVehicleSpawnOffset, false)
                                  .Position;
        const std::optional<Vector3> node = paths.GetNearestRoadNode(point);
        // The nearest node can be far from the point drawn, and so at quite another distance from
        // the player. Then another point is drawn.
        if (!node || Distance(*node, point) > _settings.maxVehicleSpawnDistanceError)
            continue;
        if (const std::optional<Vector3> target = paths.GetNearestRoadNode(soon))
            paths.CreateRoadPath(*node, *target,
                                 [this, life = Life(_life), resource](const std::vector<Vector3>& path) {
                                     // The path may arrive after the handler has gone, so its life
                                     // is asked before anything of it is touched. The resource is
                                     // captured by copy, since the reference passed in needn't
                                     // last that long.
                                     if (life.alive())
                                         OnVehiclePathComplete(resource, path);
                                 });
        return;
    }
}

void WantedHandler::OnVehiclePathComplete(const WantedResource& resource, const std::vector<Vector3>& path)
{
    Random& random = _host.game().random();
    UnitSettings* const carTemplate = resource.GetUnit(random);
    UnitSettings* const driverNpc = resource.GetSecondaryUnit(random);
    // The driver is chosen as an Npc kind, but the catalogue's actor for it sits in the car. The
    // rider keeps the Npc kind, from which RiderOnLeftCar makes the officer on foot.
    UnitSettings* const driverActor = driverNpc ? _settings.characters->GetActorByNpc(*driverNpc) : nullptr;
    const std::vector<Vector3> waypoints = _services->pathHandler.ProcessRoadPath(path, _waypointSettings);
    // The starting speed below needs two points for its direction. The first one is checked for
    // room only now, as something may have moved there while the path was being made.
    if (!carTemplate || !driverActor || waypoints.size() < 2 || !SpawnUtils::IsEmpty(_host.game(), waypoints.front()))
        return;
    const bool canLeft = random.Float(0, 1) < _settings.vehicleLeftFeatureChance;
    Riders& list = _isWanted ? _riders : _ridersReserve;
    PoliceRider& rider = *list.emplace_back(std::make_unique<PoliceRider>(
        SpawnRider(_services->pools, *carTemplate, *driverActor, *_settings.driverSettings, waypoints), *driverNpc,
        canLeft));
    // The direction is brought to length 1, so the spacing of the waypoints doesn't matter: from
    // (0, 0, 0) to (0, 0, 8) gives 12 m/s along z.
    rider.carUnit().transform()->Find<Body>()->SetVelocity(Normalized(Flat(waypoints[1] - waypoints[0])) *
                                                           CarSpawnSpeed);
    SetStartingRiderSettings(rider);
    // The role stays at its place on the heap while its pointer moves between the lists, so the
    // handlers can hold a reference to it.
    rider.rider().OnLeftCar.AddFor(_life, [this, &rider](StreetRider&) { RiderOnLeftCar(rider); });
    rider.rider().OnReachedDestination.AddFor(_life,
                                              [this, &rider](StreetRider&) { RiderOnReachedDestination(rider); });
}

// ---- Leaving

void WantedHandler::Release(std::unique_ptr<PolicePedestrian> pedestrian)
{
    // The argument owns the role, which ends with this call; the unit itself goes back to its pool
    // for another use.
    pedestrian->HideOnMap();
    _services->pools.Npc.Release(pedestrian->humanBotUnit());
}

void WantedHandler::Release(std::unique_ptr<PoliceRider> rider)
{
    rider->HideOnMap();
    ReleaseRider(_services->pools, rider->rider());
}

template <class Role>
void WantedHandler::ProcessDeadUnits(std::vector<std::unique_ptr<Role>>& list)
{
    // Without a camera nobody can tell whether a body is in sight, so all of them stay.
    const Handle<Object> camera = _services->playerHandler.GetCameraTransform();
    if (!camera)
        return;
    const auto isGone = [&](Role& role) {
        if (!role.IsDead())
            return false;
        ITimeMark& mark = role.GetDeadMark();
        // The clock starts when this check first finds him dead, and that is also when he leaves
        // the map.
        if (!mark.IsActive())
        {
            mark.Activate(now());
            role.HideOnMap();
        }
        // With a minDeadDuration of 10 and a mark set at 50, the body may go after 60, but not
        // while it is nearer to the camera than the distance for its side, ahead or behind.
        return mark.Duration(now()) > _settings.minDeadDuration &&
               !View::IsTargetInView(camera->position(), camera->forward(), role.GetPosition(),
                                     _settings.frontDeadDistanceClear, _settings.backDeadDistanceClear);
    };
    for (std::unique_ptr<Role>& role : Take(list, isGone))
        Release(std::move(role));
}

template <class Role>
void WantedHandler::ProcessFarAwayUnits(std::vector<std::unique_ptr<Role>>& list)
{
    const Handle<Object> camera = _services->playerHandler.GetCameraTransform();
    if (!camera)
        return;
    const auto isGone = [&](Role& role) {
        // The dead have their own clock and distances in ProcessDeadUnits.
        if (role.IsDead())
            return false;
        ITimeMark& mark = role.GetDirtyMark();
        // Coming back within range stops the mark, so earlier time away doesn't count towards
        // minDirtyDuration.
        if (View::IsTargetInView(camera->position(), camera->forward(), role.GetPosition(),
                                 _settings.frontDirtyDistance, _settings.backDirtyDistance))
            mark.Deactivate();
        else
            mark.Activate(now());
        return mark.Duration(now()) > _settings.minDirtyDuration;
    };
    for (std::unique_ptr<Role>& role : Take(list, isGone))
        Release(std::move(role));
}

// Works for a limited time after the level last rose: with a rise at 100 and a dynamicRespawnTime
// of 30, nothing is released after 130.
void WantedHandler::UpdateDynamicRespawn(float time)
{
    // Others come for those left behind. Whoever outruns them later than that may escape.
    if (time > _lastLevelUpTime + _currentRule.dynamicRespawnTime)
        return;
    const PlayerHandler& player = _services->playerHandler;
    const Vector3 position = player.GetMovingTransform()->position();
    const Handle<Object> camera = player.GetCameraTransform();
    const float fov = player.IsWalker() ? _settings.defaultFov : _settings.driverFov;
    // Without a camera nobody counts as seen, and the distance alone decides.
    const auto isFar = [&](const PoliceRole& role) {
        return !role.IsDead() && Distance(role.GetPosition(), position) >= _settings.minDynamicRespawnDistance &&
               !(camera && SpawnUtils::IsInSight(*camera, role.GetPosition(), fov, role.GetTemplate()->unitCategory));
    };
    // Once released they count as missing, so UpdateResources sends others in their place.
    for (auto& role : Take(_pedestrians, isFar))
        Release(std::move(role));
    for (auto& role : Take(_riders, isFar))
        Release(std::move(role));
}

// ---- To the reserve and back

template <class Role>
void WantedHandler::ReserveUnits(std::vector<std::unique_ptr<Role>>& activeList,
                                 std::vector<std::unique_ptr<Role>>& reserveList,
                                 void (WantedHandler::*onReserved)(Role&))
{
    // The active list is emptied before anybody is told, so no unit is in both lists meanwhile.
    // Routines that look for a unit there, such as PedestrianPostSpawn, then find nothing and
    // leave it alone.
    for (std::unique_ptr<Role>& unit : std::exchange(activeList, {}))
    {
        Role& role = *reserveList.emplace_back(std::move(unit));
        if (role.CanMove())
            (this->*onReserved)(role);
    }
}

void WantedHandler::ReserveAll()
{
    ReserveUnits(_pedestrians, _pedestriansReserve, &WantedHandler::SetNeutralPedestrianSettings);
    ReserveUnits(_riders, _ridersReserve, &WantedHandler::SetNeutralRiderSettings);
}

void WantedHandler::OnArrest()
{
    // Set before the cars are stopped: while it holds, AssignNewWanderPath gives no new paths and
    // those still being made are dropped on arrival. The loops below go through the reserve only,
    // so units in the active lists are not held back here.
    _isArresting = true;
    const Handle<Object>& player = _services->playerHandler.GetAttacker();
    // Nobody beats who is being arrested.
    People::Of(_host.game()).Ignore(player);
    for (const std::unique_ptr<PolicePedestrian>& pedestrian : _pedestriansReserve)
    {
        if (!pedestrian->CanMove() || Distance(pedestrian->GetPosition(), player->position()) > GuardDistance)
            continue;
        Npc& mind = *pedestrian->humanBotUnit().brain();
        mind.StopMovement();
        mind.RotateTowards(player, GuardTime);
    }
    for (const std::unique_ptr<PoliceRider>& rider : _ridersReserve)
        rider->brain().SetWaypoints({}, false, false);
}

void WantedHandler::OnArrestOver()
{
    // Must be cleared before the loop over the cars, since AssignNewWanderPath returns at once
    // while it is set.
    _isArresting = false;
    People::Of(_host.game()).ClearIgnoredTargets();
    for (const std::unique_ptr<PolicePedestrian>& pedestrian : _pedestriansReserve)
    {
        if (pedestrian->CanMove())
            pedestrian->humanBotUnit().brain()->ResumeMovement();
    }
    for (const std::unique_ptr<PoliceRider>& rider : _ridersReserve)
    {
        if (rider->CanMove())
            AssignNewWanderPath(*rider);
    }
}

template <class Role>
void WantedHandler::RestoreReservedUnits(std::vector<std::unique_ptr<Role>>& reserveList,
                                         std::vector<std::unique_ptr<Role>>& activeList,
                                         void (WantedHandler::*onRestored)(Role&))
{
    const Handle<Object> camera = _services->playerHandler.GetCameraTransform();
    if (!_isWanted || !camera)
        return;
    const auto isNear = [&](const Role& role) {
        return role.CanMove() && Distance(role.GetPosition(), camera->position()) <= _settings.reserveRestoreDistance;
    };
    // The unit is in the active list before onRestored runs. The routines started there look it up
    // in that list and would give up if it were still in the reserve.
    for (std::unique_ptr<Role>& unit : Take(reserveList, isNear))
        (this->*onRestored)(*activeList.emplace_back(std::move(unit)));
}

void WantedHandler::RestoreAll()
{
    RestoreReservedUnits(_pedestriansReserve, _pedestrians, &WantedHandler::SetStartingPedestrianSettings);
    RestoreReservedUnits(_ridersReserve, _riders, &WantedHandler::SetStartingRiderSettings);
}

} // namespace game
