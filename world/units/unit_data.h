#pragma once

#include "world/units/unit_settings.h"

namespace game
{

/// On the root of a unit's template, and on the places of a group: which kind of unit it is.
class UnitData : public Component
{
    REFLECTED(UnitData)
public:
    UnitSettings* settings = nullptr;
};

} // namespace game
