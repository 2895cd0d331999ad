/*
 * Finds the ammunition offered for a weapon by searching an authored list of pairs.
 */
#include "shop/inventory_mapper_provider.h"

#include <algorithm>

namespace game
{

const PurchasableObject* InventoryMapperProvider::GetAmmoPurchasableObjectByItemObject(const ItemObject& item) const
{
    // Addresses are compared, not contents, and the first matching pair wins.
    const auto found = std::ranges::find(_data.ammoPurchasesMap, &item, &AmmoPurchase::weapon);
    return found == _data.ammoPurchasesMap.end() ? nullptr : found->ammunition;
}

REFLECT_FIELDS(AmmoPurchase, weapon, ammunition)

REFLECT(InventoryMapperData, Asset) { FIELDS(InventoryMapperData, ammoPurchasesMap) }

} // namespace game
