/*
 * Counts victims and broken things for quests that may ask for a weapon, a vehicle or a kind of
 * target. Both trackers hear of deeds through events, filter them by the rule, and let
 * IsDeedOfPlayer decide whether the player did it in the way asked. Guide leads first to the means
 * that the rule wants and, for things to break, then on to the things themselves. Subscriptions
 * made in Track go to _listeners, those made for guidance to _guidance.
 */
#include "progression/quests/trackers/fight_trackers.h"

#include "core/saving/world_id.h"
#include "core/texts/ln.h"
#include "flow/damage/destructible.h"
#include "flow/damage/physics_handler.h"
#include "flow/game_play_handler.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/world_markers.h"
#include "navigation/navigator/navigation_helper.h"
#include "navigation/navigator/navigator_module.h"
#include "player/weapons/item_manager.h"
#include "progression/quests/quest_context.h"
#include "world/groups/static_spawners.h"
#include "world/wanted/victims_handler.h"

namespace game
{

namespace
{

/// The player has done it, and in the way that the rule wants. Who drives holds no weapon.
template <class TRule>
bool IsDeedOfPlayer(const QuestContext& context, const TRule& rule, const Handle<Object>& actor)
{
    // A weapon counts only while he isn't driving and a vehicle only while he is, so a rule that
    // sets both can never be met.
    const bool isDriving = context.playerHandler.IsDriver();
    return context.playerHandler.IsRelatesToPlayer(actor) && (!rule.useVehicle || isDriving) &&
           (!rule.weapon || (!isDriving && context.itemManager.GetWeapon() == rule.weapon));
}

} // namespace

// ---- Victims

Phrase QuestKillerTracker::GetTitle() const
{
    // The weapon's name goes to the text after the target count; QuestDestroyTracker passes the
    // name alone.
    return rule().weapon
               ? Ln::Get(_game, rule().title, GetProgress().GetTargetCount(), rule().weapon->GetNameTranslation(_game))
               : BaseQuestTracker::GetTitle();
}

const Sprite* QuestKillerTracker::GetExtraIcon() const { return rule().weapon ? rule().weapon->itemIcon : nullptr; }

bool QuestKillerTracker::HasTargetContext() const
{
    // A weapon already in the inventory needs no search, so such a rule has a target only if its
    // group was activated in Track.
    return rule().useVehicle || (rule().weapon && !context().inventoryMachine.HasAnyItem(*rule().weapon)) ||
           _groupTransform;
}

void QuestKillerTracker::Track()
{
    StaticSpawners* const spawners = context().gamePlayHandler.staticSpawners();
    // Set anew on each Track, and empty if the rule names no group or there are no spawners;
    // HasTargetContext and Guide rely on it.
    _groupTransform = rule().group && spawners ? spawners->gangsters().ActivateGroup(*rule().group) : Handle<Object>();
    _listeners.Add(
        context().victimsHandler.OnVictimDetected.Subscribe([this](IRoleVictim& victim) { OnVictim(victim); }));
}

void QuestKillerTracker::OnVictim(const IRoleVictim& victim)
{
    // The flags decide whether a kind is compared at all, since the default values are real kinds
    // and can't stand for any.
    if (rule().useUnitCategory && victim.GetUnitCategory() != rule().unitCategory)
        return;
    if (rule().useUnitType && victim.GetUnitType() != rule().unitType)
        return;
    if (IsDeedOfPlayer(context(), rule(), victim.GetLastAttacker()))
        Increment(1);
}

void QuestKillerTracker::Guide()
{
    // One aim at a time: vehicle before weapon before group, so a group is marked only if the rule
    // asks for neither of the others.
    if (rule().useVehicle)
        return GuideToVehicle();
    if (rule().weapon)
    {
        NavigatorModule& navigator = context().navigator;
        InventoryState& inventory = context().inventoryMachine.state();
        Navigate(NavigationHelper::GetForPickupWeapon(_game, GetRuleId(), rule().weapon->id));
        // Guidance to the weapon is switched off once the player gets it and on again when it's
        // gone.
        _guidance.Add(inventory.OnCreated(*rule().weapon).Subscribe([&navigator](const InventorySlotPtr&) {
            navigator.Disable();
        }));
        _guidance.Add(inventory.OnRemoved(*rule().weapon).Subscribe([&navigator](const InventorySlotPtr&) {
            navigator.Enable();
        }));
    }
    else if (_groupTransform)
    {
        const auto place = std::make_shared<TargetList>(GetRuleId());
        place->AddTarget(_groupTransform, {.MarkerType = MapMarkerType::Target, .Radius = 30});
        Navigate(place);
    }
}

// ---- Things that break

Phrase QuestDestroyTracker::GetTitle() const
{
    return rule().weapon ? Ln::Get(_game, rule().title, rule().weapon->GetNameTranslation(_game))
                         : BaseQuestTracker::GetTitle();
}

const Sprite* QuestDestroyTracker::GetExtraIcon() const { return rule().weapon ? rule().weapon->itemIcon : nullptr; }

void QuestDestroyTracker::Track()
{
    _listeners.Add(context().physicsHandler.OnObjectDestroyed.Subscribe(
        [this](const Handle<Object>& actor, Destructible& destroyed) { OnObjectDestroyed(actor, destroyed); }));
}

void QuestDestroyTracker::OnObjectDestroyed(const Handle<Object>& actor, Destructible& destroyed)
{
    const Handle<TagsBinder> tags = destroyed.object().Find<TagsBinder>();
    if (!tags || !tags->Contains(rule().destructibleTag))
        return;
    // Stands before the check of the actor: a thing broken by someone else adds no progress, but
    // it's no target any more either.
    if (IsUserTarget())
    {
        NavigatorModule& navigator = context().navigator;
        navigator.NavigateNext({}, navigator.IsCurrentTarget(destroyed.object()));
        // The list holds what was near when it was made.
        if (!navigator.IsEnabled())
            Search();
    }
    if (IsDeedOfPlayer(context(), rule(), actor))
        Increment(1);
}

void QuestDestroyTracker::Search()
{
    if (!_itemsTargetList)
    {
        // Made once and reused. The filter holds a reference to the rule's tag, so the rule must
        // outlive the list. It tests a target for being empty before it looks at its components.
        _itemsTargetList =
            std::make_shared<TargetList>(GetRuleId(), [&tag = rule().destructibleTag](const Handle<Object>& target) {
                const Handle<TagsBinder> tags = target ? target->Find<TagsBinder>() : nullptr;
                return tags && tags->Contains(tag) && !target->Find<Destructible>()->IsDestroyed();
            });
    }
    // Since the last time the city may have been loaded anew.
    _itemsTargetList->Release();
    _itemsTargetList->AddTargetsByComponent<Destructible>(_game);
    Navigate(_itemsTargetList);
}

void QuestDestroyTracker::Guide()
{
    const auto search = [this](const auto&...) { Search(); };
    if (rule().useVehicle)
    {
        ExplorationState& exploration = context().playerMachine.explorationState();
        // Subscribed before the early return, so that getting in later starts the search and
        // leaving leads back to a vehicle.
        _guidance.Add(exploration.OnDrivingEvent.Subscribe(search));
        _guidance.Add(exploration.OnTryLeaveVehicleEvent.Subscribe([this](VehicleExitReason) { NavigateToVehicle(); }));
        if (!context().playerHandler.GetCurrentVehicle())
            return NavigateToVehicle();
    }
    else if (rule().weapon)
    {
        const auto findWeapon = [this](const auto&...) {
            Navigate(NavigationHelper::GetForPickupWeapon(_game, GetRuleId(), rule().weapon->id));
        };
        InventoryState& inventory = context().inventoryMachine.state();
        // The same switch for the weapon: gaining it starts the search, losing it leads to a new
        // one.
        _guidance.Add(inventory.OnCreated(*rule().weapon).Subscribe(search));
        _guidance.Add(inventory.OnRemoved(*rule().weapon).Subscribe(findWeapon));
        if (!context().inventoryMachine.HasAnyItem(*rule().weapon))
            return findWeapon();
    }
    Search();
}

REFLECT(QuestKillerRule, BaseQuestRule)
{
    FIELDS(QuestKillerRule, unitType, useUnitType, unitCategory, useUnitCategory, useVehicle)
    type.Field("weapon", &QuestKillerRule::weapon).Optional();
    // Optional like the weapon: a rule without it keeps the null that the tracker tests for.
    type.Field("group", &QuestKillerRule::group).Optional();
}

REFLECT(QuestDestroyRule, BaseQuestRule)
{
    FIELDS(QuestDestroyRule, destructibleTag, useVehicle)
    type.Field("weapon", &QuestDestroyRule::weapon).Optional();
}

} // namespace game
