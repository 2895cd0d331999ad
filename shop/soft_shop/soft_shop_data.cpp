#include "shop/soft_shop/soft_shop_data.h"

#include "shop/skins/skin_provider.h"

#include <algorithm>

namespace game::SoftShop
{

std::vector<ItemData*> CategoryDataProvider::GetItems() const
{
    std::vector<ItemData*> items = _category.items;
    std::erase_if(items, [](const ItemData* item) { return !item->skin(); });
    std::ranges::stable_partition(
        items, [this](const ItemData* item) { return !item->secret || _provider.IsUnlocked(item->skin()->ID()); });
    return items;
}

REFLECT(ItemData, Asset) { FIELDS(ItemData, icon, price, rewarded, secret, content) }
REFLECT(CategoryData, Asset) { FIELDS(CategoryData, icon, items) }

} // namespace game::SoftShop
