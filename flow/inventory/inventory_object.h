#pragma once

#include "flow/inventory/items.h"
#include "platform/base/events.h"

#include <memory>
#include <vector>

namespace game
{

class InventoryObject;

/// One entry of the inventory. Shared, since an amount may take its own slot away and weapons keep theirs.
class InventorySlot : public std::enable_shared_from_this<InventorySlot>
{
public:
    InventorySlot(InventoryObject& owner, ItemObject& item, int amount, bool temporary)
        : _owner(owner), _item(item), _amount(amount), _temporary(temporary)
    {
    }

    /// Changes the amount; a stackable item that may not be empty then leaves the inventory.
    void AddAmount(int value);
    int amount() const { return _amount; }
    ItemObject& item() const { return _item; }
    /// Rented: never saved.
    bool IsTemporary() const { return _temporary; }
    void SetTemporary(bool temporary) { _temporary = temporary; }

private:
    InventoryObject& _owner;
    ItemObject& _item;
    int _amount;
    bool _temporary;
};
using InventorySlotPtr = std::shared_ptr<InventorySlot>;

/// What the player owns, for the length of the run: slots in the order of their creation, at most one for each item.
class InventoryObject : public Asset
{
    REFLECTED(InventoryObject)
public:
    void AddItem(ItemObject& item, int amount);
    void AddItemTemporary(ItemObject& item, int amount);
    /// While saved data is restored.
    void LoadItem(ItemObject& item, int amount);
    void RemoveItemTemporary(const ItemObject& item);
    void RemoveAnyItem(const ItemObject& item);
    void RemoveSlot(const InventorySlotPtr& slot);
    void Clear();
    /// Asks to take the item into the hands.
    void Show(ItemObject& item) { OnShow.Raise(&item); }

    /// Null when there is none.
    InventorySlotPtr GetSlot(const ItemObject& item) const;
    InventorySlotPtr GetSlot(int index) const;
    int GetIndex(const ItemObject& item) const;
    bool HasSlot(const InventorySlotPtr& slot) const;
    const std::vector<InventorySlotPtr>& GetItems() const { return _container; }
    int itemsCount() const { return int(_container.size()); }

    bool HasAnyItem(const ItemObject& item) const { return GetSlot(item) != nullptr; }
    bool HasPersistentItem(const ItemObject& item) const;
    bool HasTemporaryItem(const ItemObject& item) const;
    bool IsTemporaryItem(const ItemObject& item) const { return !HasPersistentItem(item); }

    /// Restoring saved data made the slot.
    Event<InventorySlotPtr> OnLoaded;
    /// Adding made the slot, or a temporary one stays for good now.
    Event<InventorySlotPtr> OnCreated;
    Event<InventorySlotPtr> OnRemoved;
    Event<InventorySlotPtr, int> OnChanged;
    Event<ItemObject*> OnShow;
    /// True while everything goes at once, to be loaded anew.
    bool clearing() const { return _clearing; }

private:
    std::vector<InventorySlotPtr> _container;
    bool _clearing = false;
};

} // namespace game
