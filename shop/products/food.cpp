#include "shop/products/food.h"

#include "core/texts/ln.h"
#include "core/texts/strings.h"
#include "shop/products/products.h"

namespace game
{

Phrase FoodItem::Title(Game& game) const { return Ln::Get(game, title); }
Phrase FoodItem::Description(Game& game) const { return Strings::HealthRestore(game, healAmount); }

REFLECT(FoodItem, Asset) { FIELDS(FoodItem, title, sprite, price, healEffect, healAmount) }
REFLECT(FoodList, Asset) { FIELDS(FoodList, shopProducts) }

} // namespace game
