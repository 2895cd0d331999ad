#include "shop/shop_interactions.h"

#include "core/start/provider_container.h"
#include "core/texts/ln.h"
#include "flow/game_play_handler.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/paycheck_handler.h"
#include "shop/products/food.h"
#include "shop/products/products.h"
#include "shop/screen/unite_shop_provider.h"

#include <stdexcept>

namespace game
{

// ---- Counters

const Sprite* ShopInteraction::GetIcon() const { return item->icon(); }
Phrase ShopInteraction::GetTitle() const { return item->item->GetNameTranslation(game()); }
int ShopInteraction::GetCount() const { return item->count; }
int ShopInteraction::GetPrice() const { return item->price; }
bool ShopInteraction::ShowCount() const { return item->showCount; }
int ShopInteraction::GetDiscountPrice() const { return item->discountPrice; }

bool ShopInteraction::HasDiscount() const
{
    return item->hasDiscount && GamePlayHandler::Instance &&
           GamePlayHandler::Instance->paycheckHandler().IsDiscountAvailable();
}

bool ShopInteraction::CanBuy() const
{
    return item->item->stackable || !ProviderContainer::Instance ||
           !ProviderContainer::Instance->inventoryMachine().HasPersistentItem(*item->item);
}

void ShopInteraction::Buy()
{
    if (GamePlayHandler::Instance)
        GamePlayHandler::Instance->paycheckHandler().TryPurchaseSimple(*item, Selling());
}

void ShopInteraction::BuyWithDiscount()
{
    if (GamePlayHandler::Instance)
        GamePlayHandler::Instance->paycheckHandler().TryPurchaseWithDiscount(*item, Selling());
}

std::function<void()> ShopInteraction::Selling()
{
    return [counter = Handle<ShopInteraction>(this)] {
        if (counter)
            counter->OnSold();
    };
}

void ShopInteraction::Show(const PurchasableObject& bought)
{
    if (bought.showsOnBuy())
        ProviderContainer::Instance->inventoryMachine().ShowItem(*bought.item);
}

void ShopInteraction::OnSold()
{
    Show(*item);
    onBuy.Raise();
}

void ShopInteraction::ShowProduct(const std::string& source)
{
    if (product && ProviderContainer::Instance)
        ProviderContainer::Instance->uniteShopProvider().Show(*product, source);
}

void ShopExtraInteraction::OnSold()
{
    InventoryMachine& inventory = ProviderContainer::Instance->inventoryMachine();
    if (!inventory.HasPersistentItem(*nonConsumableItem->item))
    {
        inventory.AddItem(*nonConsumableItem->item, 1);
        Show(*nonConsumableItem);
    }
    onBuy.Raise();
}

void PropertyInteraction::WhenEnabled()
{
    WriteSign();
    if (!ProviderContainer::Instance)
        return;
    InventoryState& inventory = ProviderContainer::Instance->inventoryMachine().state();
    _changes.Add(inventory.OnLoaded(*item->item), this, &PropertyInteraction::WriteSign);
    _changes.Add(inventory.OnCreated(*item->item), this, &PropertyInteraction::WriteSign);
}

void PropertyInteraction::WriteSign(const InventorySlotPtr&)
{
    saleSign->SetActive(CanBuy());
    ownedSign->SetActive(!CanBuy());
}

void PropertyInteraction::OnSold()
{
    onBuy.Raise();
    Show(*item);
}

Phrase PropertyInteraction::GetDescription() const { return item->item->GetDescriptionTranslation(game()); }
void PropertyInteraction::ShowProduct() { throw std::logic_error("A property is no product of the shop"); }

// ---- Food

const std::vector<ProductItemData*>& FoodShopInteraction::GetItems() const { return list->shopProducts; }

void FoodShopInteraction::Buy(ProductItemData& item)
{
    if (ProviderContainer::Instance)
        ProviderContainer::Instance->uniteShopProvider().Show(item, placement);
}

REFLECT(ShopInteraction, Component)
{
    FIELDS(ShopInteraction, item, onBuy)
    type.Field("product", &ShopInteraction::product).Optional();
}
REFLECT(ShopExtraInteraction, ShopInteraction) { FIELDS(ShopExtraInteraction, nonConsumableItem) }
REFLECT(PropertyInteraction, ShopInteraction) { FIELDS(PropertyInteraction, onOverview, saleSign, ownedSign) }
REFLECT(FoodShopInteraction, Component) { FIELDS(FoodShopInteraction, list, placement) }

} // namespace game
