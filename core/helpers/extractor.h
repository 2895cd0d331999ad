#pragma once

#include "core/saving/world_id.h"
#include "platform/base/map.h"
#include "platform/scene/scene.h"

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
