#include "player/health/player_map_limiter.h"

#include "flow/machines/player_machine.h"
#include "flow/player_handler.h"
#include "platform/game.h"
#include "player/health/health_manager.h"

namespace game
{

PlayerMapLimiter::PlayerMapLimiter(Component& root, PlayerMachine& playerMachine,
                                   const PlayerMapLimiterBindings& bindings, const PlayerMapLimiterSettings& settings)
    : _clock(root.game().clock()), _settings(settings), _playerMachine(playerMachine), _worker(root, *settings.worker),
      _waterLineY(bindings.waterLine->position().y)
{
    _worker.SetProcessCallback([this]() -> Routine {
        Check();
        return {};
    });
}

void PlayerMapLimiter::AddListeners()
{
    _listeners.Add(_playerMachine.explorationState().OnEnterStateEvent, this, &PlayerMapLimiter::OnExplorationEntered);
    _listeners.Add(_playerMachine.explorationState().OnExitStateEvent, this, &PlayerMapLimiter::OnExplorationLeft);
}

void PlayerMapLimiter::OnExplorationLeft()
{
    _worker.Stop();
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
    if (!moving || moving->position().y > _waterLineY)
        return TryResetState();
    if (!std::exchange(_isUnderWater, true))
    {
        _underWaterStartTime = _clock.time();
        OnEnterUnderWaterEvent.Raise();
    }
    OnUpdateUnderWaterEvent.Raise(Clamp01((_clock.time() - _underWaterStartTime) / _settings.maxDuration));
}

// ---- PlayerUnderWaterDamage

PlayerUnderWaterDamage::PlayerUnderWaterDamage(PlayerHandler& playerHandler, PlayerMapLimiter& mapLimiter,
                                               int damagePerSecond)
    : _playerHandler(playerHandler), _mapLimiter(mapLimiter), _damagePerSecond(damagePerSecond)
{
}

void PlayerUnderWaterDamage::AddListeners()
{
    _listeners.Add(_mapLimiter.OnEnterUnderWaterEvent, this, &PlayerUnderWaterDamage::OnEnter);
    _listeners.Add(_mapLimiter.OnUpdateUnderWaterEvent, this, &PlayerUnderWaterDamage::OnUpdate);
}

void PlayerUnderWaterDamage::OnUpdate(float percent)
{
    if (percent < 1)
        return;
    HealthManager& health = *_playerHandler.GetHealthManager();
    const float now = health.game().clock().time();
    if (!std::exchange(_isTimeout, true))
        _lastDamageTime = now;
    if (now - _lastDamageTime < 1)
        return;
    // What goes beyond the second is dropped.
    _lastDamageTime = now;
    health.Damage(_damagePerSecond, _playerHandler.GetAttacker());
}

REFLECT(PlayerMapLimiterSettings, Asset) { FIELDS(PlayerMapLimiterSettings, worker, maxDuration) }
REFLECT_FIELDS(PlayerMapLimiterBindings, waterLine)

} // namespace game
