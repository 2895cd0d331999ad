#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

namespace game
{

/// Marks scenery that is to hide nothing.
class ObstructionIgnored : public Component
{
    REFLECTED(ObstructionIgnored)
};

} // namespace game
