#pragma once

#include "flow/inventory/items.h"

#include <string>
#include <vector>

namespace game
{

class DiscountAttractor;
class DiscountOfferScreenView;
class DiscountWorldBannerView;
class UniteOfferContentItem;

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
    WordIDs titleOverride = NoText;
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

/// What one screen of the event says. Texts have the percent of the discount in them.
class DiscountOfferItemData : public Asset
{
    REFLECTED(DiscountOfferItemData)
public:
    /// For reports.
    std::string id;
    Sprite* image = nullptr;
    WordIDs title = NoText;
    WordIDs subtitle = NoText;
    WordIDs description = NoText;
    WordIDs notice = NoText;
};

/// How one event looks, and what it gives.
class DiscountOfferGroupData : public Asset
{
    REFLECTED(DiscountOfferGroupData)
public:
    /// By which the remote configuration chooses it.
    std::string id;
    Sprite* icon = nullptr;
    WordIDs title = NoText;
    // With the percent of the discount in them.
    WordIDs bannerTitle = NoText;
    WordIDs bannerDescription = NoText;
    DiscountOfferItemData* mainOffer = nullptr;
    DiscountOfferItemData* purchaseOffer = nullptr;
    DiscountGiftGroupData* giftsGroup = nullptr;
    /// The gate, and the sign that tells of it.
    Handle<DiscountAttractor> attractionTemplate;
    Handle<DiscountWorldBannerView> bannerTemplate;
};

class DiscountOfferServiceData : public Asset
{
    REFLECTED(DiscountOfferServiceData)
public:
    Handle<DiscountOfferScreenView> mainScreenTemplate;
    Handle<DiscountOfferScreenView> purchaseScreenTemplate;
    Handle<UniteOfferContentItem> giftTemplate;
    std::vector<DiscountOfferGroupData*> offers;
};

} // namespace game
