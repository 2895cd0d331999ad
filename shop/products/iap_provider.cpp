/*
 * Grants the contents of a product through the purchase director, between two events. Saving comes
 * before the second event, so its listeners run when the grant has been handed to the save
 * machine.
 */
#include "shop/products/iap_provider.h"

#include "core/saving/save_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "shop/products/products.h"

namespace game
{

void IAPProvider::Purchase(const ProductItemData& productItem, bool reward)
{
    AcceptProduct(productItem, productItem.currency == CurrencyType::Dashboard && !reward);
}

void IAPProvider::AcceptProduct(const ProductItemData& productItem, bool isDashboard)
{
    OnBeforeProductAcceptedEvent.Raise(productItem, isDashboard);
    OnBought(productItem);
    _saveMachine.SaveAll();
    OnAfterProductAcceptedEvent.Raise(productItem, isDashboard);
}

void IAPProvider::OnBought(const ProductItemData& productItem)
{
    const PurchasableObject* shown = nullptr;
    for (const ProductLotData& lot : productItem.lots)
    {
        // Only the first main item that asks to be shown is remembered; extra items aren't
        // considered. Showing waits until all lots have been applied.
        if (!shown && lot.mainItem && lot.mainItem->showsOnBuy())
            shown = lot.mainItem;
        // Either slot of a lot may be empty, and the main item is applied before the extra one.
        for (const PurchasableObject* const item : {lot.mainItem, lot.extraItem})
        {
            if (item)
                _purchaseDirector.Apply(*item);
        }
    }
    // Into his hands, with all that belongs to it.
    if (shown)
        _inventoryMachine.ShowItem(*shown->item);
}

} // namespace game
