#pragma once

#include "core/saving/world_id.h"
#include "platform/scene/scene.h"

namespace game
{

/// Ties the place of its object to a world id.
class WorldIdBinder : public Component
{
    REFLECTED(WorldIdBinder)
public:
    WorldId* worldId = nullptr;
};

} // namespace game
