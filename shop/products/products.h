#pragma once

#include "flow/inventory/items.h"

#include <vector>

namespace game
{

struct ProductLotData
{
    REFLECTED(ProductLotData)
    PurchasableObject* mainItem = nullptr;
};

/// Something that the shop sells.
class ProductItemData : public Asset
{
    REFLECTED(ProductItemData)
public:
    std::vector<ProductLotData> lots;
};

/// What a food stall sells.
class FoodList : public Asset
{
    REFLECTED(FoodList)
public:
    std::vector<ProductItemData*> shopProducts;
};

/// A page of the shop.
class UniteShopCategoryData : public Asset
{
    REFLECTED(UniteShopCategoryData)
public:
    WordIDs title = WordIDs::empty_string;
    std::vector<ProductItemData*> products;
};

} // namespace game
