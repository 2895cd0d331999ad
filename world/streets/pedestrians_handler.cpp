#include "world/streets/pedestrians_handler.h"

#include "core/configuration/config.h"
#include "core/configuration/config_provider.h"
#include "flow/player_handler.h"
#include "world/atmosphere/day_night_cycle_handler.h"
#include "world/paths/path_handler.h"
#include "world/units/when_ready.h"

#include <algorithm>

namespace game
{

namespace
{

constexpr std::size_t HistoryCount = 5;
constexpr int MaxDeviationTryings = 5;
constexpr int MaxSearchTryings = 10;
/// New streets fill within so many frames, by so many people in each at most.
constexpr int ArrivalFrames = 30;
constexpr int ArrivalsInFrame = 4;
/// In the first of them they come to where he looks.
constexpr int ViewFrames = 5;
/// People ahead of the player aim at where he is soon, the others at where he is later.
constexpr float InterestDirectionFrontMultiplier = 0.2f;
constexpr float DriverFOVMultiplier = 0.8f;
/// How far beside the walkable ground a scattered waypoint may lie, and how high a new one stands above it (metres).
constexpr float WaypointError = 2;
constexpr float SpawnHeight = 0.05f;
/// From the middle of a zebra to the kerbs on both sides (m), and by how much less than elsewhere people scatter there.
constexpr float ZebraReach = 9.5f;
constexpr float ZebraScatter = 0.4f;

} // namespace

PedestriansHandler::PedestriansHandler(Component& host, const PedestriansManagerData& data)
    : _host(host), _charactersCatalog(*data.charactersCatalog), _settings(*data.settings),
      _spawnWorker(host, *_settings.spawnWorker), _releaser(*_settings.releaseSettings)
{
}

void PedestriansHandler::Init(PlayerHandler& playerHandler, PathHandler& pathHandler,
                              UnitManager<HumanBotUnit>& npcManager, const DayNightCycleHandler& dayNightCycleHandler)
{
    _dayNightCycleHandler = &dayNightCycleHandler;
    _playerHandler = &playerHandler;
    _pathHandler = &pathHandler;
    _manager = &npcManager;
    _externalReleaseObserver.emplace(npcManager, _pedestrians);
    _spawnWorker.SetProcessCallback([this] { return Spawner(); });
    _playerHandler->OnPlayerTeleportedEvent.AddFor(_life, [this](Vector3 place) { _host.StartRoutine(Arrive(place)); });
}

void PedestriansHandler::Starting()
{
    _spawnWorker.Start();
    _host.StartRoutine(Arrive(_playerHandler->GetPosition()));
}

const SpawnSettings& PedestriansHandler::spawnSettings() const
{
    return ConfigProvider::config()->SpawnConfig->pedestrians;
}

int PedestriansHandler::GetLimit() const
{
    float limit = float(spawnSettings().totalSpawnLimit);
    if (_dayNightCycleHandler->GetCurrentDayPeriod() == DayPeriod::Night)
        limit *= _settings.nightShare;
    if (Distance(_playerHandler->GetPosition(), _settings.centre) > _settings.centreRadius)
        limit *= _settings.suburbShare;
    return RoundToInt(limit);
}

bool PedestriansHandler::IsInSight(Vector3 place) const
{
    const Handle<Object> camera = _playerHandler->GetCameraTransform();
    return camera && SpawnUtils::IsInSight(*camera, place, _settings.spawnAngle, UnitCategory::Human);
}

Routine PedestriansHandler::Arrive(Vector3 place)
{
    std::vector<HumanBotUnit*> left;
    for (const std::unique_ptr<Pedestrian>& pedestrian : _pedestrians)
    {
        if (Distance(pedestrian->GetPosition(), place) > _settings.maxSpawnDistance)
            left.push_back(&pedestrian->humanBotUnit());
    }
    for (HumanBotUnit* const unit : left)
        _manager->Release(*unit);
    // By then the camera is there too.
    co_await EndOfFrame();
    for (int frame = 0; frame < ArrivalFrames; ++frame)
    {
        const int missing = GetLimit() - int(_pedestrians.size());
        for (int i = 0; i < std::min(missing, ArrivalsInFrame); ++i)
            Spawn(Vector3::Zero, 0, frame < ViewFrames ? Coming::WithTheView : Coming::WithTheStreet);
        co_await NextFrame();
    }
}

Routine PedestriansHandler::Spawner()
{
    const Clock& clock = _host.game().clock();
    Random& random = _host.game().random();
    if (const Handle<Object> camera = _playerHandler->GetCameraTransform())
        _releaser.TryRelease(_pedestrians, *camera, [this](std::unique_ptr<Pedestrian> pedestrian) {
            _manager->Release(pedestrian->humanBotUnit());
        });
    co_await Seconds(_settings.releaseDelay);

    const Handle<Object> camera = _playerHandler->GetCameraTransform();
    const float now = clock.time();
    if (!camera || now < _lastTime + _delay || int(_pedestrians.size()) >= GetLimit())
        co_return;
    const Vector3 position = camera->position();
    const bool stays = Distance(position, _lastPosition) < spawnSettings().playerDistanceDelta &&
                       now < _lastPositionTime + spawnSettings().playerMaxHoldingTime;
    if (!_pedestrians.empty() && stays)
        co_return;

    Vector3 direction = position - _lastPosition;
    const float length = Length(direction);
    float speed = _settings.defaultPlayerSpeed;
    if (length <= 0.001f)
        direction = camera->forward();
    else if (now > _lastPositionTime)
        speed = length / (now - _lastPositionTime);
    _lastPosition = position;
    _lastPositionTime = now;
    direction.y = 0;

    const int count = random.Int(spawnSettings().minSpawnCount, spawnSettings().maxSpawnCount);
    for (int i = 0; i < count; ++i)
    {
        co_await Seconds(random.Float(_settings.minEachNpcSpawnDelay, _settings.maxEachNpcSpanDelay));
        Spawn(Normalized(direction), speed, Coming::Unseen);
    }
}

void PedestriansHandler::Spawn(Vector3 direction, float speed, Coming coming)
{
    const Handle<Object> camera = _playerHandler->GetCameraTransform();
    const Handle<Object>& moving = _playerHandler->GetMovingTransform();
    if (!camera || !moving)
        return;
    Random& random = _host.game().random();
    const float travel = random.Float(_settings.minTravelDistance, _settings.maxTravelDistance);
    const bool inFront = random.Float(0, 1) < _settings.spawnInFrontChance;
    const float driverAngle = _settings.spawnAngle * DriverFOVMultiplier;
    const float angleRange = inFront || !_playerHandler->IsWalker() ? driverAngle : 180;
    const std::optional<SpawnPoint> found = FindSpawnPoint(*camera, angleRange, coming);
    if (!found)
        return;
    const SpawnPoint& point = *found;
    const float ahead = _settings.pathAheadTime * speed * (point.InFront ? InterestDirectionFrontMultiplier : 1);
    // Who was there before him has ways of his own.
    const Vector3 heading = coming == Coming::Unseen
                                ? Normalized(moving->position() + direction * ahead - point.Position)
                                : AngleAxis(random.Float(0, 360), Vector3::Up) * Vector3::Forward;
    const Vector3 start = point.Position;
    // Nobody wants to get to the middle of a road.
    const Vector3 end = start + heading * travel;
    _pathHandler->CreatePavementPath(start, _pathHandler->GetNearestPavementNode(end).value_or(end),
                                     [this, life = Life(_life), start, coming](const std::vector<Vector3>& waypoints) {
                                         if (life.alive())
                                             OnPathComplete(waypoints, start, coming);
                                     });
}

std::optional<SpawnPoint> PedestriansHandler::FindSpawnPoint(const Object& camera, float angleRange,
                                                             Coming coming) const
{
    for (int i = 0; i < MaxSearchTryings; ++i)
    {
        Random& random = _host.game().random();
        const float aside = random.Float(_settings.minSpawnDistance, _settings.maxSpawnDistance);
        const float farthest = coming == Coming::Unseen        ? _settings.maxSpawnDistance + _settings.frontSpawnOffset
                               : coming == Coming::WithTheView ? _settings.maxSpawnDistance / 2
                                                               : _settings.maxSpawnDistance;
        const float ahead = random.Float(_settings.minSpawnDistance, farthest);
        const SpawnPoint point =
            SpawnUtils::GetSpawnPosition(camera, angleRange, _settings.spawnAngle, aside, ahead, false);
        const std::optional<Vector3> pavement = _pathHandler->GetNearestPavementNode(point.Position);
        if (pavement && Distance(*pavement, point.Position) <= _settings.minDistanceFromStartPositionToPath &&
            Distance(*pavement, camera.position()) >= _settings.minSpawnDistance && !IsCrowded(*pavement) &&
            (coming == Coming::WithTheStreet || IsInSight(*pavement) == (coming == Coming::WithTheView)))
            return point;
    }
    return {};
}

float PedestriansHandler::DistanceToZebra(Vector3 place) const
{
    const std::optional<Vector3> zebra = _pathHandler->GetNearestZebraNode(place);
    return zebra ? Distance(*zebra, place) : INFINITY;
}

std::vector<Vector3> PedestriansHandler::Scatter(const std::vector<Vector3>& waypoints) const
{
    std::vector<Vector3> scattered;
    for (const Vector3 waypoint : waypoints)
    {
        const float toZebra = DistanceToZebra(waypoint);
        // People walk straight over it, and stop for nothing in its middle.
        if (toZebra < 1)
            continue;
        const float deviation = _settings.maxWaypointDeviation * (toZebra < ZebraReach ? ZebraScatter : 1);
        for (int i = 0; i < MaxDeviationTryings; ++i)
        {
            const Vector2 aside = _host.game().random().InDisc() * deviation;
            Vector3 nearest;
            if (!_pathHandler->GetNearestPedestrianPosition(waypoint + Vector3{aside.x, 0, aside.y}, nearest,
                                                            WaypointError))
                continue;
            scattered.push_back(nearest);
            break;
        }
    }
    return scattered;
}

bool PedestriansHandler::IsCrowded(Vector3 position) const
{
    const auto isClose = [&](Vector3 other) { return Distance(other, position) <= _settings.minDistanceBetweenSpawns; };
    return std::ranges::any_of(_lastSpawnPositions, isClose) ||
           std::ranges::any_of(_pedestrians, isClose, [](const auto& pedestrian) { return pedestrian->GetPosition(); });
}

void PedestriansHandler::SetSpeeds(HumanBotUnit& unit) const
{
    Random& random = _host.game().random();
    unit.brain()->SetWalkSpeed(random.Float(_settings.minWalkSpeed, _settings.maxWalkSpeed));
    unit.brain()->SetRunSpeed(random.Float(_settings.minRunSpeed, _settings.maxRunSpeed));
}

void PedestriansHandler::OnPathComplete(const std::vector<Vector3>& waypoints, Vector3 startPosition, Coming coming)
{
    if (waypoints.empty() || int(_pedestrians.size()) >= GetLimit() ||
        Distance(waypoints.front(), startPosition) > _settings.minDistanceFromStartPositionToPath)
        return;
    std::vector<Vector3> path = Scatter(waypoints);
    if (path.size() < 2)
        return;
    // Somewhere on the way to the second point, or they would all begin at the same few; but not on the road.
    const bool crosses = DistanceToZebra(path[0]) < ZebraReach && DistanceToZebra(path[1]) < ZebraReach;
    const Vector3 between = Lerp(path[0], path[1], crosses ? 0 : _host.game().random().Float(0, 1));
    if (!_pathHandler->GetNearestPedestrianPosition(between, path[0], WaypointError))
        return;
    // The player has moved since the path was asked for.
    if (IsCrowded(path.front()) || (coming == Coming::Unseen && IsInSight(path.front())))
        return;
    _lastSpawnPositions.push_back(path.front());
    if (_lastSpawnPositions.size() > HistoryCount)
        _lastSpawnPositions.pop_front();

    Random& random = _host.game().random();
    const Vector3 ahead = path[1] - path[0];
    const Quaternion rotation = LookRotation(Flat(ahead));
    _lastTime = _host.game().clock().time();
    _delay = random.Float(spawnSettings().minSpawnDelay, spawnSettings().maxSpawnDelay);
    HumanBotUnit& unit = _manager->Pool(*_charactersCatalog.GetRandomNpc(random),
                                        path.front() + Vector3{0, SpawnHeight, 0}, rotation, path);
    _pedestrians.push_back(std::make_unique<Pedestrian>(unit));
    Npc& mind = *unit.brain();
    mind.SetWaypoints(std::move(path), WaypointsType::Reverse);
    SetSpeeds(unit);
    mind.SetWanderType(WanderType::Waypoints);
    mind.ClearTarget();
    _host.StartRoutine(SetOut(unit));
}

Routine PedestriansHandler::SetOut(HumanBotUnit& unit)
{
    if (co_await WhenReady(unit))
        unit.brain()->GoToNextWaypoint();
}

HumanBotUnit& PedestriansHandler::SpawnWanderer(UnitSettings& settings, Vector3 position, Quaternion rotation)
{
    HumanBotUnit& unit = _manager->Pool(settings, position, rotation);
    _pedestrians.push_back(std::make_unique<Pedestrian>(unit));
    if (unit.brain())
    {
        SetSpeeds(unit);
        unit.brain()->SetWanderType(WanderType::Dynamic);
    }
    return unit;
}

} // namespace game
