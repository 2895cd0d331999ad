#pragma once

#include "core/names.h"

#include <algorithm>
#include <iterator>
#include <memory>
#include <vector>

namespace game
{

/// One quest of the day: its progress and its reward.
class IQuestTracker
{
public:
    virtual ~IQuestTracker() = default;
    virtual bool IsFinished() const = 0;
    virtual bool IsRewardReceived() const = 0;
};
using QuestTrackerPtr = std::shared_ptr<IQuestTracker>;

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
