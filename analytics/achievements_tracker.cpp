/*
 * Turns game events into saved counters, scores and one-time achievements, and passes new ones to
 * the achievement service. The listeners filter each event, the counting methods write to the
 * saved record, and then the rules are tested against that record and it is saved. Init has to run
 * before AddListeners, which dereferences the pointers stored there. The record is fetched anew
 * through Persistent for each use, since a load replaces it.
 */
#include "analytics/achievements_tracker.h"

#include "analytics/records.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/machines/player_machine.h"
#include "flow/player_handler.h"
#include "jobs/mini_game_machine.h"
#include "platform/base/text.h"
#include "vehicles/stunts/player_vehicle_stunts_observer.h"
#include "world/wanted/victims_handler.h"

#include <algorithm>

namespace game
{
namespace
{

// Saved: never change them.
constexpr const char* WeaponIdFormat = "weapon_id_{0}";
constexpr const char* RealtyIdFormat = "realty_id_{0}";
constexpr const char* VehicleIdFormat = "vehicle_id_{0}";

/// The service takes money in millionths.
constexpr std::int64_t MoneyMultiplier = 1'000'000;

// Scales only what is sent; the saved score and the raised event keep the plain value. A money
// score of 250 goes out as 250,000,000, a stunt score of 250 as 250.
constexpr std::int64_t MultiplierOf(Leaderboard leaderboard)
{
    return leaderboard == Leaderboard::Money ? MoneyMultiplier : 1;
}

} // namespace

void AchievementsTracker::Init(PlayerMachine& playerMachine, MiniGameMachine& miniGameMachine,
                               EventMachine& eventMachine, InventoryState& inventoryState, PlayerHandler& playerHandler,
                               VictimsHandler& victimsHandler, PlayerVehicleStuntsObserver& playerVehicleStuntsObserver)
{
    _playerMachine = &playerMachine;
    _miniGameMachine = &miniGameMachine;
    _eventMachine = &eventMachine;
    _inventoryState = &inventoryState;
    _playerHandler = &playerHandler;
    _victimsHandler = &victimsHandler;
    _playerVehicleStuntsObserver = &playerVehicleStuntsObserver;
}

void AchievementsTracker::AddListeners()
{
    _listeners.Add(_eventMachine->OnMountainVisit().Subscribe([this](const std::string& id) { OnMountainVisit(id); }));
    _listeners.Add(_inventoryState->OnCreatedEvent.Subscribe(
        [this](const InventorySlotPtr& slot) { OnCreatedInventoryItem(*slot); }));
    _listeners.Add(_inventoryState->OnChangedEvent.Subscribe(
        [this](const InventorySlotPtr& slot, int) { OnChangedInventoryItem(*slot); }));
    _listeners.Add(
        _victimsHandler->OnVictimDetected.Subscribe([this](const IRoleVictim& victim) { OnVictimDetected(victim); }));
    _listeners.Add(_playerVehicleStuntsObserver->OnCompleteEvent, this, &AchievementsTracker::OnStuntComplete);

    // The handler accepts and ignores whatever the event passes, so events with different
    // arguments can share it. The type is captured by value because the parameter is gone by the
    // time the event fires.
    const auto count = [this](auto& event, AchievementCounterType type) {
        _listeners.Add(event.Subscribe([this, type](const auto&...) { IncrementCounterType(type); }));
    };
    count(_playerMachine->prisonState().OnInsideEvent, AchievementCounterType::VisitPrison);
    count(_playerMachine->hospitalState().OnInsideEvent, AchievementCounterType::VisitHospital);
    count(_miniGameMachine->taxiState().OnCompleteOrderEvent, AchievementCounterType::MissionTaxi);
    count(_miniGameMachine->ambulanceState().OnCompleteOrderEvent, AchievementCounterType::MissionAmbulance);
    count(_miniGameMachine->hunterState().OnCompleteOrderEvent, AchievementCounterType::MissionHunter);
    count(_miniGameMachine->kitchenState().OnCompleteOrderEvent, AchievementCounterType::MissionKitchen);
}

void AchievementsTracker::CountOwned(const InventoryMachine& inventory)
{
    const std::vector<ItemObject*>& given = inventory.settings().defaultItems;
    for (const InventorySlotPtr& slot : inventory.settings().inventory->GetItems())
    {
        // Items are compared by address, so a default item is recognised only if the slot refers
        // to the very same object. Other slots take the path of a new purchase, where CountOnce
        // keeps a repeated call from counting a weapon, home or vehicle twice.
        if (std::ranges::find(given, &slot->item()) == given.end())
            OnCreatedInventoryItem(*slot);
    }
}

void AchievementsTracker::SendAll()
{
    const GameServiceData& persistent = Persistent();
    const auto send = [&](const auto& rules) {
        for (const AchievementRule* const rule : rules)
        {
            // Goes by what is recorded, not by IsReady, so nothing new is registered and no event
            // is raised here.
            if (persistent.HasAchievement(rule->achievement))
                _achievementService.SendAchievement(*rule);
        }
    };
    send(_data.counterRules);
    send(_data.combinationRules);
    for (const LeaderboardRule* const rule : _data.leaderboardRules)
    {
        // Zero counts as no score. The limits minValue and minDelta are not consulted, since a
        // saved score is only repeated.
        if (const std::int64_t score = persistent.GetScore(rule->leaderboard); score != 0)
            _achievementService.SendScore(*rule, score * MultiplierOf(rule->leaderboard));
    }
}

// ---- What happens in the city

void AchievementsTracker::OnCreatedInventoryItem(const InventorySlot& slot)
{
    if (slot.IsTemporary())
        return;
    const ItemObject& item = slot.item();
    if (const auto* const consumable = dynamic_cast<const ConsumableObject*>(&item))
        return ProcessConsumables(*consumable, slot.amount());
    if (dynamic_cast<const WeaponObject*>(&item))
        return CountOnce(Format(WeaponIdFormat, item.GetId()), AchievementCounterType::PurchaseGun);
    const auto* const owned = dynamic_cast<const NonConsumableObject*>(&item);
    if (!owned)
        return;
    if (owned->nonConsumableType == NonConsumableType::Realty)
        CountOnce(Format(RealtyIdFormat, item.GetId()), AchievementCounterType::PurchaseHome);
    else if (owned->nonConsumableType == NonConsumableType::Vehicle)
        CountOnce(Format(VehicleIdFormat, item.GetId()), AchievementCounterType::PurchaseVehicle);
}

void AchievementsTracker::OnChangedInventoryItem(const InventorySlot& slot)
{
    if (const auto* const consumable = dynamic_cast<const ConsumableObject*>(&slot.item()))
        ProcessConsumables(*consumable, slot.amount());
}

void AchievementsTracker::OnVictimDetected(const IRoleVictim& victim)
{
    if (victim.GetUnitCategory() == UnitCategory::Human && _playerHandler->IsRelatesToPlayer(victim.GetLastAttacker()))
        IncrementCounterType(AchievementCounterType::Kill);
}

void AchievementsTracker::OnStuntComplete(const StuntData& stunt)
{
    CheckScore(Leaderboard::Stunt, stunt.GetTotalScore());
    // CheckScore does not save. For money the SetCounterType call after it does so, but a stunt
    // has no counter, so the save is made here.
    _storage.Save();
}

// ---- Counting

void AchievementsTracker::ProcessConsumables(const ConsumableObject& consumable, int amount)
{
    if (consumable.consumableType != ConsumableType::Money)
        return;
    CheckScore(Leaderboard::Money, amount);
    // The amount is what the slot holds now, so the counter is set and not added to: a change from
    // 300 to 500 gives 500, not 800.
    SetCounterType(AchievementCounterType::EarnMoney, amount);
}

void AchievementsTracker::CountOnce(const std::string& id, AchievementCounterType type)
{
    if (Persistent().HasId(id))
        return;
    // The id is recorded before counting, so the save at the end of IncrementCounterType covers
    // both.
    Persistent().AddId(id);
    IncrementCounterType(type);
}

void AchievementsTracker::IncrementCounterType(AchievementCounterType type)
{
    Persistent().IncrementCount(type);
    // Runs between the change and the save: the rules see the new count, and the achievements they
    // add go into the same save.
    CheckAchievements();
    _storage.Save();
}

void AchievementsTracker::SetCounterType(AchievementCounterType type, int count)
{
    Persistent().SetCount(type, count);
    CheckAchievements();
    _storage.Save();
}

void AchievementsTracker::CheckAchievements()
{
    // Counter rules go first, so a combination that lacked only an achievement earned just now is
    // met in the same pass. A combination that needs another combination is met in this pass only
    // if it stands later in the list.
    CheckRules(_data.counterRules);
    CheckRules(_data.combinationRules);
}

template <class Rule>
void AchievementsTracker::CheckRules(const std::vector<Rule*>& rules)
{
    for (const AchievementRule* const rule : rules)
    {
        if (Persistent().HasAchievement(rule->achievement) || !rule->IsReady(Persistent()))
            continue;
        // Recorded before it is sent and without waiting for the service, as no callback is
        // passed. SendAll can hand it over again later.
        Persistent().AddAchievement(rule->achievement);
        _achievementService.SendAchievement(*rule);
        OnAchievementRegistered.Raise(rule->achievement);
    }
}

void AchievementsTracker::CheckScore(Leaderboard leaderboard, std::int64_t score)
{
    // Read once before the loop, so that several rules for one leaderboard are measured against
    // the old score, although SetScore is called inside the loop.
    const std::int64_t saved = Persistent().GetScore(leaderboard);
    for (const LeaderboardRule* const rule : _data.leaderboardRules)
    {
        // With 100 saved, minValue 50 and minDelta 20, a score of 120 passes and 119 does not.
        // With minDelta 0 a score equal to the saved one passes too.
        if (rule->leaderboard != leaderboard || score < rule->minValue || score < saved + rule->minDelta)
            continue;
        Persistent().SetScore(leaderboard, score);
        _achievementService.SendScore(*rule, score * MultiplierOf(leaderboard));
        OnHighScoreRegistered.Raise(leaderboard, score);
    }
}

} // namespace game
