#include "progression/quests/quest_bundle.h"

#include <algorithm>
#include <iterator>

namespace game
{

namespace
{

/// Those with the lowest come first.
int PriorityOf(const IQuestTracker& tracker)
{
    if (tracker.GetRuleId() == QuestBundle::QuestBundleMasterId)
        return -999;
    if (tracker.GetRuleId() == QuestBundle::QuestEventActionId)
        return -998;
    if (tracker.IsRewardReceived())
        return tracker.GetOrder() + 100;
    return tracker.IsFinished() ? -tracker.GetOrder() : tracker.GetOrder();
}

template <class Condition>
std::vector<QuestTrackerPtr> Those(const std::vector<QuestTrackerPtr>& trackers, const Condition& condition)
{
    std::vector<QuestTrackerPtr> those;
    std::ranges::copy_if(trackers, std::back_inserter(those), condition);
    return those;
}

bool IsFinished(const QuestTrackerPtr& tracker) { return tracker->IsFinished(); }

} // namespace

void QuestBundle::AddTracker(const QuestTrackerPtr& tracker)
{
    if (Contains(tracker))
        return;
    tracker->SetOrder(GetTrackersCount());
    _trackers.push_back(tracker);
    ++_counter[std::size_t(tracker->GetDifficulty())];
    // Also while nothing is tracked: a quest can be skipped in the menu.
    _listeners.Add(tracker->OnChangedEvent.Subscribe(
        [this](const QuestTrackerPtr& changed, bool step) { OnItemChangedEvent.Raise(changed, step); }));
    _listeners.Add(tracker->OnCompleteEvent, this, &QuestBundle::OnTrackerComplete);
}

bool QuestBundle::Contains(const QuestTrackerPtr& tracker) const
{
    return std::ranges::find(_trackers, tracker) != _trackers.end();
}

std::vector<QuestTrackerPtr> QuestBundle::GetTrackersSortedByPriority() const
{
    std::vector<QuestTrackerPtr> sorted = _trackers;
    std::ranges::stable_sort(sorted, {}, [](const QuestTrackerPtr& tracker) { return PriorityOf(*tracker); });
    return sorted;
}

std::vector<QuestTrackerPtr> QuestBundle::GetTrackersWithReadyRewards() const
{
    return Those(_trackers,
                 [](const QuestTrackerPtr& tracker) { return tracker->IsFinished() && !tracker->IsRewardReceived(); });
}

std::vector<QuestTrackerPtr> QuestBundle::GetIncompleteQuestTrackers() const
{
    return Those(_trackers, [](const QuestTrackerPtr& tracker) {
        return !tracker->IsFinished() && tracker->GetProgress().GetPercent() >= QuestProgressMinIncomplete;
    });
}

int QuestBundle::GetFinishedTrackersCount() const { return int(std::ranges::count_if(_trackers, IsFinished)); }

int QuestBundle::GetReceivedTrackersCount() const
{
    return int(
        std::ranges::count_if(_trackers, [](const QuestTrackerPtr& tracker) { return tracker->IsRewardReceived(); }));
}

float QuestBundle::GetProgress() const
{
    return _trackers.empty() ? 0 : float(GetFinishedTrackersCount()) / float(GetTrackersCount());
}

void QuestBundle::StartTracking(const QuestContext& context)
{
    _isTracking = true;
    _isComplete = false;
    for (const QuestTrackerPtr& tracker : GetTrackersSortedByPriority())
        tracker->StartTracking(context);
    CheckBundle();
}

void QuestBundle::StopTracking()
{
    if (!std::exchange(_isTracking, false))
        return;
    for (const QuestTrackerPtr& tracker : _trackers)
        tracker->StopTracking();
    _isComplete = false;
}

void QuestBundle::OnTrackerComplete(const QuestTrackerPtr& tracker)
{
    if (!tracker->IsRewardReceived())
        OnItemCompleteEvent.Raise(tracker);
    CheckBundle();
}

void QuestBundle::CheckBundle()
{
    // The last quest may finish another one inside its own event, which then has told it.
    if (_isComplete || !std::ranges::all_of(_trackers, IsFinished))
        return;
    _isComplete = true;
    OnBundleCompleteEvent.Raise();
}

} // namespace game
