/*
 * Rebuilds the live inventory from the record when the scene is updated, and the record from the
 * live inventory just before a save. Both ways end with an event that hands the record to further
 * listeners, so they see it after this class has done its part.
 */
#include "core/saving/inventory_loader.h"

#include "flow/inventory/inventory_machine.h"
#include "flow/records.h"

#include <algorithm>

namespace game
{

void InventoryLoader::AddListeners()
{
    _listeners.Add(_storage.OnBeforeSaveEvent, this, &InventoryLoader::OnBeforeSave);
    _listeners.Add(_storage.OnUpdateAfterLoadingEvent, this, &InventoryLoader::OnUpdateAfterLoading);
}

void InventoryLoader::OnUpdateAfterLoading()
{
    const std::shared_ptr<InventoryData> data = _storage.GetData();
    InventoryObject& inventory = *_settings.inventory;
    inventory.Clear();

    InventoryDictionary defaults;
    // A default item listed three times counts as 3. Defaults only fill ids the record lacks, so a
    // stored amount is not raised.
    for (const ItemObject* const item : _settings.defaultItems)
        ++defaults[item->id];
    for (const auto& [id, count] : defaults)
    {
        if (!data->inventory.Contains(id))
            data->inventory.Add(id, count);
    }
    for (const auto& [id, amount] : data->inventory)
    {
        // An id the settings do not know is skipped, and the others still load.
        if (ItemObject* const item = _settings.GetById(id))
            inventory.LoadItem(*item, amount);
    }

    // If the record's default item is not among its items, the first first-person item held takes
    // its place. Without one the old id stays.
    if (inventory.itemsCount() > 0 && !data->inventory.Contains(data->defaultItemId))
    {
        const auto held = std::ranges::find_if(
            inventory.GetItems(), [](const InventorySlotPtr& slot) { return slot->item().isFirstPersonItem; });
        if (held != inventory.GetItems().end())
            data->defaultItemId = (*held)->item().id;
    }
    OnDeserialize.Raise(*data);
    // Shown after the event, because its listeners get the record to change and may still set
    // another default item.
    if (ItemObject* const item = data->defaultItemId > 0 ? _settings.GetById(data->defaultItemId) : nullptr)
        inventory.Show(*item);
}

void InventoryLoader::OnBeforeSave()
{
    const std::shared_ptr<InventoryData> data = _storage.GetData();
    data->Clear();
    for (const InventorySlotPtr& slot : _settings.inventory->GetItems())
    {
        if (!slot->IsTemporary())
            data->IncrementAmount(slot->item().id, slot->amount());
    }
    OnSerialize.Raise(*data);
}

} // namespace game
