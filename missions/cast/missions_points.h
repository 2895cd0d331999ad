#pragma once

#include "core/saving/world_id.h"
#include "platform/base/map.h"
#include "platform/scene/scene.h"

namespace game
{

/// The places of the story, by the ids that missions name.
class MissionsPoints
{
public:
    void Init(const Object& container);
    /// May be gone by now, or switched off. An id without a place is an error.
    const Handle<Object>& GetPoint(const WorldId& id) const;

private:
    Map<WorldId*, Handle<Object>> _points;
};

} // namespace game
