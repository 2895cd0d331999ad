/*
 * Names for reflection the fields of the shop's categories, of its currencies and of ShopData. A
 * field added to one of these in the header must be listed here as well if reflection is to know
 * it.
 */
#include "shop/products/shop_data.h"

#include "shop/offers/offer_impression_data.h"
#include "shop/screen/unite_shop_screen.h"

namespace game
{

REFLECT(UniteShopCategoryData, Asset)
{
    FIELDS(UniteShopCategoryData, screenType, title, icon, subcategories, products)
}

// No Asset, so it names no base.
REFLECT_FIELDS(CurrencyData, currency, lowBalanceMessage)

REFLECT(ShopData, Asset)
{
    FIELDS(ShopData, uniteScreenTemplate, uniteCategoryItemTemplate, uniteSubcategoryItemTemplate, uniteProductTemplate,
           uniteOfferTemplate, uniteOfferContentTemplate, uniteOfferContentHeaderTemplate,
           uniteOfferContentListTemplate, uniteParameterHeadlineTemplate, uniteParameterItemTemplate)
    FIELDS(ShopData, singleOfferScreen, singleOffers, offersMainMenu, mmOfferButtonItem, uniteShopCategories,
           uniteWeaponsCategory, uniteVehiclesCategory, uniteClothesCategory, uniteCurrencyCategory,
           softCurrenciesCategory, hardCurrenciesCategory, rarityDefaultColor, rarityColors, currencies)
}

} // namespace game
