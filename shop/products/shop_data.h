#pragma once

#include "platform/base/map.h"
#include "shop/products/products.h"

#include <vector>

namespace game
{

class OfferImpressionData;
class UniteCategoryItem;
class UniteOfferContentHeaderItem;
class UniteOfferContentItem;
class UniteOfferItem;
class UniteProductItem;
class UniteProductParameterItem;
class UniteShopScreen;

/// Which kind of page shows a category.
ENUMERATION(UniteShopScreenType, Offers, Products, Special, Skins)

/// A page of the shop. Its asset's name is also that of its badge.
class UniteShopCategoryData : public Asset
{
    REFLECTED(UniteShopCategoryData)
public:
    UniteShopScreenType screenType = UniteShopScreenType::Offers;
    WordIDs title = NoText;
    Sprite* icon = nullptr;
    std::vector<UniteShopCategoryData*> subcategories;
    std::vector<ProductItemData*> products;
};

struct CurrencyData
{
    REFLECTED(CurrencyData)
    /// What the player pays with. That of adverts gives only its name, which stands in place of a price.
    ItemObject* currency = nullptr;
    /// For who has too little of it.
    WordIDs lowBalanceMessage = NoText;
};

class ShopData : public Asset
{
    REFLECTED(ShopData)
public:
    // Of what the shop's screen is made.

    Handle<UniteShopScreen> uniteScreenTemplate;
    Handle<UniteCategoryItem> uniteCategoryItemTemplate;
    Handle<UniteCategoryItem> uniteSubcategoryItemTemplate;
    Handle<UniteProductItem> uniteProductTemplate;
    Handle<UniteOfferItem> uniteOfferTemplate;
    Handle<UniteOfferContentItem> uniteOfferContentTemplate;
    Handle<UniteOfferContentHeaderItem> uniteOfferContentHeaderTemplate;
    Handle<Object> uniteOfferContentListTemplate;
    Handle<UniteProductParameterItem> uniteParameterHeadlineTemplate;
    Handle<UniteProductParameterItem> uniteParameterItemTemplate;

    /// A SingleOfferScreen.
    AssetReference singleOfferScreen;
    /// What pops up, and when.
    OfferImpressionData* singleOffers = nullptr;
    std::vector<ProductItemData*> offersMainMenu;
    /// Of each of these, a MmUniteOfferButton.
    AssetReference mmOfferButtonItem;
    /// In the order of their tabs.
    std::vector<UniteShopCategoryData*> uniteShopCategories;

    // Some of them, which others open directly.

    UniteShopCategoryData* uniteWeaponsCategory = nullptr;
    UniteShopCategoryData* uniteVehiclesCategory = nullptr;
    UniteShopCategoryData* uniteClothesCategory = nullptr;
    UniteShopCategoryData* uniteCurrencyCategory = nullptr;
    UniteShopCategoryData* softCurrenciesCategory = nullptr;
    UniteShopCategoryData* hardCurrenciesCategory = nullptr;

    /// Behind what has no colour of its own below.
    Color rarityDefaultColor;
    Map<ItemRarity, Color> rarityColors;
    /// All but Dashboard.
    Map<CurrencyType, CurrencyData> currencies;

    const CurrencyData* GetCurrencyData(CurrencyType currency) const { return currencies.Find(currency); }
    Color GetRarityColor(ItemRarity rarity) const { return rarityColors.Get(rarity, rarityDefaultColor); }
};

} // namespace game
