#pragma once

#include "platform/base/text.h"
#include "progression/quests/quest_context.h"
#include "progression/quests/quest_tracker.h"

#include <functional>
#include <optional>
#include <vector>

namespace game
{

/// The daily quests in a gameplay scene: lets them count there, and serves its screens.
class DailyQuestsController
{
public:
    explicit DailyQuestsController(DailyQuestsProvider& dailyQuestsProvider);
    void Init(const QuestContext& context) { _context.emplace(context); }
    /// The player may begin: a little later the quests count. Run by the scene.
    Routine Starting();
    /// The scene ends.
    void Dispose();

    // ---- The day. Without quests all is empty and 0.

    const std::vector<QuestTrackerPtr>& GetTrackers() const;
    std::vector<QuestTrackerPtr> GetTrackersWithReadyReward() const;
    int GetQuestsTotalCount() const;
    int GetQuestsCompleteCount() const;
    int GetQuestsReceivedRewardCount() const;
    /// Until there are new ones.
    TimeSpan GetRemainingTime() const;
    /// For all quests together.
    bool IsRewardReceived() const;
    bool CanClaimReward() const;
    /// The quest of the event point is open.
    bool IsEventActionActive() const;

    // ---- What the player does in the list

    /// Claims what a quest pays.
    void ApplyItemReward(const QuestTrackerPtr& tracker);
    /// Claims what all quests together pay.
    void ApplyBundleReward();
    /// He has a skip left, and the quest allows it.
    bool CanSkipItem(const QuestTrackerPtr& tracker) const;
    /// Finishes a quest for an advert.
    void SkipItem(const QuestTrackerPtr& tracker);
    /// Between the list and the game.
    void ShowCloseScreenInterstitial(std::function<void()> onComplete);

    /// Once for each scene.
    Event<> OnBeforeTrackingStartEvent;
    /// With whether it is worth a notice.
    Event<const QuestTrackerPtr&, bool> OnItemChangedEvent;
    Event<const QuestTrackerPtr&> OnItemCompleteEvent;
    Event<const QuestTrackerPtr&> OnItemRewardReceivedEvent;
    Event<const QuestTrackerPtr&> OnItemSkippedEvent;
    /// With whether the quests are new.
    Event<bool> OnQuestsCreatedEvent;
    Event<> OnQuestsCompleteEvent;
    /// The reward for all quests of the day.
    Event<> OnQuestsRewardReceivedEvent;
    Event<TimeSpan> OnRemainingTimeChangedEvent;

private:
    void StartTracking();
    void StopTracking();

    DailyQuestsProvider& _dailyQuestsProvider;
    std::optional<QuestContext> _context;
    bool _ready = false;
    Subscriptions _listeners;
    Subscription _targetChanged;
    OwnLife _life;
};

} // namespace game
