#include "world/streets/pedestrians_handler.h"

#include "core/configuration/config.h"
#include "core/configuration/config_provider.h"
#include "flow/player_handler.h"
#include "world/paths/path_handler.h"
#include "world/units/when_ready.h"

#include <algorithm>

namespace game
{

namespace
{

constexpr std::size_t HistoryCount = 5;
constexpr int MaxDeviationTryings = 5;
constexpr int MaxSearchTryings = 5;
/// With nobody so near (m), as after a fast drive, the next ones come round the nearest corners.
constexpr float LonelyDistance = 40;
/// People ahead of the player aim at where he is soon, the others at where he is later.
constexpr float InterestDirectionFrontMultiplier = 0.2f;
constexpr float DriverFOVMultiplier = 0.8f;
/// How far beside the walkable ground a scattered waypoint may lie, and how high a new one stands above it (metres).
constexpr float WaypointError = 2;
constexpr float SpawnHeight = 0.05f;

} // namespace

PedestriansHandler::PedestriansHandler(Component& host, const PedestriansManagerData& data)
    : _host(host), _charactersCatalog(*data.charactersCatalog), _settings(*data.settings),
      _spawnWorker(host, *_settings.spawnWorker), _releaser(*_settings.releaseSettings)
{
}

void PedestriansHandler::Init(PlayerHandler& playerHandler, PathHandler& pathHandler,
                              UnitManager<HumanBotUnit>& npcManager)
{
    _playerHandler = &playerHandler;
    _pathHandler = &pathHandler;
    _manager = &npcManager;
    _externalReleaseObserver.emplace(npcManager, _pedestrians);
    _spawnWorker.SetProcessCallback([this] { return Spawner(); });
}

const SpawnSettings& PedestriansHandler::spawnSettings() const
{
    return ConfigProvider::config()->SpawnConfig->pedestrians;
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
    if (!camera || now < _lastTime + _delay || int(_pedestrians.size()) >= spawnSettings().totalSpawnLimit)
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
        Spawn(Normalized(direction), speed);
    }
}

void PedestriansHandler::Spawn(Vector3 direction, float speed)
{
    const Handle<Object> camera = _playerHandler->GetCameraTransform();
    const Handle<Object>& moving = _playerHandler->GetMovingTransform();
    if (!camera || !moving)
        return;
    Random& random = _host.game().random();
    const float spawnDistance = random.Float(_settings.minSpawnDistance, _settings.maxSpawnDistance);
    const float travel = random.Float(_settings.minTravelDistance, _settings.maxTravelDistance);
    const bool inFront = random.Float(0, 1) < _settings.spawnInFrontChance;
    const float driverAngle = _settings.spawnAngle * DriverFOVMultiplier;
    const float angleRange = inFront || !_playerHandler->IsWalker() ? driverAngle : 180;
    const std::optional<SpawnPoint> found = FindSpawnPoint(*camera, angleRange, spawnDistance);
    if (!found)
        return;
    const SpawnPoint& point = *found;
    const float ahead = _settings.pathAheadTime * speed * (point.InFront ? InterestDirectionFrontMultiplier : 1);
    const Vector3 heading = Normalized(moving->position() + direction * ahead - point.Position);
    const Vector3 start = point.Position;
    _pathHandler->CreatePavementPath(start, start + heading * travel,
                                     [this, life = Life(_life), start](const std::vector<Vector3>& waypoints) {
                                         if (life.alive())
                                             OnPathComplete(waypoints, start);
                                     });
}

std::optional<SpawnPoint> PedestriansHandler::FindSpawnPoint(const Object& camera, float angleRange,
                                                             float distance) const
{
    const Vector3 viewer = camera.position();
    const bool isAlone = std::ranges::none_of(_pedestrians, [&](const auto& pedestrian) {
        return Distance(pedestrian->GetPosition(), viewer) < LonelyDistance;
    });
    std::optional<SpawnPoint> seen;
    for (const float offset : {isAlone ? 0 : _settings.frontSpawnOffset, _settings.frontSpawnOffset})
    {
        for (int i = 0; i < MaxSearchTryings; ++i)
        {
            const SpawnPoint point = SpawnUtils::GetSpawnPosition(camera, angleRange, _settings.spawnAngle, distance,
                                                                  distance + offset, false);
            const std::optional<Vector3> pavement = _pathHandler->GetNearestPavementNode(point.Position);
            if (!pavement || Distance(*pavement, point.Position) > _settings.minDistanceFromStartPositionToPath ||
                Distance(*pavement, viewer) < _settings.minSpawnDistance || IsCloseToHistory(*pavement))
                continue;
            if (!SpawnUtils::IsInSight(camera, *pavement, _settings.spawnAngle))
                return point;
            if (offset > 0)
                seen = point;
        }
    }
    return seen;
}

std::vector<Vector3> PedestriansHandler::Scatter(const std::vector<Vector3>& waypoints) const
{
    std::vector<Vector3> scattered;
    for (const Vector3 waypoint : waypoints)
    {
        for (int i = 0; i < MaxDeviationTryings; ++i)
        {
            const Vector2 aside = _host.game().random().InDisc() * _settings.maxWaypointDeviation;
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

bool PedestriansHandler::IsCloseToHistory(Vector3 position) const
{
    return std::ranges::any_of(_lastSpawnPositions, [&](Vector3 last) {
        return Distance(last, position) <= _settings.minDistanceBetweenSpawns;
    });
}

void PedestriansHandler::SetSpeeds(HumanBotUnit& unit) const
{
    Random& random = _host.game().random();
    unit.brain()->SetWalkSpeed(random.Float(_settings.minWalkSpeed, _settings.maxWalkSpeed));
    unit.brain()->SetRunSpeed(random.Float(_settings.minRunSpeed, _settings.maxRunSpeed));
}

void PedestriansHandler::OnPathComplete(const std::vector<Vector3>& waypoints, Vector3 startPosition)
{
    if (waypoints.empty() || int(_pedestrians.size()) >= spawnSettings().totalSpawnLimit ||
        Distance(waypoints.front(), startPosition) > _settings.minDistanceFromStartPositionToPath)
        return;
    std::vector<Vector3> path = Scatter(waypoints);
    if (path.size() < 2 || IsCloseToHistory(path.front()))
        return;
    _lastSpawnPositions.push_back(path.front());
    if (_lastSpawnPositions.size() > HistoryCount)
        _lastSpawnPositions.pop_front();

    Random& random = _host.game().random();
    const Vector3 ahead = path[1] - path[0];
    const Quaternion rotation = LookRotation(Flat(ahead));
    _lastTime = _host.game().clock().time();
    _delay = random.Float(spawnSettings().minSpawnDelay, spawnSettings().maxSpawnDelay);
    HumanBotUnit& unit =
        _manager->Pool(*_charactersCatalog.GetRandomNpc(random), path.front() + Vector3{0, SpawnHeight, 0}, rotation);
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
    SetSpeeds(unit);
    unit.brain()->SetWanderType(WanderType::Dynamic);
    return unit;
}

} // namespace game
