#pragma once

#include "core/world_id.h"
#include "platform/map.h"
#include "platform/scene.h"

namespace game
{

class Extractor
{
public:
    /// The places bound to a world id on and below the container, also those switched off. An id bound twice
    /// is an error.
    static Map<WorldId*, Handle<Object>> GetWorldIdBindersTransforms(const Object& container);
};

} // namespace game
