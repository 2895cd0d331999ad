#pragma once

#include "core/saving/inventory_loader.h"
#include "core/saving/save_machine.h"
#include "flow/inventory/inventory_object.h"

#include <unordered_map>

namespace game
{

/// The inventory and the items with a meaning of their own.
class InventorySettings : public Asset
{
    REFLECTED(InventorySettings)
public:
    InventoryObject* inventory = nullptr;
    /// What every player owns; listed n times it counts n.
    std::vector<ItemObject*> defaultItems;
    /// Every item that saved data may name: all that stand in collections, by id.
    std::vector<ItemObject*> allItems;
    ItemObject* moneyItem = nullptr;
    ItemObject* goldItem = nullptr;
    ItemObject* noAdsItem = nullptr;
    ItemObject* xpItem = nullptr;

    void WhenLoaded(Game& game) override;

    int GetItemAmount(const ItemObject& item) const;
    int GetMoneyAmount() const { return GetItemAmount(*moneyItem); }
    int GetGoldAmount() const { return GetItemAmount(*goldItem); }
    /// Also while it is only rented.
    bool HasNoAds() const { return inventory->HasAnyItem(*noAdsItem); }
    ItemObject* GetById(int id) const;
    int CountOfNonConsumables(NonConsumableType type) const;
};

/// Tells of every change in the inventory, to all and to those who follow one item.
class InventoryState
{
public:
    Event<InventorySlotPtr> OnLoadedEvent;
    Event<InventorySlotPtr> OnSavedEvent;
    Event<InventorySlotPtr> OnCreatedEvent;
    Event<InventorySlotPtr, int> OnChangedEvent;
    Event<InventorySlotPtr> OnRemovedEvent;

    /// The events of one item alone; they come after the general ones.
    EventView<InventorySlotPtr>& OnLoaded(const ItemObject& item) { return _loaded[&item]; }
    EventView<InventorySlotPtr>& OnCreated(const ItemObject& item) { return _created[&item]; }
    EventView<InventorySlotPtr, int>& OnChanged(const ItemObject& item) { return _changed[&item]; }
    EventView<InventorySlotPtr>& OnRemoved(const ItemObject& item) { return _removed[&item]; }

    void TellLoaded(InventorySlotPtr slot);
    void TellSaved(InventorySlotPtr slot) { OnSavedEvent.Raise(slot); }
    void TellCreated(InventorySlotPtr slot);
    void TellChanged(InventorySlotPtr slot, int delta);
    void TellRemoved(InventorySlotPtr slot);

private:
    std::unordered_map<const ItemObject*, Event<InventorySlotPtr>> _loaded;
    std::unordered_map<const ItemObject*, Event<InventorySlotPtr>> _created;
    std::unordered_map<const ItemObject*, Event<InventorySlotPtr, int>> _changed;
    std::unordered_map<const ItemObject*, Event<InventorySlotPtr>> _removed;
};

/// The way to everything the player owns. Spending never tests a balance: who spends tests it first.
class InventoryMachine
{
public:
    InventoryMachine(Storage<InventoryData>& storage, InventorySettings& settings);
    void Dispose();

    InventoryState& state() { return _state; }
    InventoryLoader& loader() { return _loader; }
    InventorySettings& settings() const { return _settings; }

    ItemObject& GetMoneyItem() const { return *_settings.moneyItem; }
    ItemObject& GetXpItem() const { return *_settings.xpItem; }
    int GetMoneyAmount() const { return _settings.GetMoneyAmount(); }
    int GetGoldAmount() const { return _settings.GetGoldAmount(); }
    int GetItemAmount(const ItemObject& item) const { return _settings.GetItemAmount(item); }
    void ChangeMoneyAmount(int delta) { AddItem(*_settings.moneyItem, delta); }
    void ChangeGoldAmount(int delta) { AddItem(*_settings.goldItem, delta); }
    void AddItem(ItemObject& item, int amount) { inventory().AddItem(item, amount); }
    void ChangeAmount(ItemObject& item, int delta) { AddItem(item, delta); }
    void AddItemTemporary(ItemObject& item, int amount) { inventory().AddItemTemporary(item, amount); }
    void RemoveItemTemporary(const ItemObject& item) { inventory().RemoveItemTemporary(item); }
    void RemoveItemAny(const ItemObject& item) { inventory().RemoveAnyItem(item); }
    void ShowItem(ItemObject& item) { inventory().Show(item); }
    bool HasAnyItem(const ItemObject& item) const { return inventory().HasAnyItem(item); }
    bool HasPersistentItem(const ItemObject& item) const { return inventory().HasPersistentItem(item); }
    bool HasTemporaryItem(const ItemObject& item) const { return inventory().HasTemporaryItem(item); }

private:
    InventoryObject& inventory() const { return *_settings.inventory; }
    void OnSaved();

    InventoryState _state;
    InventorySettings& _settings;
    InventoryLoader _loader;
    Subscriptions _listeners;
};

} // namespace game
