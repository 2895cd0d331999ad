#pragma once

#include "flow/inventory/items.h"

#include <vector>

namespace game
{

class UnitSettings;

/// The ammunition that is offered for a weapon.
struct AmmoPurchase
{
    REFLECTED(AmmoPurchase)
    ItemObject* weapon = nullptr;
    PurchasableObject* ammunition = nullptr;
};

/// The vehicle that comes when the player calls what he owns.
struct VehiclePurchase
{
    REFLECTED(VehiclePurchase)
    ItemObject* item = nullptr;
    UnitSettings* unit = nullptr;
};

class InventoryMapperData : public Asset
{
    REFLECTED(InventoryMapperData)
public:
    std::vector<VehiclePurchase> purchasesMap;
    std::vector<AmmoPurchase> ammoPurchasesMap;
};

/// Leads from items to what other parts of the game keep about them.
class InventoryMapperProvider
{
public:
    explicit InventoryMapperProvider(const InventoryMapperData& data) : _data(data) {}

    // Null when there is none.

    UnitSettings* GetUnitSettingsByItemObject(const ItemObject& item) const;
    ItemObject* GetItemObjectByUnitSettings(const UnitSettings& unit) const;
    const PurchasableObject* GetAmmoPurchasableObjectByItemObject(const ItemObject& item) const;

private:
    const InventoryMapperData& _data;
};

} // namespace game
