/*
 * Gives one piece of reward content by offering it to a list of appliers in turn. Each tests the
 * runtime type of the asset, and the first that returns true ends the search.
 */
#include "progression/rewards/gifts_applier.h"

#include "flow/inventory/inventory_machine.h"
#include "shop/player_provider.h"
#include "shop/skins/skin_data.h"

#include <stdexcept>

namespace game
{

bool SkinApplier::Apply(Asset* data, int /*count*/, bool /*instantShow*/)
{
    const auto* const skin = dynamic_cast<const ISkinData*>(data);
    // The count plays no part: a skin line with count 3 still makes one AddSkinItem call.
    if (skin)
        _playerProvider.AddSkinItem(skin->ID());
    return skin;
}

bool InventoryApplier::Apply(Asset* data, int count, bool instantShow)
{
    auto* const item = dynamic_cast<ItemObject*>(data);
    if (!item)
        return false;
    _inventoryMachine.AddItem(*item, count);
    if (item->isFirstPersonItem && instantShow)
        _inventoryMachine.ShowItem(*item);
    return true;
}

GiftsApplier::GiftsApplier(InventoryMachine& inventoryMachine, PlayerProvider& playerProvider)
{
    // The order matters only for an asset that passes both casts: it would go to the skin applier
    // alone.
    _appliers.push_back(std::make_unique<SkinApplier>(playerProvider));
    _appliers.push_back(std::make_unique<InventoryApplier>(inventoryMachine));
}

void GiftsApplier::Apply(Asset* data, int count, bool instantShow)
{
    for (const std::unique_ptr<IGiftApply>& applier : _appliers)
    {
        if (applier->Apply(data, count, instantShow))
            return;
    }
    // A null asset ends here too, as it fails both casts.
    throw std::logic_error("Gift Applier is not found");
}

} // namespace game
