#pragma once

#include "flow/event_machine.h"

namespace game
{

/// The way into the shop, from wherever the source says. It has no screen yet: its doors are locked, and the player is
/// told so.
class UniteShopProvider
{
public:
    explicit UniteShopProvider(EventMachine& eventMachine) : _eventMachine(eventMachine) {}

    void Show(const std::string& /*source*/) { _eventMachine.FireFailNotify(WordIDs::notice_locked); }
    void Show(const UniteShopCategoryData&, const std::string& source) { Show(source); }
    void Show(const ProductItemData&, const std::string& source) { Show(source); }
    void ShowVehicles(const std::string& source) { Show(source); }
    void ShowWeapons(const std::string& source) { Show(source); }

private:
    EventMachine& _eventMachine;
};

} // namespace game
