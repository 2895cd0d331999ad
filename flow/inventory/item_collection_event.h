/*
 * Declares a component that watches one item in an inventory and raises a scene event when its
 * amount is less than, greater than or equal to a set number. It listens only while enabled.
 */
#pragma once

#include "flow/inventory/inventory_object.h"
#include "platform/data/bound_event.h"

namespace game
{

ENUMERATION(ItemAmountComparator, Less, Great, Equals)
ENUMERATION(EventTriggerType, Once, Repeat)

/// Raises a scene event when the amount of one item meets a condition.
class ItemCollectionEvent : public Component
{
    REFLECTED(ItemCollectionEvent)
public:
    void WhenEnabled() override;
    void WhenDisabled() override { _listeners.Clear(); }

    InventoryObject* inventory = nullptr;
    ItemObject* item = nullptr;
    int amount = 0;
    BoundEvent<> collected;
    ItemAmountComparator comparator = ItemAmountComparator::Equals;
    EventTriggerType eventTriggerType = EventTriggerType::Once;

private:
    void OnSlot(InventorySlotPtr slot);
    void OnChanged(InventorySlotPtr slot, int delta);
    void OnRemoved(InventorySlotPtr slot);
    void Test(const InventorySlot& slot, int held);

    // Disabling does not reset it: a Once event that was raised stays spent after the component is
    // enabled again.
    bool _triggered = false;
    Subscriptions _listeners;
};

} // namespace game
