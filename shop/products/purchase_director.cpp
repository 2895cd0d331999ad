/*
 * Turns a bought object into something the player has. PurchaseDirector::Apply picks a director by
 * purchasableType, and that one adds to the inventory, hands out clothes, raises health or merely
 * fires an event. Clothes and health go to the player provider before their events are fired, so
 * whoever hears those comes after the change.
 */
#include "shop/products/purchase_director.h"

#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/paycheck_handler.h"
#include "shop/player_provider.h"
#include "shop/products/inventory_mapper_provider.h"
#include "shop/skins/skin_data.h"

#include <algorithm>

namespace game
{

void InventoryPurchaseDirector::Apply(const PurchasableObject& purchasableObject)
{
    _inventoryMachine.AddItem(*purchasableObject.item, purchasableObject.count);
}

void SkinPurchaseDirector::Apply(const PurchasableObject& purchasableObject)
{
    ItemObject& item = *purchasableObject.item;
    // Kits are looked up first. An item that is neither a kit nor a SkinObject gives nothing,
    // without an error.
    if (const SkinKit* const kit = _mapperProvider.GetSkinKitByItemObject(item))
    {
        _inventoryMachine.AddItem(item, 1);
        for (Asset* const element : kit->elements)
            Give(element);
    }
    else if (const auto* const skin = dynamic_cast<const SkinObject*>(&item))
        Give(skin->content);
}

void SkinPurchaseDirector::Give(Asset* element)
{
    auto* const skin = dynamic_cast<ISkinData*>(element);
    if (!skin)
        return;
    _playerProvider.AddSkinItem(skin->ID());
    _eventMachine.FireSkinPurchased(skin);
}

void HealthPurchaseDirector::Apply(const PurchasableObject& purchasableObject)
{
    // In the city the figure hears the event, and its health is what will be saved. In the main menu nobody hears it:
    // there the saved health itself rises.
    const int health = _playerProvider.GetHealth();
    // Health 90 and a count of 30 give 100. The outer max is for health already above FullHealth:
    // 120 stays 120 and doesn't fall to 100.
    _playerProvider.SetHealth(std::max(health, std::min(health + purchasableObject.count, FullHealth)));
    _eventMachine.FireHealthPurchased(purchasableObject.count);
    _eventMachine.FireServicePayed({PaymentService::Health, PaymentType::Simple, purchasableObject.assetName()});
    if (FoodItem* const food = _mapperProvider.GetFoodItemByPurchasableObject(purchasableObject))
        _eventMachine.FireFoodPurchased(food);
}

void BattlePassLevelPurchaseDirector::Apply(const PurchasableObject& purchasableObject)
{
    _eventMachine.FireBattlePassLevelPurchase(purchasableObject.count);
}

void PurchaseDirector::Apply(const PurchasableObject& purchasableObject)
{
    GetDirector(purchasableObject.purchasableType).Apply(purchasableObject);
}

IPurchaseDirector& PurchaseDirector::GetDirector(PurchasableType type)
{
    switch (type)
    {
    case PurchasableType::Skin: return _skin;
    case PurchasableType::Health: return _health;
    case PurchasableType::BattlePassLevel: return _battlePassLevel;
    // Every kind without a case above lands in the inventory, and so does a new one until it gets
    // its own.
    default: return _default;
    }
}

} // namespace game
