#include "navigation/navigator/navigation_helper.h"

#include "flow/damage/damage.h"
#include "flow/game_play_handler.h"
#include "jobs/job_interactions.h"
#include "player/health/player_map_limiter.h"
#include "player/player_module.h"
#include "vehicles/vehicle.h"
#include "world/interactions/interactive_pickups.h"

#include <map>
#include <utility>

namespace game
{

namespace
{

using List = std::shared_ptr<TargetList>;

/// Kept for the run; its targets go with each scene.
List& Renew(List& list, const std::string& ruleId)
{
    if (!list)
        list = std::make_shared<TargetList>(ruleId);
    list->Release();
    return list;
}

/// A wreck, or in the sea.
bool IsLost(const Object& vehicle)
{
    const Handle<IDamage> damage = vehicle.Find<IDamage>();
    const Handle<GamePlayHandler>& root = GamePlayHandler::Instance;
    return (damage && damage->IsDead()) || (root && root->player().mapLimiter().IsUnderWater(vehicle.position()));
}

void AddVehicles(TargetList& list, Game& game)
{
    for (const Handle<IEnterablePromoVehicle>& vehicle : SceneObjects::GetSceneObjects<IEnterablePromoVehicle>(game))
    {
        Object& object = dynamic_cast<Component&>(*vehicle).object();
        if (!IsLost(object))
            list.AddTarget(object);
    }
}

bool IsPickupOf(const Handle<Object>& target, int weaponId)
{
    const Handle<InteractiveWeaponTempPickup> pickup = target ? target->Find<InteractiveWeaponTempPickup>() : nullptr;
    return pickup && pickup->activeAndEnabled() && (weaponId == 0 || pickup->Weapon().id == weaponId);
}

} // namespace

List NavigationHelper::GetForPickupWeapon(Game& game, const std::string& ruleId, int weaponId)
{
    static std::map<std::pair<std::string, int>, List> lists;
    List& list = Renew(lists[{ruleId, weaponId}], ruleId);
    list->SetFilter([weaponId](const Handle<Object>& target) { return IsPickupOf(target, weaponId); });
    list->AddTargetsByComponent<InteractiveWeaponTempPickup>(game);
    return list;
}

List NavigationHelper::GetForAnyPickup(Game& game, const std::string& ruleId)
{
    static List kept;
    List& list = Renew(kept, ruleId);
    AddVehicles(*list, game);
    list->AddTargetsByComponent<InteractiveWeaponTempPickup>(game);
    return list;
}

List NavigationHelper::GetForVehicle(Game& game, const std::string& ruleId)
{
    static List kept;
    List& list = Renew(kept, ruleId);
    AddVehicles(*list, game);
    return list;
}

List NavigationHelper::GetForMiniGameType(Game& game, const std::string& ruleId, MiniGameType type)
{
    auto list = std::make_shared<TargetList>(ruleId);
    list->DefaultOptions.Highlight = false;
    // The board is gone when it was switched off from afar.
    const Handle<VacanciesInteraction> board = SceneObjects::GetSceneObject<VacanciesInteraction>(game);
    if (type == MiniGameType::Any && board)
        list->AddTarget(board->object());
    if (type == MiniGameType::Taxi || type == MiniGameType::Ambulance || type == MiniGameType::Hunter)
    {
        for (const Handle<MiniGameInteraction>& entry : SceneObjects::GetSceneObjects<MiniGameInteraction>(game))
        {
            if (entry->miniGameType == type && !IsLost(entry->object()))
                list->AddTarget(entry->object());
        }
    }
    if (board && list->GetVisibleTargets().empty())
    {
        if (const Handle<Object> place = board->GetTransformByType(type))
            list->AddTarget(place);
    }
    return list;
}

} // namespace game
