/*
 * Answers lookups between items and the vehicles, ammunition, products, outfits, clothing,
 * previews and foods tied to them. On load the data asset completes itself with lists gathered
 * from the game's collections. The provider then indexes three relations in hash maps and scans
 * the lists for the others. It has to be built after the data has loaded, because it reads the
 * skins once, in its constructor.
 */
#include "shop/products/inventory_mapper_provider.h"

#include "platform/game.h"
#include "shop/products/food.h"
#include "shop/products/products.h"
#include "shop/skins/skin_data.h"
#include "world/units/unit_settings.h"

#include <algorithm>
#include <stdexcept>

namespace game
{

namespace
{

template <class Map, class Key, class Value>
void AddOnce(Map& map, const Key* key, Value* value)
{
    // emplace keeps the first entry and reports the clash. A null key counts like any other, so
    // the second one throws.
    if (!map.emplace(key, value).second)
        throw std::invalid_argument((key ? key->assetName() : "nothing") + " leads to two items");
}

/// The first entry whose `key` is the wanted one.
template <class Entry, class Key>
const Entry* FindEntry(const std::vector<Entry>& entries, const Key& wanted, Key* Entry::* key)
{
    // Compares addresses, not contents: the member pointer projects each entry to its key field.
    // The result points into the vector and holds only while that isn't changed.
    const auto found = std::ranges::find(entries, &wanted, key);
    return found == entries.end() ? nullptr : &*found;
}

/// What stands beside the key.
template <class Entry, class Key, class Value>
Value* Find(const std::vector<Entry>& entries, const Key& wanted, Key* Entry::* key, Value* Entry::* value)
{
    const Entry* const entry = FindEntry(entries, wanted, key);
    // Null can also mean that an entry was found whose value is unset.
    return entry ? entry->*value : nullptr;
}

} // namespace

void InventoryMapperData::WhenLoaded(Game& game)
{
    skins = game.assets().All<SkinObject>();
    // A food without a purchase gets a null key, which no lookup can match, since the wanted key
    // is the address of a real object.
    for (FoodItem* const food : game.assets().All<FoodItem>())
        foodsMap.push_back({food->purchase, food});
    for (ProductItemData* const product : game.assets().All<ProductItemData>())
    {
        // A product with one lot for a rifle and another for a helmet gets no entry, as it would
        // stand for neither item alone. The size test also guards the calls to front.
        if (!product->IsOffer() && product->lots.size() == 1 && product->lots.front().mainItem)
            productsMap.push_back({product->lots.front().mainItem->item, product});
    }
}

// The data is kept by reference and must outlive the provider. Entries added to it later reach the
// scanned lists but not the three maps.
InventoryMapperProvider::InventoryMapperProvider(const InventoryMapperData& data) : _data(data)
{
    for (const SkinKit* const kit : data.skinKitPurchasesMap)
        AddOnce(_skinKits, kit->item, kit);
    // Indexed from unit to item, so one unit under two items throws. One item with two units
    // passes, and the scan from the item's side returns the first.
    for (const VehiclePurchase& purchase : data.purchasesMap)
        AddOnce(_items, purchase.unit, purchase.item);
    for (SkinObject* const skin : data.skins)
        AddOnce(_skins, skin->content, skin);
}

UnitSettings* InventoryMapperProvider::GetUnitSettingsByItemObject(const ItemObject& item) const
{
    return Find(_data.purchasesMap, item, &VehiclePurchase::item, &VehiclePurchase::unit);
}

ItemObject* InventoryMapperProvider::GetItemObjectByUnitSettings(const UnitSettings& unit) const
{
    const auto found = _items.find(&unit);
    return found == _items.end() ? nullptr : found->second;
}

const PurchasableObject* InventoryMapperProvider::GetAmmoPurchasableObjectByItemObject(const ItemObject& item) const
{
    return Find(_data.ammoPurchasesMap, item, &AmmoPurchase::weapon, &AmmoPurchase::ammunition);
}

ProductItemData* InventoryMapperProvider::GetProductItemDataByItemObject(const ItemObject& item) const
{
    return Find(_data.productsMap, item, &ItemProduct::item, &ItemProduct::product);
}

const SkinKit* InventoryMapperProvider::GetSkinKitByItemObject(const ItemObject& item) const
{
    const auto found = _skinKits.find(&item);
    return found == _skinKits.end() ? nullptr : found->second;
}

SkinObject* InventoryMapperProvider::GetSkinObjectBySkinContent(const Asset& content) const
{
    const auto found = _skins.find(&content);
    return found == _skins.end() ? nullptr : found->second;
}

const PreviewData* InventoryMapperProvider::GetPreviewDataByItemObject(const ItemObject& item) const
{
    // The pointer leads into the data's own list, so it must not be kept across a change of that
    // list.
    const ItemPreview* const entry = FindEntry(_data.previewModels, item, &ItemPreview::item);
    return entry ? &entry->preview : nullptr;
}

FoodItem* InventoryMapperProvider::GetFoodItemByPurchasableObject(const PurchasableObject& purchasableObject) const
{
    return Find(_data.foodsMap, purchasableObject, &FoodPurchase::purchase, &FoodPurchase::food);
}

REFLECT_FIELDS(VehiclePurchase, item, unit)
REFLECT_FIELDS(AmmoPurchase, weapon, ammunition)
REFLECT(PreviewData)
{
    // An entry may come without a model, in which case PreviewProvider::TryShow returns false for
    // its item.
    type.Field("model", &PreviewData::model).Optional();
    FIELDS(PreviewData, modelRotationOffset, cameraPositionOffset, cameraDistanceOffset)
}
REFLECT_FIELDS(ItemPreview, item, preview)

REFLECT(InventoryMapperData, Asset)
{
    // The lists that aren't named here are filled by WhenLoaded.
    FIELDS(InventoryMapperData, purchasesMap, ammoPurchasesMap, previewModels, skinKitPurchasesMap)
}

} // namespace game
