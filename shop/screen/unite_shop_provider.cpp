#include "shop/screen/unite_shop_provider.h"

#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/paycheck_handler.h"
#include "shop/products/products.h"

namespace game
{

void UniteShopProvider::Show(const std::string& /*source*/) { _eventMachine.FireFailNotify(WordIDs::notice_locked); }

void UniteShopProvider::ShowBalance(const std::string& /*source*/) { _eventMachine.FireNotEnoughMoney(); }

void UniteShopProvider::Show(const ProductItemData& product, const std::string& source)
{
    const PurchasableObject* const food = product.lots.empty() ? nullptr : product.lots.front().mainItem;
    if (!food || food->purchasableType != PurchasableType::Health)
        return Show(source);
    if (_inventoryMachine.GetMoneyAmount() < food->price)
        return _eventMachine.FireNotEnoughMoney();
    _inventoryMachine.ChangeMoneyAmount(-food->price);
    _eventMachine.FireHealthPurchased(food->count);
    _eventMachine.FireServicePayed({PaymentService::Health, PaymentType::Simple, food->assetName()});
}

} // namespace game
