#pragma once

#include "progression/quests/quest_tracker.h"

#include <algorithm>
#include <iterator>
#include <vector>

namespace game
{

/// The quests of one day.
class QuestBundle
{
public:
    void AddTracker(QuestTrackerPtr tracker) { _trackers.push_back(std::move(tracker)); }
    /// The finished ones whose reward still waits.
    std::vector<QuestTrackerPtr> GetTrackersWithReadyRewards() const
    {
        std::vector<QuestTrackerPtr> ready;
        std::ranges::copy_if(_trackers, std::back_inserter(ready), [](const QuestTrackerPtr& tracker) {
            return tracker->IsFinished() && !tracker->IsRewardReceived();
        });
        return ready;
    }

private:
    std::vector<QuestTrackerPtr> _trackers;
};

} // namespace game
