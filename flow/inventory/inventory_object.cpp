/*
 * Keeps owned items as slots in one vector and reports changes through events. Adding and loading
 * look the item up first: a stackable item's slot takes the amount, and an item without a slot
 * gets a new one at the end. AddAmount raises OnChanged and may then call back into RemoveSlot, so
 * whoever changed a slot must check that it is still held. Items are matched by address, not by
 * id.
 */
#include "flow/inventory/inventory_object.h"

#include <algorithm>
#include <limits>

namespace game
{

// The sum is taken in 64 bits and then clamped: 2147483000 plus 1000 becomes 2147483647 instead of
// overflowing.
void InventorySlot::AddAmount(int value)
{
    // Removal drops the container's pointer and listeners may drop theirs; this one keeps the slot
    // alive until the method ends.
    const InventorySlotPtr kept = shared_from_this();
    // Wealth beyond the type stays wealth.
    _amount = int(std::clamp<std::int64_t>(std::int64_t(_amount) + value, std::numeric_limits<int>::min(),
                                           std::numeric_limits<int>::max()));
    _owner.OnChanged.Raise(kept, value);
    // Judged after the listeners ran, since they may change the amount again. With 5 held and -5
    // added, the slot stays at 0 if allowEmpty is set; at -2 it needs allowBelowZero.
    const bool stays = _amount > 0 || (_amount == 0 && _item.allowEmpty) || (_amount < 0 && _item.allowBelowZero);
    if (_item.stackable && !stays)
        _owner.RemoveSlot(kept);
}

void InventoryObject::AddItem(ItemObject& item, int amount)
{
    const InventorySlotPtr slot = GetSlot(item);
    if (!slot)
    {
        _container.push_back(std::make_shared<InventorySlot>(*this, item, item.stackable ? amount : 1, false));
        // The event gets its own pointer, as a listener that adds slots can move the vector's
        // storage.
        OnCreated.Raise(InventorySlotPtr(_container.back()));
        return;
    }
    if (item.stackable)
        slot->AddAmount(amount);
    // Buying what is rented keeps it for good; taking some away does not.
    if (slot->IsTemporary() && amount > 0 && HasSlot(slot))
    {
        // HasSlot was asked first because AddAmount may have just removed the slot.
        slot->SetTemporary(false);
        OnCreated.Raise(slot);
    }
}

void InventoryObject::AddItemTemporary(ItemObject& item, int amount)
{
    if (const InventorySlotPtr slot = GetSlot(item))
    {
        if (item.stackable)
            slot->AddAmount(amount);
        return;
    }
    _container.push_back(std::make_shared<InventorySlot>(*this, item, item.stackable ? amount : 1, true));
    OnCreated.Raise(InventorySlotPtr(_container.back()));
}

void InventoryObject::LoadItem(ItemObject& item, int amount)
{
    if (const InventorySlotPtr slot = GetSlot(item))
    {
        if (item.stackable)
            slot->AddAmount(amount);
        return;
    }
    _container.push_back(std::make_shared<InventorySlot>(*this, item, amount, false));
    OnLoaded.Raise(InventorySlotPtr(_container.back()));
}

void InventoryObject::RemoveItemTemporary(const ItemObject& item)
{
    if (HasTemporaryItem(item))
        RemoveSlot(GetSlot(item));
}

void InventoryObject::RemoveAnyItem(const ItemObject& item) { RemoveSlot(GetSlot(item)); }

void InventoryObject::RemoveSlot(const InventorySlotPtr& slot)
{
    const auto place = std::ranges::find(_container, slot);
    if (!slot || place == _container.end())
        return;
    // The argument may refer to an element of the container, which erase shifts or destroys, so
    // the event uses a copy.
    const InventorySlotPtr removed = *place;
    _container.erase(place);
    OnRemoved.Raise(removed);
}

void InventoryObject::Clear()
{
    _clearing = true;
    // Listeners may change the container, so the loop runs over a copy. The container is emptied
    // last, and they still find the slots in it.
    const std::vector<InventorySlotPtr> slots = _container;
    for (const InventorySlotPtr& slot : slots)
        OnRemoved.Raise(slot);
    _container.clear();
    _clearing = false;
}

InventorySlotPtr InventoryObject::GetSlot(const ItemObject& item) const { return GetSlot(GetIndex(item)); }

InventorySlotPtr InventoryObject::GetSlot(int index) const
{
    // The -1 of GetIndex ends here as null.
    return index >= 0 && index < itemsCount() ? _container[std::size_t(index)] : nullptr;
}

int InventoryObject::GetIndex(const ItemObject& item) const
{
    const auto found = std::ranges::find_if(_container, [&](const auto& slot) { return &slot->item() == &item; });
    return found != _container.end() ? int(found - _container.begin()) : -1;
}

bool InventoryObject::HasSlot(const InventorySlotPtr& slot) const
{
    return std::ranges::find(_container, slot) != _container.end();
}

bool InventoryObject::HasPersistentItem(const ItemObject& item) const
{
    const InventorySlotPtr slot = GetSlot(item);
    return slot && !slot->IsTemporary();
}

bool InventoryObject::HasTemporaryItem(const ItemObject& item) const
{
    const InventorySlotPtr slot = GetSlot(item);
    return slot && slot->IsTemporary();
}

REFLECT(InventoryObject, Asset) {}

} // namespace game
