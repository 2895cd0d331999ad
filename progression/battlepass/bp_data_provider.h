#pragma once

#include "progression/battlepass/bp_events.h"
#include "progression/battlepass/bp_service_data.h"
#include "progression/quests/level_info.h"
#include "progression/quests/quest_tracker.h"

#include <vector>

namespace game
{

class AdvertsProvider;
struct BattlePassSeasonStorage;
struct BattlePassStorage;
class BpProvider;
class CountersProvider;
class DailyQuestsProvider;
class EventMachine;
class GiftsProvider;
class InventoryMachine;
class RegistrationProvider;
class SaveMachine;
class SessionTimerProvider;
template <class T>
class Storage;

/// With whom the battle pass works.
struct BpServices
{
    Game& game;
    SaveMachine& saveMachine;
    EventMachine& eventMachine;
    InventoryMachine& inventoryMachine;
    GiftsProvider& giftsProvider;
    DailyQuestsProvider& dailyQuestsProvider;
    const RegistrationProvider& registrationProvider;
    SessionTimerProvider& sessionTimerProvider;
    CountersProvider& countersProvider;
    AdvertsProvider& advertsProvider;
};

/// The seasons of the battle pass, how far the player is in each, and the rewards of its levels. Experience comes from
/// the daily quests. Levels are counted from 0; those of both tracks are open to everybody.
class BpDataProvider
{
public:
    /// Of the button that leads to the top reward.
    static constexpr const char* NavigationToTopBtn = "bp_nav_top_reward";

    BpDataProvider(BpProvider& bpProvider, const BpServices& services, const BpServiceData& data);
    void Dispose() { _listeners.Clear(); }

    const BpServiceData& GetData() const { return _data; }
    DailyQuestsProvider& GetDailyQuestsProvider() const { return _services.dailyQuestsProvider; }

    // ---- Seasons

    /// Null between two seasons. Ask each time.
    const BpSeasonData* GetActiveSeason() const;
    bool HasActiveSeason() const { return GetActiveSeason() != nullptr; }
    /// The number in its title.
    int GetSeasonNum(const BpSeasonData& season) const;
    Phrase GetTitle(const BpSeasonData& season) const;
    /// Seconds to its end.
    std::int64_t GetRemainingTime(const BpSeasonData& season) const;
    Phrase GetSeasonTimerText(const BpSeasonData& season) const;

    // ---- How far the player is

    int GetLevelsCount(const BpSeasonData& season) const { return int(season.levels.size()); }
    int GetCurrentLevelNum(const BpSeasonData& season) const;
    /// Towards which he works; the last one when there is none left.
    int GetNextLevelNum(const BpSeasonData& season) const;
    int GetNextLevelXpEarned(const BpSeasonData& season) const;
    int GetNextLevelXpTotal(const BpSeasonData& season) const;
    bool IsBattlePassFinished(const BpSeasonData& season) const;
    /// As in 20/100.
    Phrase GetNextLevelXpCounter(const BpSeasonData& season) const;
    /// Towards the next level, 0 to 1.
    float GetCurrentLevelProgress(const BpSeasonData& season) const;
    /// The middle of his level on the whole track, 0 to 1.
    float GetLevelsProgress(const BpSeasonData& season) const;

    // Both are lost when no season runs.
    void IncrementXp(const BpSeasonData& season, int amount);
    void IncrementLevels(const BpSeasonData& season, int amount);

    // ---- Rewards

    bool IsRewardReceived(const GiftPickupItem& reward) const;
    /// The player has come to that level of the season that runs now.
    bool IsRewardReady(int level) const;
    /// Gives it, once; false when it is not ready, or given already.
    bool TryReceiveReward(const BpSeasonData& season, int level, const BpLevelData& levelData,
                          const GiftPickupItem& reward);
    /// Nothing is left to take.
    bool IsSeasonComplete(const BpSeasonData& season) const;
    /// Those that wait for the player, by level, the regular one of each first.
    std::vector<const GiftPickupItem*> GetActiveRewards(const BpSeasonData& season) const;
    int GetActiveRewardsCount(const BpSeasonData& season) const { return int(GetActiveRewards(season).size()); }
    bool HasRewardsAlert() const;

    // ---- Quests

    /// For a player who works towards that level.
    LevelInfo GetQuestsInfo(const BpSeasonData& season, int targetLevel) const;
    /// There is news of them, or a reward waits.
    bool HasQuestsAlert() const;
    void ClearQuestsAlert();

    // ---- What the screens report

    void ClickQuestCard(const QuestTrackerPtr& quest);
    void ClickCollect(int level, const BpLevelData& levelData, const GiftPickupItem& reward);
    void ClickNavigateToTop();
    void ClickLevelUpgradedContinue(const BattlePassXpEvent& event)
    {
        OnLevelUpgradedContinueClickedEvent.Raise(event);
    }
    /// With the quest's experience.
    void ClickClaim(int reward) { OnQuestClaimEvent.Raise(reward); }

    /// Shows the battle pass by itself, once in a run, to who has played for some sessions.
    void AutoShow(const std::string& placement);
    /// The whole progress of the player.
    void Save();

    Event<const BattlePassXpEvent&> OnXpChangedEvent;
    /// Every minute of the session.
    Event<> OnTimeChangedEvent;
    Event<int, const BpLevelData&, const GiftPickupItem&> OnRewardReceivedEvent;
    /// It was asked for too early.
    Event<int, const BpLevelData&, const GiftPickupItem&> OnRewardClickedEvent;
    Event<int, const BpLevelData&, const GiftPickupItem&> OnCollectClickedEvent;
    Event<const BattlePassXpEvent&> OnLevelUpgradedContinueClickedEvent;
    Event<> OnCountersChangedEvent;
    Event<const BattlePassQuestEvent&> OnQuestClickedEvent;
    Event<int> OnQuestClaimEvent;
    Event<const BpSeasonData&> OnSeasonCompleteEvent;

private:
    /// Null for a season without an entry.
    const BattlePassRemoteSeason* GetRemoteSeason(const std::string& id) const;
    bool IsOpen(const BattlePassRemoteSeason& season) const;
    /// Null for a season in which the player has gained nothing yet. Until the next load.
    const BattlePassSeasonStorage* GetSeasonStorage(const std::string& id) const;
    /// Made when missing.
    BattlePassSeasonStorage& GetOrCreateSeasonStorage(const std::string& id);
    int GetLevelXpTotal(const BpSeasonData& season, int level) const;
    void OnItemRewardReceived(const QuestTrackerPtr& tracker);
    void OnBattlePassLevelPurchase(int count);

    BpProvider& _bpProvider;
    const BpServices _services;
    const BpServiceData& _data;
    Storage<BattlePassStorage>& _storage;
    bool _autoShowTriggered = false;
    Subscriptions _listeners;
};

} // namespace game
