/*
 * Tracks how long the player has been below the water line while exploration lasts, and takes
 * health from him once his air is gone. A worker, started and stopped with the exploration state,
 * calls Check, which raises the enter, update and exit events. The damage class listens to the
 * first two and times its damage by itself. Init must precede the worker's first run, as it sets
 * the handler, the water height and the callback. The search for the shore uses none of this
 * state.
 */
#include "player/health/player_map_limiter.h"

#include "flow/player_handler.h"
#include "platform/game.h"
#include "platform/ways/navmesh.h"
#include "player/health/health_manager.h"
#include "player/player_manager_data.h"

namespace game
{

PlayerMapLimiter::PlayerMapLimiter(Component& host, PlayerMachine& playerMachine,
                                   const PlayerMapLimiterBindings& bindings, const PlayerMapLimiterSettings& settings)
    : _host(host), _bindings(bindings), _settings(settings), _playerMachine(playerMachine),
      _worker(host, *settings.worker)
{
}

void PlayerMapLimiter::Init(PlayerHandler& playerHandler)
{
    _playerHandler = &playerHandler;
    // Read once, so moving the object later does not move the line.
    _waterLineY = _bindings.waterLine->position().y;
    _worker.SetProcessCallback([this] { Check(); });
}

void PlayerMapLimiter::AddListeners()
{
    ExplorationState& exploration = _playerMachine.explorationState();
    _listeners.Add(exploration.OnEnterStateEvent, this, &PlayerMapLimiter::OnExplorationEnter);
    _listeners.Add(exploration.OnExitStateEvent, this, &PlayerMapLimiter::OnExplorationExit);
}

void PlayerMapLimiter::OnExplorationExit()
{
    _worker.Stop();
    // Without this the exit event would never follow, as the stopped worker no longer checks.
    TryResetState();
}

void PlayerMapLimiter::TryResetState()
{
    if (std::exchange(_isUnderWater, false))
        OnExitUnderWaterEvent.Raise();
}

void PlayerMapLimiter::Check()
{
    const Handle<Object>& moving = _playerHandler->GetMovingTransform();
    if (!moving)
        return;
    const float now = _host.game().clock().time();
    if (!IsUnderWater(moving->position()))
        return TryResetState();
    if (!std::exchange(_isUnderWater, true))
    {
        _underWaterStartTime = now;
        OnEnterUnderWaterEvent.Raise();
    }
    const float passed = now - _underWaterStartTime;
    // With a maxDuration of 5, 2 seconds give 0.4, and 5 or more give 1. A duration of 0 or less
    // means no air from the first update on, and is kept out of the division.
    OnUpdateUnderWaterEvent.Raise(_settings.maxDuration > 0 ? Clamp01(passed / _settings.maxDuration) : 1);
}

std::optional<Vector3> PlayerMapLimiter::NearestShore(Vector3 position) const
{
    if (!NavMeshes::Instance)
        return std::nullopt;
    const NavMeshes& ways = *NavMeshes::Instance;
    // From the borders of the sea.
    constexpr float Farthest = 300;
    std::optional<Vector3> shore = ways.Nearest(position, Farthest);
    if (!shore)
        return std::nullopt;
    // Ways begin where people wade: on, metre by metre, to where it is dry.
    constexpr int WidestShallows = 50;
    // The direction is fixed here for all steps. A step that finds no way within 2 metres stays
    // where it is, and after 50 steps the last point is returned even if it is still below the
    // lowest dry height.
    const Vector3 inland = Normalized(Flat(*shore - position));
    for (int i = 0; i < WidestShallows && shore->y < ways.lowest; ++i)
        shore = ways.Nearest(*shore + inland, 2).value_or(*shore);
    return shore;
}

void PlayerUnderWaterDamage::AddListeners()
{
    _listeners.Add(_mapLimiter.OnEnterUnderWaterEvent, this, &PlayerUnderWaterDamage::OnEnter);
    _listeners.Add(_mapLimiter.OnUpdateUnderWaterEvent, this, &PlayerUnderWaterDamage::OnUpdate);
}

void PlayerUnderWaterDamage::OnEnter()
{
    _isTimeout = false;
    _lastUpdateTime = _damageTimer = 0;
}

void PlayerUnderWaterDamage::OnUpdate(float percent)
{
    if (percent < 1)
        return;
    const float now = _game.clock().time();
    // The first update without air only starts the clock, so the first damage falls about a second
    // later.
    if (!std::exchange(_isTimeout, true))
    {
        _lastUpdateTime = now;
        _damageTimer = 0;
        return;
    }
    _damageTimer += now - std::exchange(_lastUpdateTime, now);
    if (_damageTimer + float(TimeTolerance) < 1)
        return;
    // Starts from zero instead of subtracting 1: an update that comes after 2.5 seconds deals one
    // portion of damage, and the rest of the time is dropped.
    _damageTimer = 0;
    _health->Damage(_data.underWaterDamagePerSecond, _playerHandler.GetAttacker());
}

REFLECT(PlayerMapLimiterSettings, Asset) { FIELDS(PlayerMapLimiterSettings, worker, maxDuration) }

REFLECT_FIELDS(PlayerMapLimiterBindings, waterLine)

} // namespace game
