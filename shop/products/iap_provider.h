#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "shop/products/purchase_director.h"

namespace game
{

class ProductItemData;
class SaveMachine;
struct StoreProduct;

/// Everything that the player gets from the shop comes to him this way, however he paid for it.
class IAPProvider
{
public:
    IAPProvider(SaveMachine& saveMachine, InventoryMachine& inventoryMachine, EventMachine& eventMachine,
                PlayerProvider& playerProvider, const InventoryMapperProvider& mapperProvider)
        : _saveMachine(saveMachine), _inventoryMachine(inventoryMachine),
          _purchaseDirector(inventoryMachine, mapperProvider, playerProvider, eventMachine)
    {
    }
    bool isReady() const { return true; }

    /// Grants it without asking for its price. `reward`: an advert paid for it.
    void Purchase(const ProductItemData& productItem, bool reward);

    // The flag is set for a Dashboard product that no advert paid for.

    /// Nothing of it has been granted yet.
    Event<const ProductItemData&, bool> OnBeforeProductAcceptedEvent;
    /// It is his, and saved.
    Event<const ProductItemData&, bool> OnAfterProductAcceptedEvent;
    /// After a purchase for real money, which this game never takes.
    Event<const ProductItemData*, const StoreProduct*> OnProductPurchaseCompleteEvent;

private:
    void AcceptProduct(const ProductItemData& productItem, bool isDashboard);
    void OnBought(const ProductItemData& productItem);

    SaveMachine& _saveMachine;
    InventoryMachine& _inventoryMachine;
    PurchaseDirector _purchaseDirector;
};

} // namespace game
