/*
 * Turns the inventory's events into one test of a single item's amount and raises the scene event
 * when the comparison holds. Loading, creating and changing pass the slot's current amount,
 * removal passes 0. Enabling only subscribes and runs no test itself, so the condition is judged
 * at the next change.
 */
#include "flow/inventory/item_collection_event.h"

namespace game
{

void ItemCollectionEvent::WhenEnabled()
{
    _listeners.Add(inventory->OnChanged, this, &ItemCollectionEvent::OnChanged);
    _listeners.Add(inventory->OnLoaded, this, &ItemCollectionEvent::OnSlot);
    _listeners.Add(inventory->OnCreated, this, &ItemCollectionEvent::OnSlot);
    _listeners.Add(inventory->OnRemoved, this, &ItemCollectionEvent::OnRemoved);
}

void ItemCollectionEvent::OnSlot(InventorySlotPtr slot) { Test(*slot, slot->amount()); }
void ItemCollectionEvent::OnChanged(InventorySlotPtr slot, int) { Test(*slot, slot->amount()); }

void ItemCollectionEvent::OnRemoved(InventorySlotPtr slot)
{
    // What goes only to be loaded anew is still owned.
    if (!inventory->clearing())
        Test(*slot, 0);
}

void ItemCollectionEvent::Test(const InventorySlot& slot, int held)
{
    // Rented slots do not count. One that becomes permanent is announced by OnCreated again and is
    // then tested with its whole amount.
    if (slot.IsTemporary() || &slot.item() != item)
        return;
    const bool meets = comparator == ItemAmountComparator::Less    ? held < amount
                       : comparator == ItemAmountComparator::Great ? held > amount
                                                                   : held == amount;
    if (!meets || (eventTriggerType == EventTriggerType::Once && _triggered))
        return;
    // Set before raising, so that a listener that changes the inventory cannot trigger a Once
    // event again from within.
    _triggered = true;
    collected.Raise();
}

REFLECT(ItemCollectionEvent, Component)
{
    FIELDS(ItemCollectionEvent, inventory, item, amount, collected, comparator, eventTriggerType)
}

} // namespace game
