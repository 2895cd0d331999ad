#pragma once

#include "core/names.h"

#include <string>

namespace game
{

class EventMachine;
class ProductItemData;
class ShopProvider;
class UniteShopCategoryData;

/// The way into the shop, from wherever the source says. It has no screen yet: food is sold over the counter, for
/// everything else the doors are locked, and the player is told so.
class UniteShopProvider
{
public:
    UniteShopProvider(ShopProvider& shopProvider, EventMachine& eventMachine)
        : _shopProvider(shopProvider), _eventMachine(eventMachine)
    {
    }

    void Show(const std::string& source);
    void Show(UniteShopCategoryData&, const std::string& source) { Show(source); }
    void Show(ProductItemData& product, const std::string& source);
    void ShowVehicles(const std::string& source) { Show(source); }
    void ShowWeapons(const std::string& source) { Show(source); }
    /// Where money is sold, for who is short of it.
    void ShowBalance(const std::string& source);

private:
    ShopProvider& _shopProvider;
    EventMachine& _eventMachine;
};

} // namespace game
