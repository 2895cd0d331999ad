#include "flow/inventory/inventory_machine.h"

#include "core/helpers/twins.h"
#include "platform/game.h"

#include <algorithm>

namespace game
{
namespace
{

template <class Events, class... Args>
void TellItem(Events& events, const InventorySlotPtr& slot, Args... args)
{
    const auto found = events.find(&slot->item());
    if (found != events.end())
        found->second.Raise(slot, args...);
}

} // namespace

void InventorySettings::WhenLoaded(Game& game)
{
    allItems = game.assets().All<ItemObject>();
    std::ranges::stable_sort(allItems, {}, &ItemObject::id);
    ReportTwins(game.log(), allItems, &ItemObject::id);
}

int InventorySettings::GetItemAmount(const ItemObject& item) const
{
    const InventorySlotPtr slot = inventory->GetSlot(item);
    return slot ? slot->amount() : 0;
}

ItemObject* InventorySettings::GetById(int id) const
{
    const auto found = std::ranges::find(allItems, id, &ItemObject::id);
    return found != allItems.end() ? *found : nullptr;
}

int InventorySettings::CountOfNonConsumables(NonConsumableType type) const
{
    return int(std::ranges::count_if(inventory->GetItems(), [&](const InventorySlotPtr& slot) {
        const auto* const item = dynamic_cast<const NonConsumableObject*>(&slot->item());
        return item && item->nonConsumableType == type;
    }));
}

void InventoryState::TellLoaded(InventorySlotPtr slot)
{
    OnLoadedEvent.Raise(slot);
    TellItem(_loaded, slot);
}

void InventoryState::TellCreated(InventorySlotPtr slot)
{
    OnCreatedEvent.Raise(slot);
    TellItem(_created, slot);
}

void InventoryState::TellChanged(InventorySlotPtr slot, int delta)
{
    OnChangedEvent.Raise(slot, delta);
    TellItem(_changed, slot, delta);
}

void InventoryState::TellRemoved(InventorySlotPtr slot)
{
    OnRemovedEvent.Raise(slot);
    TellItem(_removed, slot);
}

InventoryMachine::InventoryMachine(Storage<InventoryData>& storage, InventorySettings& settings)
    : _settings(settings), _loader(storage, settings)
{
    _listeners.Add(storage.OnSavedEvent, this, &InventoryMachine::OnSaved);
    _listeners.Add(inventory().OnLoaded, &_state, &InventoryState::TellLoaded);
    _listeners.Add(inventory().OnCreated, &_state, &InventoryState::TellCreated);
    _listeners.Add(inventory().OnChanged, &_state, &InventoryState::TellChanged);
    _listeners.Add(inventory().OnRemoved, &_state, &InventoryState::TellRemoved);
    _loader.AddListeners();
}

void InventoryMachine::Dispose()
{
    _listeners.Clear();
    _loader.RemoveListeners();
}

void InventoryMachine::OnSaved()
{
    const std::vector<InventorySlotPtr> slots = inventory().GetItems();
    for (const InventorySlotPtr& slot : slots)
    {
        if (!slot->IsTemporary())
            _state.TellSaved(slot);
    }
}

REFLECT(InventorySettings, Asset)
{
    FIELDS(InventorySettings, inventory, defaultItems, moneyItem, goldItem, noAdsItem, xpItem)
}

} // namespace game
