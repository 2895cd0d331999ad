/*
 * Works out what the shop displays for a product: an override where one is set, otherwise the
 * value of its first lot. On load it also derives a missing price in soft currency from the lots.
 * Texts are stored as IDs and looked up when asked for.
 */
#include "shop/products/products.h"

#include "core/texts/ln.h"

namespace game
{

Phrase OfferItemData::Title(Game& game) const { return Ln::Get(game, title); }
Phrase OfferItemData::Description(Game& game) const { return Ln::Get(game, description); }
Phrase OfferItemData::Theme(Game& game) const { return Ln::Get(game, theme); }
Phrase OfferItemData::Tag(Game& game) const { return Ln::Get(game, tag); }

Phrase ProductLotData::Title(Game& game) const { return Ln::Get(game, TitleID()); }

Phrase ProductItemData::Title(Game& game) const
{
    // With neither an override nor a lot, NoText itself goes to the lookup below.
    if (titleOverride == NoText && !lots.empty())
        return lots.front().Title(game);
    return Ln::Get(game, titleOverride);
}

const Sprite* ProductItemData::icon() const
{
    if (iconOverride)
        return iconOverride;
    return lots.empty() ? nullptr : lots.front().icon();
}

ItemRarity ProductItemData::rarity() const
{
    if (rarityOverride != ItemRarity::None)
        return rarityOverride;
    // A main item must have its item set, as it is dereferenced unchecked; a missing lot or main
    // item gives None.
    return lots.empty() || !lots.front().mainItem ? ItemRarity::None : lots.front().mainItem->item->rarity;
}

void ProductItemData::WhenLoaded(Game&)
{
    // Zero marks a price that wasn't given. One that is set stays, and other currencies are left
    // as they are.
    if (currency != CurrencyType::Soft || price != 0)
        return;
    // Lots with main items at 300 and 200 give 500. A lot without a main item adds 0, and extra
    // items don't raise the price.
    for (const ProductLotData& lot : lots)
        price += lot.mainItem ? lot.mainItem->price : 0;
}

REFLECT(ProductTimerData, Asset) { FIELDS(ProductTimerData, id, cooldown, limitPerDay) }

REFLECT(OfferItemData, Asset)
{
    FIELDS(OfferItemData, title, description, theme, tag, sprite, cover, valuePercent, isPopular)
}

REFLECT(ProductLotData)
{
    FIELDS(ProductLotData, mainItem)
    type.Field("extraItem", &ProductLotData::extraItem).Optional();
}

REFLECT(ProductItemData, Asset)
{
    FIELDS(ProductItemData, dashboardName, currency, priceText, isNew, isSecret, isOwnedVisible, titleOverride,
           rarityOverride, lots)
    OPTIONAL_FIELDS(ProductItemData, price, priceValue, rewardsUnlockCount, productTimer, iconOverride, offer)
}

} // namespace game
