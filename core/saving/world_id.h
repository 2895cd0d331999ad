#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

namespace game
{

/// Names one place of the world; saves refer to it by its number.
class WorldId : public Asset
{
    REFLECTED(WorldId)
public:
    int id = 0;
};

} // namespace game
