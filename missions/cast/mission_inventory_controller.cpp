/*
 * Tops the player up to the amount that a mission asks for and lets the rest of the game react to
 * what was added; the way back empties him of an item.
 */
#include "missions/cast/mission_inventory_controller.h"

#include "flow/event_machine.h"
#include "flow/inventory/inventory_object.h"
#include "shop/products/inventory_mapper_provider.h"
#include "world/streets/manual_spawner_controller.h"
#include "world/units/unit_settings.h"

namespace game
{

void MissionInventoryController::AddToInventory(const ItemCollection& itemCollection)
{
    ItemObject& item = *itemCollection.item;
    const InventorySlotPtr slot = _inventory.GetSlot(item);
    const int missing = itemCollection.amount - (slot ? slot->amount() : 0);
    // With 5 asked and 3 held, 2 are missing. With 5 or more held, nothing is shown, spawned or
    // announced either.
    if (missing <= 0)
        return;
    _inventory.AddItem(item, missing);
    if (item.isFirstPersonItem)
        _inventory.Show(item);
    UnitSettings* const unit = _mapper.GetUnitSettingsByItemObject(item);
    if (unit && unit->unitCategory == UnitCategory::Car)
        _spawner.TrySpawnVehicle(*unit);
    _eventMachine.FireMissionItemPicked(&item, missing);
}

void MissionInventoryController::RemoveFromInventory(const ItemObject& itemObject)
{
    _inventory.RemoveAnyItem(itemObject);
}

} // namespace game
