#pragma once

#include "flow/inventory/items.h"

#include <string>
#include <vector>

namespace game
{

class ProductItemData;

/// A meal that heals.
class FoodItem : public Asset
{
    REFLECTED(FoodItem)
public:
    WordIDs title = NoText;
    Sprite* sprite = nullptr;
    int price = 0;
    EffectName healEffect = EffectName::YellowWood;
    int healAmount = 0;

    Phrase Title(Game& game) const;
    Phrase Description(Game& game) const;
};

/// What a food stall sells.
class FoodList : public Asset
{
    REFLECTED(FoodList)
public:
    std::vector<ProductItemData*> shopProducts;
};

} // namespace game
