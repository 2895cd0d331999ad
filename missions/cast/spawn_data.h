#pragma once

#include "core/names.h"
#include "platform/base/math.h"

namespace game::Missions
{

/// Where somebody or something of the story stands.
struct SpawnData
{
    Vector3 Position;
    Quaternion Rotation;
};

} // namespace game::Missions
