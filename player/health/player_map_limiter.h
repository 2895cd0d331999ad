#pragma once

#include "core/time/worker.h"

namespace game
{

class PlayerHandler;
class PlayerMachine;

class PlayerMapLimiterSettings : public Asset
{
    REFLECTED(PlayerMapLimiterSettings)
public:
    WorkerSettings* worker = nullptr;
    /// Seconds until the air is used up.
    float maxDuration = 5;
};

struct PlayerMapLimiterBindings
{
    REFLECTED(PlayerMapLimiterBindings)
    /// At the height at which what the player moves with is under water.
    Handle<Object> waterLine;
};

/// Tells when the player is under water, on foot or at the wheel, and how much of his air he has used.
class PlayerMapLimiter
{
public:
    PlayerMapLimiter(Component& root, PlayerMachine& playerMachine, const PlayerMapLimiterBindings& bindings,
                     const PlayerMapLimiterSettings& settings);
    void Init(const PlayerHandler& playerHandler) { _playerHandler = &playerHandler; }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    /// Out of the water, if he was in it.
    void TryResetState();

    Event<> OnEnterUnderWaterEvent;
    /// 0 to 1.
    Event<float> OnUpdateUnderWaterEvent;
    Event<> OnExitUnderWaterEvent;

private:
    void OnExplorationEntered() { _worker.Start(); }
    void OnExplorationLeft();
    void Check();

    const Clock& _clock;
    const PlayerMapLimiterSettings& _settings;
    PlayerMachine& _playerMachine;
    Worker _worker;
    const PlayerHandler* _playerHandler = nullptr;
    const float _waterLineY;
    bool _isUnderWater = false;
    float _underWaterStartTime = 0;
    Subscriptions _listeners;
};

/// Hurts the player once a second when he has no air left.
class PlayerUnderWaterDamage
{
public:
    PlayerUnderWaterDamage(PlayerHandler& playerHandler, PlayerMapLimiter& mapLimiter, int damagePerSecond);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnEnter() { _isTimeout = false; }
    void OnUpdate(float percent);

    PlayerHandler& _playerHandler;
    PlayerMapLimiter& _mapLimiter;
    const int _damagePerSecond;
    bool _isTimeout = false;
    /// Game time from which the next second counts.
    float _lastDamageTime = 0;
    Subscriptions _listeners;
};

} // namespace game
