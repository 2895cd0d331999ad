#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

#include <vector>

namespace game
{

/// Draws everything below each target as one mesh for each material from the start on. For things that never move and
/// stay as long as the scene.
class MeshCombiner : public Component
{
    REFLECTED(MeshCombiner)
public:
    std::vector<Handle<Object>> targets;

    void WhenStarted() override;

private:
    static void Combine(Object& target);
};

} // namespace game
