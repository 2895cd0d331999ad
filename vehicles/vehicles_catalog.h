#pragma once

#include "world/units/characters_catalog.h"

namespace game
{

/// Kinds of vehicles that somebody may choose from.
class VehiclesCatalog : public Asset, public IUnitSettingsCatalog
{
    REFLECTED(VehiclesCatalog)
public:
    const std::vector<UnitSettings*>& All() const { return _list; }
    UnitSettings* GetRandom(Random& random) const;
    // Null when there is none.
    UnitSettings* GetById(int id) const;
    UnitSettings* GetByName(std::string_view name) const override;

private:
    std::vector<UnitSettings*> _list;
};

} // namespace game
