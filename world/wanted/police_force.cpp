#include "flow/player_handler.h"
#include "world/paths/path_handler.h"
#include "world/units/spawn_utils.h"
#include "world/wanted/wanted_handler.h"

#include <algorithm>
#include <ranges>

namespace game
{
namespace
{

/// Police begin behind the player's view: within this angle of the opposite direction.
constexpr float BackAngle = 72;
/// Above the ground, in metres.
constexpr float SpawnHeight = 0.05f;

/// Takes the roles out of the list that the test names.
template <class Role, class Test>
std::vector<std::unique_ptr<Role>> Take(std::vector<std::unique_ptr<Role>>& list, Test test)
{
    std::vector<std::unique_ptr<Role>> taken;
    for (std::unique_ptr<Role>& role : list)
    {
        if (test(*role))
            taken.push_back(std::move(role));
    }
    std::erase(list, nullptr);
    return taken;
}

} // namespace

void WantedHandler::DoBackgroundProcess()
{
    ProcessDeadUnits(_pedestrians);
    ProcessDeadUnits(_pedestriansReserve);
    RestorePedestrians();
    ProcessFarAwayUnits(_pedestriansReserve);
}

// ---- Coming

void WantedHandler::UpdateResources(float deltaTime)
{
    if (!IsDue(_resourcesTimer, _settings.resourcesUpdateRate, deltaTime))
        return;
    for (const WantedResource& resource : _currentRule.npcList)
    {
        int missing = resource.count;
        for (const UnitSettings* const unit : resource.units)
            missing -= int(std::ranges::count_if(
                _pedestrians, [&](const auto& role) { return !role->IsDead() && role->GetTemplate() == unit; }));
        for (int i = 0; i < missing; ++i)
            SpawnPedestrian(resource);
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
    for (int i = 0; i < _settings.maxSpawnRetries && path.empty(); ++i)
    {
        const float distance = random.Float(_settings.minSpawnDistance, _settings.maxSpawnDistance);
        const SpawnPoint point = SpawnUtils::GetSpawnPosition(*camera, BackAngle, fov, distance,
                                                              distance + _settings.frontSpawnOffset, true);
        if (!_services->pathHandler.IsReachableByPedestrian(point.Position, _lastPosition, path,
                                                            _settings.maxHumanSpawnDistanceError))
            path.clear();
    }
    UnitSettings* const unitTemplate = path.empty() ? nullptr : resource.GetUnit(random);
    if (!unitTemplate)
        return;
    const Vector3 ahead = _lastPosition - path.front();
    HumanBotUnit& unit = _services->npcManager.Pool(*unitTemplate, path.front() + Vector3::Up * SpawnHeight,
                                                    LookRotation({ahead.x, 0, ahead.z}));
    Pedestrians& list = _isWanted ? _pedestrians : _pedestriansReserve;
    SetStartingPedestrianSettings(*list.emplace_back(std::make_unique<PolicePedestrian>(unit)));
}

// ---- Leaving

void WantedHandler::Release(std::unique_ptr<PolicePedestrian> pedestrian)
{
    pedestrian->HideOnMap();
    _services->npcManager.Release(pedestrian->humanBotUnit());
}

template <class Role>
void WantedHandler::ProcessDeadUnits(std::vector<std::unique_ptr<Role>>& list)
{
    const Handle<Object> camera = _services->playerHandler.GetCameraTransform();
    if (!camera)
        return;
    const auto isGone = [&](Role& role) {
        if (!role.IsDead())
            return false;
        ITimeMark& mark = role.GetDeadMark();
        if (!mark.IsActive())
        {
            mark.Activate(now());
            role.HideOnMap();
        }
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
        if (role.IsDead())
            return false;
        ITimeMark& mark = role.GetDirtyMark();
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

void WantedHandler::UpdateDynamicRespawn(float time)
{
    if (time > _lastLevelUpTime + _currentRule.dynamicRespawnTime)
        return;
    const Vector3 player = _services->playerHandler.GetMovingTransform()->position();
    const auto isFar = [&](const PoliceRole& role) {
        return Distance(role.GetPosition(), player) >= _settings.minDynamicRespawnDistance;
    };
    for (auto& role : Take(_pedestrians, [&](const auto& role) { return !role.IsDead() && isFar(role); }))
        Release(std::move(role));
}

// ---- To the reserve and back

void WantedHandler::ReservePedestrians()
{
    for (std::unique_ptr<PolicePedestrian>& pedestrian : std::exchange(_pedestrians, {}))
    {
        PolicePedestrian& role = *_pedestriansReserve.emplace_back(std::move(pedestrian));
        if (role.CanMove())
            SetNeutralPedestrianSettings(role);
    }
}

void WantedHandler::RestorePedestrians()
{
    const Handle<Object> camera = _services->playerHandler.GetCameraTransform();
    if (!_isWanted || !camera)
        return;
    const auto isNear = [&](const PoliceRole& role) {
        return role.CanMove() && Distance(role.GetPosition(), camera->position()) <= _settings.reserveRestoreDistance;
    };
    for (std::unique_ptr<PolicePedestrian>& pedestrian : Take(_pedestriansReserve, isNear))
        SetStartingPedestrianSettings(*_pedestrians.emplace_back(std::move(pedestrian)));
}

} // namespace game
