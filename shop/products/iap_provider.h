#pragma once

#include "core/names.h"
#include "platform/base/events.h"

namespace game
{

class ProductItemData;
struct StoreProduct;

/// Grants what is bought. Nothing is for sale yet, so nothing raises its event.
class IAPProvider
{
public:
    bool isReady() const { return true; }

    /// After a purchase in the phone's store, not one for the game's own money, gold or adverts.
    Event<const ProductItemData*, const StoreProduct*> OnProductPurchaseCompleteEvent;
};

} // namespace game
