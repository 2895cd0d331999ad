#pragma once

#include "flow/inventory/items.h"

#include <string>
#include <vector>

namespace game
{

struct DiscountGiftContentData
{
    REFLECTED(DiscountGiftContentData)
    /// An item, or a skin.
    Asset* mainItem = nullptr;
    int mainCount = 1;
    Asset* extraItem = nullptr;
    int extraCount = 0;
};

/// A card of gifts. What it does not say about itself it takes from its first item.
class DiscountGiftItemData : public Asset
{
    REFLECTED(DiscountGiftItemData)
public:
    Sprite* iconOverride = nullptr;
    WordIDs titleOverride = WordIDs::empty_string;
    ItemRarity rarityOverride = ItemRarity::None;
    std::vector<DiscountGiftContentData> items;

    const Sprite* icon() const;
    WordIDs title() const;
    ItemRarity rarity() const;
    bool IsSingleItem() const { return items.size() == 1; }
    int MainCount() const;
    int ExtraCount() const;

private:
    const ItemObject* firstItem() const;
};

/// What comes with the first purchase during the event.
class DiscountGiftGroupData : public Asset
{
    REFLECTED(DiscountGiftGroupData)
public:
    /// Marks who has received the gifts: he owns it from then on.
    ItemObject* id = nullptr;
    std::vector<DiscountGiftItemData*> giftItems;

    int GetConsumableCount(ConsumableType type) const;
    int GetMoneyValue() const { return GetConsumableCount(ConsumableType::Money); }
    int GetGoldValue() const { return GetConsumableCount(ConsumableType::Gold); }
};

/// How one event looks, and what it gives.
class DiscountOfferGroupData : public Asset
{
    REFLECTED(DiscountOfferGroupData)
public:
    /// By which the remote configuration chooses it.
    std::string id;
    Sprite* icon = nullptr;
    WordIDs title = WordIDs::empty_string;
    // With the percent of the discount in them.
    WordIDs bannerTitle = WordIDs::empty_string;
    WordIDs bannerDescription = WordIDs::empty_string;
    DiscountGiftGroupData* giftsGroup = nullptr;
};

class DiscountOfferServiceData : public Asset
{
    REFLECTED(DiscountOfferServiceData)
public:
    std::vector<DiscountOfferGroupData*> offers;
};

} // namespace game
