#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/scene/scene.h"

namespace game
{

class PlayerController;

/// Deep falls hurt.
class DamageManager : public Component
{
    REFLECTED(DamageManager)
public:
    void WhenEnabled() override;
    void WhenDisabled() override { _listeners.Clear(); }
    void FallDamagePlayer(float fallHeight);

    int fallDamage = 20;
    /// Metres.
    int fallDamageHeightThreshold = 4;

private:
    Subscriptions _listeners;
};

/// Brings the player back to a fixed place, for scenes that bind it.
class PlayerRespawn : public Component
{
    REFLECTED(PlayerRespawn)
public:
    void RespawnPlayer();

    Handle<Object> respawnPosition;
};

} // namespace game
