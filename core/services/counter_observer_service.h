#pragma once

#include "core/names.h"
#include "platform/base/events.h"

#include <memory>

namespace game
{

class CountersProvider;
class DailyQuestsProvider;
class IQuestTracker;
using QuestTrackerPtr = std::shared_ptr<IQuestTracker>;

/// Raises the badge of the daily quests when there are new ones and when one is done.
class CounterObserverService
{
public:
    CounterObserverService(CountersProvider& countersProvider, DailyQuestsProvider& dailyQuestsProvider)
        : _countersProvider(countersProvider), _dailyQuestsProvider(dailyQuestsProvider)
    {
    }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnBundleCreated(bool isNew);
    void OnItemComplete(const QuestTrackerPtr& tracker);

    CountersProvider& _countersProvider;
    DailyQuestsProvider& _dailyQuestsProvider;
    Subscriptions _listeners;
};

} // namespace game
