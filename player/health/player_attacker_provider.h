#pragma once

#include "flow/damage/damage.h"

namespace game
{

class PlayerHandler;

/// Says of an attack that it is the player's.
class PlayerAttackerProvider : public IAttackerProvider
{
public:
    explicit PlayerAttackerProvider(const PlayerHandler& playerHandler) : _playerHandler(playerHandler) {}
    Handle<Object> GetAttacker() const override;
    bool IsAttacker(const Handle<Object>& transform) const override;

private:
    const PlayerHandler& _playerHandler;
};

} // namespace game
