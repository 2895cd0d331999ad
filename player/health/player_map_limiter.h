#pragma once

#include "core/time/worker.h"
#include "platform/base/events.h"

#include <optional>

namespace game
{

class HealthManager;
class PlayerHandler;
class PlayerMachine;
class PlayerManagerData;

class PlayerMapLimiterSettings : public Asset
{
    REFLECTED(PlayerMapLimiterSettings)
public:
    WorkerSettings* worker = nullptr;
    /// Seconds under water until the air is used up.
    float maxDuration = 5;
};

struct PlayerMapLimiterBindings
{
    REFLECTED(PlayerMapLimiterBindings)
    /// Its height counts, for the middle of the body or of the vehicle.
    Handle<Object> waterLine;
};

/// Watches whether the player, or what he drives, is under water, and how much of his air is used up.
class PlayerMapLimiter
{
public:
    PlayerMapLimiter(Component& host, PlayerMachine& playerMachine, const PlayerMapLimiterBindings& bindings,
                     const PlayerMapLimiterSettings& settings);
    void Init(PlayerHandler& playerHandler);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    /// Out of the water, wherever he is.
    void TryResetState();
    bool IsUnderWater(Vector3 position) const { return position.y <= _waterLineY; }
    /// Where one stands on dry ground.
    std::optional<Vector3> NearestShore(Vector3 position) const;

    Event<> OnEnterUnderWaterEvent;
    Event<> OnExitUnderWaterEvent;
    /// With the share of the air that is used up.
    Event<float> OnUpdateUnderWaterEvent;

private:
    void OnExplorationEnter() { _worker.Start(); }
    void OnExplorationExit();
    void Check();

    Component& _host;
    const PlayerMapLimiterBindings& _bindings;
    const PlayerMapLimiterSettings& _settings;
    PlayerMachine& _playerMachine;
    Worker _worker;
    PlayerHandler* _playerHandler = nullptr;
    Subscriptions _listeners;
    bool _isUnderWater = false;
    float _underWaterStartTime = 0;
    float _waterLineY = 0;
};

/// Without air the player loses health every second.
class PlayerUnderWaterDamage
{
public:
    PlayerUnderWaterDamage(Game& game, PlayerHandler& playerHandler, const Handle<HealthManager>& health,
                           PlayerMapLimiter& mapLimiter, const PlayerManagerData& data)
        : _game(game), _playerHandler(playerHandler), _health(health), _mapLimiter(mapLimiter), _data(data)
    {
    }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnEnter();
    void OnUpdate(float percent);

    Game& _game;
    PlayerHandler& _playerHandler;
    Handle<HealthManager> _health;
    PlayerMapLimiter& _mapLimiter;
    const PlayerManagerData& _data;
    Subscriptions _listeners;
    float _lastUpdateTime = 0;
    /// Seconds since the air ran out, or since the last damage.
    float _damageTimer = 0;
    bool _isTimeout = false;
};

} // namespace game
