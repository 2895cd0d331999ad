#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

#include <vector>

namespace game
{

/// The scene objects that make up one visual state of a screen.
struct ElementsState
{
    REFLECTED(ElementsState)
    std::vector<Handle<Object>> group;

    /// Of all objects, exactly those of the state are on.
    static void EnterState(const ElementsState& all, const ElementsState& state);
};

} // namespace game
