#include "shop/products/products.h"

namespace game
{

REFLECT_FIELDS(ProductLotData, mainItem)
REFLECT(ProductItemData, Asset) { FIELDS(ProductItemData, lots) }
REFLECT(FoodList, Asset) { FIELDS(FoodList, shopProducts) }
REFLECT(UniteShopCategoryData, Asset) { FIELDS(UniteShopCategoryData, title, products) }

} // namespace game
