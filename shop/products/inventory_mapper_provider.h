#pragma once

#include "flow/inventory/items.h"

#include <unordered_map>
#include <vector>

namespace game
{

class FoodItem;
class ProductItemData;
class SkinKit;
class UnitSettings;

/// The vehicle that comes when the player calls what he owns.
struct VehiclePurchase
{
    REFLECTED(VehiclePurchase)
    ItemObject* item = nullptr;
    UnitSettings* unit = nullptr;
};

/// The ammunition that is offered for a weapon.
struct AmmoPurchase
{
    REFLECTED(AmmoPurchase)
    ItemObject* weapon = nullptr;
    PurchasableObject* ammunition = nullptr;
};

/// Where the shop sells an item.
struct ItemProduct
{
    ItemObject* item = nullptr;
    ProductItemData* product = nullptr;
};

struct FoodPurchase
{
    PurchasableObject* purchase = nullptr;
    FoodItem* food = nullptr;
};

/// How the shop's stage shows an item.
struct PreviewData
{
    REFLECTED(PreviewData)
    Handle<Object> model;
    /// Degrees.
    Vector3 modelRotationOffset;
    Vector3 cameraPositionOffset;
    float cameraDistanceOffset = 0;
};

struct ItemPreview
{
    REFLECTED(ItemPreview)
    ItemObject* item = nullptr;
    PreviewData preview;
};

class InventoryMapperData : public Asset
{
    REFLECTED(InventoryMapperData)
public:
    // Of an item that comes twice the first entry counts.

    std::vector<VehiclePurchase> purchasesMap;
    std::vector<AmmoPurchase> ammoPurchasesMap;
    std::vector<ItemPreview> previewModels;
    std::vector<SkinKit*> skinKitPurchasesMap;

    // All that stand in collections.

    /// Products that sell this item alone.
    std::vector<ItemProduct> productsMap;
    std::vector<FoodPurchase> foodsMap;
    std::vector<SkinObject*> skins;

    void WhenLoaded(Game& game) override;
};

/// Leads from items to what other parts of the game keep about them.
class InventoryMapperProvider
{
public:
    /// An outfit, a unit or a piece of clothing that comes twice is an error.
    explicit InventoryMapperProvider(const InventoryMapperData& data);

    // Null when there is none.

    UnitSettings* GetUnitSettingsByItemObject(const ItemObject& item) const;
    ItemObject* GetItemObjectByUnitSettings(const UnitSettings& unit) const;
    const PurchasableObject* GetAmmoPurchasableObjectByItemObject(const ItemObject& item) const;
    ProductItemData* GetProductItemDataByItemObject(const ItemObject& item) const;
    const SkinKit* GetSkinKitByItemObject(const ItemObject& item) const;
    /// By the element of an outfit.
    SkinObject* GetSkinObjectBySkinContent(const Asset& content) const;
    const PreviewData* GetPreviewDataByItemObject(const ItemObject& item) const;
    FoodItem* GetFoodItemByPurchasableObject(const PurchasableObject& purchasableObject) const;

private:
    const InventoryMapperData& _data;
    std::unordered_map<const ItemObject*, const SkinKit*> _skinKits;
    std::unordered_map<const UnitSettings*, ItemObject*> _items;
    std::unordered_map<const Asset*, SkinObject*> _skins;
};

} // namespace game
