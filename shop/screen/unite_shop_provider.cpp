#include "shop/screen/unite_shop_provider.h"

#include "flow/event_machine.h"
#include "shop/products/shop_provider.h"

namespace game
{

void UniteShopProvider::Show(const std::string& /*source*/) { _eventMachine.FireFailNotify(WordIDs::notice_locked); }

void UniteShopProvider::ShowBalance(const std::string& /*source*/) { _eventMachine.FireNotEnoughMoney(); }

void UniteShopProvider::Show(ProductItemData& product, const std::string& source)
{
    const PurchasableObject* const food = product.lots.empty() ? nullptr : product.lots.front().mainItem;
    if (!food || food->purchasableType != PurchasableType::Health)
        return Show(source);
    if (_shopProvider.PurchaseProductByCurrency(product) == PurchaseResponse::BalanceIsLow)
        _eventMachine.FireNotEnoughMoney();
}

} // namespace game
