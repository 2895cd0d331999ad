#pragma once

#include "flow/inventory/items.h"

#include <string>
#include <vector>

namespace game
{

class ProductItemData;

/// A meal that heals, as missions ask for it. All but its effect is that of what is sold.
class FoodItem : public Asset
{
    REFLECTED(FoodItem)
public:
    PurchasableObject* purchase = nullptr;
    WordIDs title = NoText;
    Sprite* sprite = nullptr;
    int price = 0;
    EffectName healEffect = EffectName::YellowWood;
    int healAmount = 0;

    Phrase Title(Game& game) const;
    Phrase Description(Game& game) const;
    void WhenLoaded(Game& game) override;
};

/// What a food stall sells.
class FoodList : public Asset
{
    REFLECTED(FoodList)
public:
    std::vector<ProductItemData*> shopProducts;
};

} // namespace game
