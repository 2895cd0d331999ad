#pragma once

#include "core/saving/world_id.h"
#include "platform/scene/scene.h"

namespace game
{

ENUMERATION(RespawnType, Prison, Hospital, Home)

/// A place where the player is put back.
class PlayerRespawnPoint : public Component
{
    REFLECTED(PlayerRespawnPoint)
public:
    game::RespawnType respawnType = RespawnType::Prison;
    WorldId* spawnId = nullptr;
};

} // namespace game
