#include "player/health/player_attacker_provider.h"

#include "flow/player_handler.h"

namespace game
{

Handle<Object> PlayerAttackerProvider::GetAttacker() const { return _playerHandler.GetAttacker(); }

bool PlayerAttackerProvider::IsAttacker(const Handle<Object>& transform) const
{
    return _playerHandler.IsPlayerDamageable(transform);
}

} // namespace game
