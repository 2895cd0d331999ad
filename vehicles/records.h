#pragma once

#include "core/names.h"
#include "platform/data/reflection.h"

/// Saved records: field names are the names in the saved text; operations change the record in memory only.

namespace game
{

struct VehicleMusicPlayerStorage
{
    REFLECTED(VehicleMusicPlayerStorage)
    bool isOn = true;
};

} // namespace game
