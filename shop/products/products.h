#pragma once

#include "flow/inventory/items.h"
#include "shop/products/shop_product_names.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game
{

/// How a product is paid.
ENUMERATION(CurrencyType,
            /// Not at all in the game: it is granted when the player takes it.
            Dashboard,
            /// Money.
            Soft,
            /// Gold.
            Hard,
            /// One advert that is watched to its end.
            Advert)

/// How often something may be had.
class ProductTimerData : public Asset
{
    REFLECTED(ProductTimerData)
public:
    /// Of the timer and of the counter of the day.
    std::string id;
    /// Seconds.
    std::int64_t cooldown = 0;
    /// 0 for as often as one likes.
    int limitPerDay = 0;

    bool HasLimitPerDay() const { return limitPerDay > 0; }
};

/// How a product presents itself as an offer.
class OfferItemData : public Asset
{
    REFLECTED(OfferItemData)
public:
    WordIDs title = NoText;
    WordIDs description = NoText;
    WordIDs theme = NoText;
    WordIDs tag = NoText;
    /// Shown large in the shop and small in the main menu.
    AssetReference sprite;
    /// Fills the screen of a single offer.
    AssetReference cover;
    int valuePercent = 0;
    bool isPopular = false;

    Phrase Title(Game& game) const;
    Phrase Description(Game& game) const;
    Phrase Theme(Game& game) const;
    Phrase Tag(Game& game) const;
};

/// A part of a product: an item, and what comes with it, such as rounds for a weapon.
struct ProductLotData
{
    REFLECTED(ProductLotData)
    PurchasableObject* mainItem = nullptr;
    PurchasableObject* extraItem = nullptr;

    bool HasExtra() const { return extraItem != nullptr; }
    WordIDs TitleID() const { return mainItem ? mainItem->title() : NoText; }
    Phrase Title(Game& game) const;
    const Sprite* icon() const { return mainItem ? mainItem->icon() : nullptr; }
};

/// Something that the shop sells.
class ProductItemData : public Asset
{
    REFLECTED(ProductItemData)
public:
    ShopProductNames dashboardName = ShopProductNames::none;
    CurrencyType currency = CurrencyType::Dashboard;
    /// In money or gold. Without one in the data it costs money, as much as what is in it.
    int price = 0;
    /// What a Dashboard product shows as its price, as text and as number. Nobody ever pays it.
    std::string priceText;
    double priceValue = 0;
    bool isNew = false;
    /// Not shown as it is until the player owns it.
    bool isSecret = false;
    /// Clothes that are listed only for who owns them.
    bool isOwnedVisible = false;
    ProductTimerData* productTimer = nullptr;
    /// Adverts that give it away in place of its price; 0 for a product that has none.
    int rewardsUnlockCount = 0;
    // In place of what the first lot shows.
    Sprite* iconOverride = nullptr;
    WordIDs titleOverride = NoText;
    ItemRarity rarityOverride = ItemRarity::None;
    OfferItemData* offer = nullptr;
    std::vector<ProductLotData> lots;

    Phrase Title(Game& game) const;
    const Sprite* icon() const;
    ItemRarity rarity() const;
    bool IsLegendary() const { return rarity() == ItemRarity::Legendary; }
    bool IsOffer() const { return offer != nullptr; }
    bool HasTimer() const { return productTimer != nullptr; }
    bool HasUnlock() const { return RewardsUnlockCount() > 0; }
    /// 0 for what is paid by an advert anyway.
    int RewardsUnlockCount() const { return currency == CurrencyType::Advert ? 0 : rewardsUnlockCount; }
    void WhenLoaded(Game& game) override;
};

} // namespace game
