#pragma once

#include "core/names.h"

#include <string>

namespace game
{

class EventMachine;
class InventoryMachine;
class ProductItemData;
class UniteShopCategoryData;

/// The way into the shop, from wherever the source says. It has no screen yet: food is sold over the counter, for
/// everything else the doors are locked, and the player is told so.
class UniteShopProvider
{
public:
    UniteShopProvider(EventMachine& eventMachine, InventoryMachine& inventoryMachine)
        : _eventMachine(eventMachine), _inventoryMachine(inventoryMachine)
    {
    }

    void Show(const std::string& source);
    void Show(const UniteShopCategoryData&, const std::string& source) { Show(source); }
    void Show(const ProductItemData& product, const std::string& source);
    void ShowVehicles(const std::string& source) { Show(source); }
    void ShowWeapons(const std::string& source) { Show(source); }
    /// Where money is sold, for who is short of it.
    void ShowBalance(const std::string& source);

private:
    EventMachine& _eventMachine;
    InventoryMachine& _inventoryMachine;
};

} // namespace game
