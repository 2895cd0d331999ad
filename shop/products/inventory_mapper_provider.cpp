#include "shop/products/inventory_mapper_provider.h"

#include "world/units/unit_settings.h"

#include <algorithm>

namespace game
{

UnitSettings* InventoryMapperProvider::GetUnitSettingsByItemObject(const ItemObject& item) const
{
    const auto found = std::ranges::find(_data.purchasesMap, &item, &VehiclePurchase::item);
    return found == _data.purchasesMap.end() ? nullptr : found->unit;
}

ItemObject* InventoryMapperProvider::GetItemObjectByUnitSettings(const UnitSettings& unit) const
{
    const auto found = std::ranges::find(_data.purchasesMap, &unit, &VehiclePurchase::unit);
    return found == _data.purchasesMap.end() ? nullptr : found->item;
}

const PurchasableObject* InventoryMapperProvider::GetAmmoPurchasableObjectByItemObject(const ItemObject& item) const
{
    const auto found = std::ranges::find(_data.ammoPurchasesMap, &item, &AmmoPurchase::weapon);
    return found == _data.ammoPurchasesMap.end() ? nullptr : found->ammunition;
}

REFLECT_FIELDS(VehiclePurchase, item, unit)
REFLECT_FIELDS(AmmoPurchase, weapon, ammunition)

REFLECT(InventoryMapperData, Asset) { FIELDS(InventoryMapperData, purchasesMap, ammoPurchasesMap) }

} // namespace game
