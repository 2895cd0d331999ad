/*
 * Copies title, icon, price and heal amount from a food's purchase when the asset loads, which is
 * why those aren't among its reflected fields.
 */
#include "shop/products/food.h"

#include "core/texts/ln.h"
#include "core/texts/strings.h"
#include "shop/products/products.h"

namespace game
{

Phrase FoodItem::Title(Game& game) const { return Ln::Get(game, title); }
Phrase FoodItem::Description(Game& game) const { return Strings::HealthRestore(game, healAmount); }

void FoodItem::WhenLoaded(Game&)
{
    if (!purchase)
        return;
    title = purchase->title();
    sprite = purchase->item->itemIcon;
    price = purchase->price;
    // The count of the purchase serves as the health restored: a count of 25 heals 25.
    healAmount = purchase->count;
}

REFLECT(FoodItem, Asset) { FIELDS(FoodItem, purchase, healEffect) }
REFLECT(FoodList, Asset) { FIELDS(FoodList, shopProducts) }

} // namespace game
