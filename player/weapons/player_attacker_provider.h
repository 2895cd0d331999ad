/*
 * Tells a projectile who launched it and whom it has to pass through, by asking the PlayerHandler
 * anew on each call.
 */
#pragma once

#include "flow/damage/damage.h"
#include "flow/player_handler.h"

namespace game
{

/// The player behind what he throws and shoots.
class PlayerAttackerProvider : public IAttackerProvider
{
public:
    explicit PlayerAttackerProvider(const PlayerHandler& playerHandler) : _playerHandler(playerHandler) {}

    Handle<Object> GetAttacker() const override { return _playerHandler.GetAttacker(); }
    bool IsAttacker(const Handle<Object>& transform) const override
    {
        return _playerHandler.IsPlayerDamageable(transform);
    }

private:
    // Only a reference, so the PlayerHandler has to outlive this object.
    const PlayerHandler& _playerHandler;
};

} // namespace game
