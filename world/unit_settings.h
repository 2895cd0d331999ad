#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

namespace game
{

ENUMERATION(UnitType, Civilian, Police, Prisoner, Zombie)

/// One kind of inhabitant or vehicle of the city.
class UnitSettings : public Asset
{
    REFLECTED(UnitSettings)
public:
    UnitType unitType = UnitType::Civilian;
};

} // namespace game
