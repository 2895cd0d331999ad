#pragma once

#include "platform/base/text.h"
#include "progression/quests/quests_generator.h"

#include <memory>
#include <utility>

namespace game
{

class BpDataProvider;
class BpSeasonData;
class InventoryMachine;
struct QuestsStorage;
class SessionTimerProvider;
template <class T>
class Storage;
class TargetList;

/// The day's quests and their record. Every local day brings a new bundle, as long as a season of the battle pass runs;
/// its quests count while a gameplay scene tracks them.
class DailyQuestsProvider
{
public:
    DailyQuestsProvider(Game& game, Storage<QuestsStorage>& storage, const DailyQuestsServiceData& data,
                        const GiftsProvider& giftsProvider, const MemesProvider& memesProvider,
                        const MissionsProvider& missionsProvider, SessionTimerProvider& sessionTimerProvider,
                        InventoryMachine& inventoryMachine, const RegistrationProvider& registrationProvider);

    /// The remote configuration is in force and a season runs: begins the day, or goes on with it.
    void Initialize(BpDataProvider& bpDataProvider);
    /// No day follows any more.
    void Dispose();

    const DailyQuestsServiceData& GetData() const { return _data; }
    Storage<QuestsStorage>& GetStorage() const { return _storage; }

    // ---- The day. Without quests all is empty and 0.

    /// Null before the first day.
    QuestBundle* GetBundle() const { return _bundle.get(); }
    /// Not of a day that is over.
    bool IsOfToday(const QuestTrackerPtr& tracker) const { return _bundle && _bundle->Contains(tracker); }
    const std::vector<QuestTrackerPtr>& GetTrackers() const;
    std::vector<QuestTrackerPtr> GetTrackersSortedByPriority() const;
    int GetQuestsTotalCount() const { return _bundle ? _bundle->GetTrackersCount() : 0; }
    int GetQuestsCompleteCount() const { return _bundle ? _bundle->GetFinishedTrackersCount() : 0; }
    int GetQuestsReceivedRewardCount() const { return _bundle ? _bundle->GetReceivedTrackersCount() : 0; }
    float GetProgress() const { return _bundle ? _bundle->GetProgress() : 0; }
    /// Seconds since the midnight that began it.
    std::int64_t GetElapsedTime() const;
    TimeSpan GetRemainingTime() const;
    /// A new one is due.
    bool IsExpired() const;

    // ---- In a gameplay scene

    /// False when there is nothing to track, or it is tracked already. `context` stays until StopTracking.
    bool StartTracking(const QuestContext& context);
    void StopTracking();

    // ---- The quest that the player has pinned: it leads him

    /// Null for none.
    const QuestTrackerPtr& GetActiveTracker() const { return _activeTracker; }
    bool IsActive(const IQuestTracker& tracker) const { return _activeTracker.get() == &tracker; }
    bool CanBeActivated(const QuestTrackerPtr& tracker) const;
    /// Pins it, or unpins it if it is pinned; null unpins. Answers whether one is pinned now.
    bool ToggleTargetToTracker(const QuestTrackerPtr& tracker);
    /// Without a change of the guidance.
    void SetActiveTracker(const QuestTrackerPtr& tracker);
    /// The navigator leads somewhere else.
    void OnTargetChanged(const std::shared_ptr<TargetList>& previous, const std::shared_ptr<TargetList>& next);

    // ---- Rewards. They do not ask whether the quest is done: who offers them does.

    void SetTrackerRewardReceived(const QuestTrackerPtr& tracker);
    /// For all quests together.
    bool CanClaimReward() const;
    bool IsQuestsRewardReceived() const { return _bundle && _bundle->IsRewardReceived(); }
    void SetQuestsRewardReceived();

    // ---- Skips

    bool CanBeSkipped(const QuestTrackerPtr& tracker) const;
    /// Also whether one is left for today.
    bool HasQuestToSkip() const;
    /// Skips used, and how many there are.
    std::pair<int, int> GetQuestSkipCounter() const;
    /// Finishes it. False for a quest that is done or no longer of this day, which costs no skip.
    bool SkipQuest(const QuestTrackerPtr& tracker);

    // ---- For developers

    /// A day with every rule, or with those of the checkup list.
    void CreateCheckupBundle(bool all);
    void RestoreAfterCheckup();
    void Expire();
    void NextLevel();
    /// The first that is open; null for none.
    QuestTrackerPtr GetFirstActiveQuest() const;

    // ---- Events. All is saved before they come.

    /// With whether its quests are new, not those of earlier today.
    Event<bool> OnBundleCreatedEvent;
    /// A day is over that was worth finishing, and before that each quest that was begun.
    Event<> OnBundleExpiredEvent;
    Event<const QuestTrackerPtr&> OnItemFailedEvent;
    Event<> OnBundleCompleteEvent;
    Event<> OnQuestsRewardReceivedEvent;
    Event<const QuestTrackerPtr&> OnItemRewardReceivedEvent;
    /// With whether the progress is worth a notice.
    Event<const QuestTrackerPtr&, bool> OnItemChangedEvent;
    Event<const QuestTrackerPtr&> OnItemCompleteEvent;
    Event<const QuestTrackerPtr&> OnItemSkippedEvent;
    /// The pinned quest before and from now on; each may be null.
    Event<const QuestTrackerPtr&, const QuestTrackerPtr&> OnActiveItemChangedEvent;
    /// Every minute of the session.
    Event<TimeSpan> OnRemainingTimeChangedEvent;
    /// Around every change of the bundle.
    Event<> OnBeforeQuestsUpdateEvent;
    Event<> OnAfterQuestsUpdateEvent;

private:
    void OnTimerTick();
    void UpdateBundle();
    void CreateBundle();
    void RestoreBundle();
    void CreateNewBundle(const LevelInfo& levelInfo, int currentLevel);
    void SetEmptyBundle();
    void ReportExpired();
    void ClearPersistentData();
    void SaveProgress();

    void OnItemChanged(const QuestTrackerPtr& tracker, bool step);
    void OnItemComplete(const QuestTrackerPtr& tracker);
    void OnBundleComplete();
    bool TryActivateTracker(const QuestTrackerPtr& tracker);
    void TryDeactivateTracker(const QuestTrackerPtr& tracker);
    bool IsTracking() const { return _bundle && _bundle->IsTracking(); }

    Game& _game;
    Storage<QuestsStorage>& _storage;
    const DailyQuestsServiceData& _data;
    QuestsGenerator _generator;
    InventoryMachine& _inventoryMachine;
    /// None before Initialize.
    BpDataProvider* _bpDataProvider = nullptr;
    std::unique_ptr<QuestBundle> _bundle;
    Subscriptions _bundleListeners;
    QuestTrackerPtr _activeTracker;
    Subscription _minute;
};

} // namespace game
