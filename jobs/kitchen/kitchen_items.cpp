/*
 * Switches carried items between free physics and movement by the kitchen, and hands out the spots
 * on a pizza. A spot given to a piece stays busy until Init prepares the pizza for another order.
 */
#include "jobs/kitchen/kitchen_items.h"

#include "platform/game.h"

#include <algorithm>

namespace game
{

void KitchenItemView::StartMove()
{
    body->SetKinematic(false);
    body->SetDetectsCollisions(true);
    // Comes last, so the item starts from rest whatever speed it had before.
    ResetVelocities();
}

void KitchenItemView::StopMove()
{
    body->SetDetectsCollisions(false);
    body->SetKinematic(true);
}

void KitchenItemView::ResetVelocities()
{
    body->SetVelocity({});
    body->SetAngularVelocity({});
}

const std::vector<Handle<KitchenIngredientPlace>>&
KitchenIngredientPlacesManager::GetAllFree(KitchenIngredientType type)
{
    // The buffer is reused, so the list returned earlier changes with this call.
    _buffer.clear();
    for (const Handle<KitchenIngredientPlace>& place : _places)
    {
        if (place->type == type && std::ranges::find(_busy, place) == _busy.end())
            _buffer.push_back(place);
    }
    return _buffer;
}

// The pieces themselves are not removed here; only their spots become free.
void KitchenMealView::Init()
{
    StopMove();
    _manager.Free();
}

std::optional<KitchenExtraPlace> KitchenMealView::AddExtra(const Handle<Object>& piece, KitchenIngredientType type)
{
    const std::vector<Handle<KitchenIngredientPlace>>& free = _manager.GetAllFree(type);
    if (free.empty())
        return std::nullopt;
    // Picks at random among the free spots of the type. With three spots and one taken, the choice
    // is between two.
    const Handle<KitchenIngredientPlace> place = free[std::size_t(game().random().Index(int(free.size())))];
    _manager.Busy(place);
    return KitchenExtraPlace{piece, place->object()};
}

REFLECT(KitchenItemView, Component) { FIELDS(KitchenItemView, body) }
REFLECT(KitchenIngredientView, KitchenItemView) { FIELDS(KitchenIngredientView, data) }
REFLECT(KitchenPackageView, KitchenItemView) {}
// Registered as ingredientType although the member is called type, so renaming the member must not
// change this key.
REFLECT(KitchenIngredientPlace, Component) { type.Field("ingredientType", &KitchenIngredientPlace::type); }
REFLECT(KitchenMealView, KitchenItemView) { FIELDS(KitchenMealView, places) }

} // namespace game
