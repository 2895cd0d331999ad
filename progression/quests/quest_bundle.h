#pragma once

#include "progression/quests/quest_tracker.h"

#include <array>
#include <span>
#include <vector>

namespace game
{

class GiftDayItem;

/// The quests of one day.
class QuestBundle
{
public:
    /// Rule ids of two quests that the others know: the one that asks for all of them, and the run at the event point.
    static constexpr const char* QuestBundleMasterId = "bundle_master";
    static constexpr const char* QuestEventActionId = "event_action";
    /// From this share on a quest that the day leaves undone counts as failed.
    static constexpr float QuestProgressMinIncomplete = 0.2f;

    QuestBundle() = default;
    QuestBundle(const QuestBundle&) = delete;
    QuestBundle& operator=(const QuestBundle&) = delete;

    /// The same tracker is held once.
    void AddTracker(const QuestTrackerPtr& tracker);
    const std::vector<QuestTrackerPtr>& GetTrackers() const { return _trackers; }
    /// As they are shown: special ones first, then those whose reward waits; at the end what is done with.
    std::vector<QuestTrackerPtr> GetTrackersSortedByPriority() const;
    /// The finished ones whose reward still waits.
    std::vector<QuestTrackerPtr> GetTrackersWithReadyRewards() const;
    bool Contains(const QuestTrackerPtr& tracker) const;

    int GetTrackersCount() const { return int(_trackers.size()); }
    int GetTrackersDifficultyCount(QuestDifficulty difficulty) const { return _counter[std::size_t(difficulty)]; }
    int GetFinishedTrackersCount() const;
    int GetReceivedTrackersCount() const;
    bool AllRewardsReceived() const { return GetReceivedTrackersCount() == GetTrackersCount(); }
    /// Share of the finished ones.
    float GetProgress() const;

    /// What a day that is over leaves undone, although it was begun.
    std::vector<QuestTrackerPtr> GetIncompleteQuestTrackers() const;

    void StartTracking(const QuestContext& context);
    void StopTracking();
    bool IsTracking() const { return _isTracking; }
    bool IsComplete() const { return _isComplete; }

    /// For all quests together; null when there is none.
    const GiftDayItem* GetReward() const { return _reward; }
    bool IsRewardReceived() const { return _rewardReceived; }
    void SetRewardReceived(bool received) { _rewardReceived = received; }

    Event<const QuestTrackerPtr&, bool> OnItemChangedEvent;
    Event<const QuestTrackerPtr&> OnItemCompleteEvent;
    /// Once for each time of tracking.
    Event<> OnBundleCompleteEvent;

private:
    void OnTrackerComplete(const QuestTrackerPtr& tracker);
    void CheckBundle();

    std::vector<QuestTrackerPtr> _trackers;
    /// How many there are, by difficulty.
    std::array<int, 4> _counter{};
    bool _isComplete = false;
    bool _isTracking = false;
    const GiftDayItem* _reward = nullptr;
    bool _rewardReceived = false;
    Subscriptions _listeners;
};

} // namespace game
