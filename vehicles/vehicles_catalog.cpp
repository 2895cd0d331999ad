/*
 * Picks kinds of vehicles from one list, at random or by a search in list order, where the first
 * of several matches wins.
 */
#include "vehicles/vehicles_catalog.h"

#include "platform/base/random.h"

#include <algorithm>

namespace game
{

UnitSettings* VehiclesCatalog::GetRandom(Random& random) const
{
    // The list must not be empty; there is no null result here.
    return _list[std::size_t(random.Index(int(_list.size())))];
}

UnitSettings* VehiclesCatalog::GetById(int id) const
{
    // Reads the id through each pointer, so the list must hold no null entries.
    const auto found = std::ranges::find(_list, id, &UnitSettings::id);
    return found == _list.end() ? nullptr : *found;
}

UnitSettings* VehiclesCatalog::GetByName(std::string_view name) const
{
    const auto found = std::ranges::find(_list, name, &UnitSettings::assetName);
    return found == _list.end() ? nullptr : *found;
}

REFLECT(VehiclesCatalog, Asset) { type.Field("list", &VehiclesCatalog::_list); }

} // namespace game
