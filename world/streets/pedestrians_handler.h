#pragma once

#include "world/streets/pedestrians_settings.h"
#include "world/units/human_bot_unit.h"
#include "world/units/releaser.h"
#include "world/units/spawn_utils.h"

#include <deque>
#include <memory>
#include <optional>
#include <vector>

namespace game
{

class DayNightCycleHandler;
class PathHandler;
class PlayerHandler;

/// The role of somebody in the street.
class Pedestrian : public IRoleDirty, public IReleasable, public IRolePositioned, public IUnitProvider
{
public:
    explicit Pedestrian(HumanBotUnit& unit) : _unit(unit) {}

    HumanBotUnit& humanBotUnit() const { return _unit; }
    ITimeMark& GetDirtyMark() override { return _dirtyMark; }
    bool CanRelease() const override { return true; }
    float GetLifeTime() const override { return _unit.lifetime(); }
    Vector3 GetPosition() const override { return _unit.position(); }
    bool CanMove() const override { return _unit.CanMove(); }
    int GetUnitID() const override { return _unit.id(); }
    IUnit* GetUnit() const override { return &_unit; }

private:
    HumanBotUnit& _unit;
    TimeMark _dirtyMark;
};

/// Keeps people on the pavements around the player: new ones come from where he is heading, and who has stayed out of
/// view goes back to the pool.
class PedestriansHandler
{
public:
    /// The host runs its routines.
    PedestriansHandler(Component& host, const PedestriansManagerData& data);

    void Init(PlayerHandler& playerHandler, PathHandler& pathHandler, UnitManager<HumanBotUnit>& npcManager,
              const DayNightCycleHandler& dayNightCycleHandler);
    void Starting();

    /// Somebody who wanders freely from there; no limit counts.
    HumanBotUnit& SpawnWanderer(UnitSettings& settings, Vector3 position, Quaternion rotation);
    const std::vector<std::unique_ptr<Pedestrian>>& pedestrians() const { return _pedestrians; }

private:
    enum class Coming
    {
        Unseen,
        // The player comes to a street that has been there all the time, and looks along it.
        WithTheStreet,
        WithTheView,
    };

    Routine Spawner();
    /// Fills the streets at once, while the picture changes anyway.
    Routine Arrive(Vector3 place);
    void Spawn(Vector3 direction, float speed, Coming coming);
    std::optional<SpawnPoint> FindSpawnPoint(const Object& camera, float angleRange, Coming coming) const;
    void OnPathComplete(const std::vector<Vector3>& waypoints, Vector3 startPosition, Coming coming);
    bool IsInSight(Vector3 place) const;
    /// How many may be there, where the player is and at this time of day.
    int GetLimit() const;
    Routine SetOut(HumanBotUnit& unit);
    /// To the middle of the nearest one; infinite without any.
    float DistanceToZebra(Vector3 place) const;
    std::vector<Vector3> Scatter(const std::vector<Vector3>& waypoints) const;
    /// Somebody stands there, or came there lately.
    bool IsCrowded(Vector3 position) const;
    void SetSpeeds(HumanBotUnit& unit) const;
    const SpawnSettings& spawnSettings() const;

    Component& _host;
    const CharactersCatalog& _charactersCatalog;
    const PedestriansSettings& _settings;
    PathHandler* _pathHandler = nullptr;
    PlayerHandler* _playerHandler = nullptr;
    const DayNightCycleHandler* _dayNightCycleHandler = nullptr;
    UnitManager<HumanBotUnit>* _manager = nullptr;

    float _lastTime = 0;
    float _delay = 0;
    Vector3 _lastPosition;
    float _lastPositionTime = 0;
    std::vector<std::unique_ptr<Pedestrian>> _pedestrians;
    std::deque<Vector3> _lastSpawnPositions;
    Worker _spawnWorker;
    Releaser<Pedestrian> _releaser;
    std::optional<ReleaseObserver<HumanBotUnit, Pedestrian>> _externalReleaseObserver;
    /// Paths may arrive when it is gone.
    OwnLife _life;
};

} // namespace game
