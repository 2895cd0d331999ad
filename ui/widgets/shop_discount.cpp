#include "ui/widgets/shop_discount.h"

#include "core/texts/strings.h"
#include "flow/game_play_handler.h"
#include "flow/inventory/items.h"
#include "flow/paycheck_handler.h"

#include <cmath>

namespace game
{

Routine ShopDiscount::Showing()
{
    const Handle<GamePlayHandler>& root = GamePlayHandler::Instance;
    // The advert that makes it cheaper comes and goes.
    for (;;)
    {
        const bool isCheaper = item->hasDiscount && root && root->paycheckHandler().IsDiscountAvailable();
        const int low = isCheaper ? item->discountPrice : item->price;
        // In single precision, which makes 121 of 100.
        const int high = isCheaper ? item->price : int(std::ceil(float(item->price) * FakePriceMultiplier));
        minPriceText->SetText(Strings::FormatMoney(low, false));
        maxPriceText->SetText(Strings::FormatMoney(high, false));
        co_await Seconds(1);
    }
}

REFLECT(ShopDiscount, Component) { FIELDS(ShopDiscount, item, minPriceText, maxPriceText) }

} // namespace game
