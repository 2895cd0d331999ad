#pragma once

#include "flow/inventory/items.h"

#include <vector>

namespace game
{

/// The ammunition that is offered for a weapon.
struct AmmoPurchase
{
    REFLECTED(AmmoPurchase)
    ItemObject* weapon = nullptr;
    PurchasableObject* ammunition = nullptr;
};

class InventoryMapperData : public Asset
{
    REFLECTED(InventoryMapperData)
public:
    std::vector<AmmoPurchase> ammoPurchasesMap;
};

/// Leads from items to what other parts of the game keep about them.
class InventoryMapperProvider
{
public:
    explicit InventoryMapperProvider(const InventoryMapperData& data) : _data(data) {}

    /// Null when there is none.
    const PurchasableObject* GetAmmoPurchasableObjectByItemObject(const ItemObject& item) const;

private:
    const InventoryMapperData& _data;
};

} // namespace game
