#pragma once

#include "platform/data/assets.h"
#include "platform/picture/sprite.h"
#include "shop/skins/skin_data.h"

namespace game
{

class SkinProvider;
class UniteShopCategoryData;

/// A small shop that stands in the world: tabs of categories, and what each of them offers.
namespace SoftShop
{

/// One offer: a piece of clothing that the shop sells, too.
class ItemData : public Asset
{
    REFLECTED(ItemData)
public:
    Sprite* icon = nullptr;
    /// Money.
    int price = 0;
    /// Paid with an advert instead.
    bool rewarded = false;
    /// Not shown before it is unlocked, and listed last.
    bool secret = false;
    /// Listed only for who owns it: it is no longer sold, or costs gold.
    bool ownedOnly = false;
    Asset* content = nullptr;

    /// Null for content that nobody can wear.
    const ISkinData* skin() const { return dynamic_cast<const ISkinData*>(content); }
};

class CategoryData : public Asset
{
    REFLECTED(CategoryData)
public:
    /// The page of the shop that sells the same.
    UniteShopCategoryData* category = nullptr;
    Sprite* icon = nullptr;
    std::vector<ItemData*> items;

    void WhenLoaded(Game& game) override;
};

/// What a category offers this player.
class CategoryDataProvider
{
public:
    CategoryDataProvider(const CategoryData& category, const SkinProvider& provider)
        : _category(category), _provider(provider)
    {
    }
    const Sprite* GetIcon() const { return _category.icon; }
    std::vector<ItemData*> GetItems() const;

private:
    const CategoryData& _category;
    const SkinProvider& _provider;
};

} // namespace SoftShop
} // namespace game
