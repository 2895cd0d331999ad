#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/interface/ui.h"

namespace game
{

class PurchasableObject;

/// The price of a thing for sale in the world, beside a higher one that is crossed out.
class ShopDiscount : public Component
{
    REFLECTED(ShopDiscount)
public:
    static constexpr float FakePriceMultiplier = 1.2f;

    PurchasableObject* item = nullptr;
    Handle<Label> minPriceText;
    Handle<Label> maxPriceText;

    void WhenEnabled() override;
    void WhenDisabled() override { _adverts.Clear(); }

private:
    void WritePrices();

    /// What makes it cheaper comes and goes.
    Subscriptions _adverts;
};

} // namespace game
