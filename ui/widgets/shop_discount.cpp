/*
 * Writes a pair of prices that depends on whether a rewarded advert is available: once when
 * enabled, and again whenever that changes, until WhenDisabled clears the subscription.
 */
#include "ui/widgets/shop_discount.h"

#include "core/adverts/adverts_provider.h"
#include "core/start/provider_container.h"
#include "core/texts/strings.h"
#include "flow/inventory/items.h"

#include <cmath>

namespace game
{

void ShopDiscount::WhenEnabled()
{
    if (ProviderContainer::Instance)
        _adverts.Add(ProviderContainer::Instance->advertsProvider().OnRewardedAvailableChanged, this,
                     &ShopDiscount::WritePrices);
    WritePrices();
}

void ShopDiscount::WritePrices()
{
    // An item of price 50 and discount price 40 shows 40 beside 50 while the advert is there, and
    // otherwise 50 beside 61.
    const bool isCheaper = item->hasDiscount && ProviderContainer::Instance &&
                           ProviderContainer::Instance->advertsProvider().IsRewardedAvailable();
    const int low = isCheaper ? item->discountPrice : item->price;
    // In single precision, which makes 121 of 100.
    const int high = isCheaper ? item->price : int(std::ceil(float(item->price) * FakePriceMultiplier));
    minPriceText->SetText(Strings::FormatMoney(low, false));
    maxPriceText->SetText(Strings::FormatMoney(high, false));
}

REFLECT(ShopDiscount, Component) { FIELDS(ShopDiscount, item, minPriceText, maxPriceText) }

} // namespace game
