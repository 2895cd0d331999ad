/*
 * Declares a label that follows the amount of one item, and a variant that colours it by sign.
 * Enabling only refreshes the text; the owner has to call Init, AddListeners and RemoveListeners
 * itself.
 */
#pragma once

#include "flow/inventory/inventory_object.h"
#include "platform/base/tweens.h"
#include "platform/interface/ui.h"

namespace game
{

class InventoryMachine;

/// Shows how many of an item the player has.
class ItemAmountTextObserver : public Component
{
    REFLECTED(ItemAmountTextObserver)
public:
    const Handle<Label>& GetLabel() const { return _label; }

    void Init(InventoryMachine& inventoryMachine);
    void Refresh();
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    /// At once.
    void SetForce(int amount);
    // Called for each step of a count as well as for amounts set at once, so an override has to
    // write the whole look every time.
    virtual void SetAmountText(int amount);

    void WhenEnabled() override { Refresh(); }

protected:
    Handle<Label> _label;

private:
    /// Counts there while somebody looks.
    void ChangeTo(int amount);
    void OnLoaded(const InventorySlotPtr& slot) { SetForce(slot->amount()); }
    void OnCreated(const InventorySlotPtr& slot) { ChangeTo(slot->amount()); }
    void OnChanged(const InventorySlotPtr& slot, int) { ChangeTo(slot->amount()); }
    // The slot is not asked for its amount here: removal counts down to 0.
    void OnRemoved(const InventorySlotPtr&) { ChangeTo(0); }

    /// Until the inventory is known.
    int _defaultAmount = 0;
    // May be null; then the default amount is shown and no listeners are added.
    ItemObject* _item = nullptr;
    std::string _format = "{0}";
    bool _animated = false;
    /// Seconds.
    float _duration = 0.6f;
    // Not owned, and null until Init.
    InventoryMachine* _inventoryMachine = nullptr;
    // The amount last asked for. The steps of a running count are not stored here.
    int _amount = 0;
    Tween _animation;
    Subscriptions _listeners;
};

/// Red below zero.
class ResourceAmountTextObserver : public ItemAmountTextObserver
{
    REFLECTED(ResourceAmountTextObserver)
public:
    void SetAmountText(int amount) override;
};

} // namespace game
