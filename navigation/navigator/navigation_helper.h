#pragma once

#include "core/saving/result_records.h"
#include "navigation/navigator/target_list.h"

namespace game
{

/// Lists of what the city has of a kind, for who wants to guide the player to the nearest of it. Each list is named by
/// the rule that asks for it.
class NavigationHelper
{
public:
    /// Weapons that are lent; any for the id 0. One list for each weapon and rule.
    static std::shared_ptr<TargetList> GetForPickupWeapon(Game& game, const std::string& ruleId, int weaponId);
    // One list for the whole run, under the first name that it gets, with what there is by now.
    static std::shared_ptr<TargetList> GetForAnyPickup(Game& game, const std::string& ruleId);
    static std::shared_ptr<TargetList> GetForVehicle(Game& game, const std::string& ruleId);

    /// Vehicles of a job; its place when there are none to be seen.
    static std::shared_ptr<TargetList> GetForMiniGameType(Game& game, const std::string& ruleId, MiniGameType type);
    template <class T>
    static std::shared_ptr<TargetList> GetForAnyComponent(Game& game, const std::string& ruleId)
    {
        auto list = std::make_shared<TargetList>(ruleId);
        list->AddTargetsByComponent<T>(game);
        return list;
    }
};

} // namespace game
