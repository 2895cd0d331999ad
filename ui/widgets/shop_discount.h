#pragma once

#include "core/names.h"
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

    void WhenEnabled() override { StartRoutine(Showing()); }

private:
    Routine Showing();
};

} // namespace game
