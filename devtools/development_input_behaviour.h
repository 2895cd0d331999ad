#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

namespace game
{

/// Cheats by single keys, for a scene of a developer's own: players use most of these keys.
class DevelopmentInputBehaviour : public Component
{
    REFLECTED(DevelopmentInputBehaviour)
public:
    void EachFrame() override;
};

} // namespace game
