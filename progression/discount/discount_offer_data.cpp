#include "progression/discount/discount_offer_data.h"

#include "progression/discount/discount_offer_handler.h"
#include "progression/discount/discount_offer_screen.h"
#include "shop/screen/unite_items.h"

namespace game
{

const ItemObject* DiscountGiftItemData::firstItem() const
{
    return items.empty() ? nullptr : dynamic_cast<const ItemObject*>(items.front().mainItem);
}

const Sprite* DiscountGiftItemData::icon() const
{
    const ItemObject* const item = firstItem();
    return iconOverride || !item ? iconOverride : item->itemIcon;
}

WordIDs DiscountGiftItemData::title() const
{
    const ItemObject* const item = firstItem();
    return titleOverride != NoText || !item ? titleOverride : item->itemNameID;
}

ItemRarity DiscountGiftItemData::rarity() const
{
    const ItemObject* const item = firstItem();
    return rarityOverride != ItemRarity::None || !item ? rarityOverride : item->rarity;
}

int DiscountGiftItemData::MainCount() const
{
    int sum = 0;
    for (const DiscountGiftContentData& content : items)
        sum += content.mainCount;
    return sum;
}

int DiscountGiftItemData::ExtraCount() const
{
    int sum = 0;
    for (const DiscountGiftContentData& content : items)
        sum += content.extraCount;
    return sum;
}

int DiscountGiftGroupData::GetConsumableCount(ConsumableType type) const
{
    const auto count = [type](const Asset* item, int amount) {
        const auto* const consumable = dynamic_cast<const ConsumableObject*>(item);
        return consumable && consumable->consumableType == type ? amount : 0;
    };
    int sum = 0;
    for (const DiscountGiftItemData* const gift : giftItems)
    {
        for (const DiscountGiftContentData& content : gift->items)
            sum += count(content.mainItem, content.mainCount) + count(content.extraItem, content.extraCount);
    }
    return sum;
}

REFLECT(DiscountGiftContentData)
{
    FIELDS(DiscountGiftContentData, mainItem, mainCount, extraCount)
    type.Field("extraItem", &DiscountGiftContentData::extraItem).Optional();
}

REFLECT(DiscountGiftItemData, Asset)
{
    type.Field("icon", &DiscountGiftItemData::iconOverride).Optional();
    type.Field("title", &DiscountGiftItemData::titleOverride);
    type.Field("rarity", &DiscountGiftItemData::rarityOverride);
    FIELDS(DiscountGiftItemData, items)
}

REFLECT(DiscountGiftGroupData, Asset) { FIELDS(DiscountGiftGroupData, id, giftItems) }

REFLECT(DiscountOfferItemData, Asset) { FIELDS(DiscountOfferItemData, id, image, title, subtitle, description, notice) }

REFLECT(DiscountOfferGroupData, Asset)
{
    FIELDS(DiscountOfferGroupData, id, icon, title, bannerTitle, bannerDescription, mainOffer, purchaseOffer,
           giftsGroup, attractionTemplate, bannerTemplate)
}

REFLECT(DiscountOfferServiceData, Asset)
{
    FIELDS(DiscountOfferServiceData, mainScreenTemplate, purchaseScreenTemplate, giftTemplate, offers)
}

} // namespace game
