#pragma once

#include "flow/inventory/items.h"

namespace game
{

class EventMachine;
class InventoryMapperProvider;
class InventoryObject;
class ManualSpawnerController;

/// What missions give the player, and what they take from him.
class MissionInventoryController
{
public:
    MissionInventoryController(ManualSpawnerController& spawner, const InventoryMapperProvider& mapper,
                               InventoryObject& inventory, EventMachine& eventMachine)
        : _spawner(spawner), _mapper(mapper), _inventory(inventory), _eventMachine(eventMachine)
    {
    }

    /// As many as he lacks. What can be held comes into his hands, a vehicle to his side.
    void AddToInventory(const ItemCollection& itemCollection);
    /// All that he has of it.
    void RemoveFromInventory(const ItemObject& itemObject);

private:
    ManualSpawnerController& _spawner;
    const InventoryMapperProvider& _mapper;
    InventoryObject& _inventory;
    EventMachine& _eventMachine;
};

} // namespace game
