/*
 * Builds the offers of a wardrobe from the shop page that sells the same, and picks those a player
 * may see. WhenLoaded makes the items once; GetItems filters a copy on each call, so a new
 * purchase shows in the next list.
 */
#include "shop/soft_shop/soft_shop_data.h"

#include "platform/game.h"
#include "shop/products/shop_data.h"
#include "shop/skins/skin_provider.h"

#include <algorithm>

namespace game::SoftShop
{

void CategoryData::WhenLoaded(Game& game)
{
    icon = category->icon;
    for (const ProductItemData* const product : category->products)
    {
        // A whole outfit hangs here by its pieces.
        const SkinObject* const skin =
            product->lots.size() == 1 ? dynamic_cast<const SkinObject*>(product->lots.front().mainItem->item) : nullptr;
        if (!skin)
            continue;
        ItemData& item = game.assets().Add<ItemData>(product->assetName() + " in the wardrobe");
        item.icon = skin->itemIcon;
        item.price = product->price;
        item.rewarded = product->currency == CurrencyType::Advert;
        item.secret = product->isSecret;
        item.ownedOnly = product->isOwnedVisible || product->currency == CurrencyType::Hard;
        item.content = skin->content;
        items.push_back(&item);
    }
}

std::vector<ItemData*> CategoryDataProvider::GetItems() const
{
    std::vector<ItemData*> items = _category.items;
    std::erase_if(items, [this](const ItemData* item) {
        // The test for a skin comes first, because the ownership check here and the sorting below
        // both read its id.
        return !item->skin() || (item->ownedOnly && !_provider.IsUnlocked(item->skin()->ID()));
    });
    // Stable, so both groups keep their order: a, locked secret b, c becomes a, c, b.
    std::ranges::stable_partition(
        items, [this](const ItemData* item) { return !item->secret || _provider.IsUnlocked(item->skin()->ID()); });
    return items;
}

REFLECT(ItemData, Asset) {}
REFLECT(CategoryData, Asset) { FIELDS(CategoryData, category) }

} // namespace game::SoftShop
