/*
 * Raises the daily quests counter when a new bundle of quests arrives and when a quest is
 * completed with its reward still to be fetched.
 */
#include "core/services/counter_observer_service.h"

#include "core/services/counters_handler.h"
#include "core/services/counters_provider.h"
#include "progression/quests/daily_quests_provider.h"

namespace game
{

void CounterObserverService::AddListeners()
{
    _listeners.Add(_dailyQuestsProvider.OnBundleCreatedEvent, this, &CounterObserverService::OnBundleCreated);
    _listeners.Add(_dailyQuestsProvider.OnItemCompleteEvent, this, &CounterObserverService::OnItemComplete);
}

void CounterObserverService::OnBundleCreated(bool isNew)
{
    // A new bundle only lifts an empty counter to 1; a count of 3 stays 3.
    if (isNew && _countersProvider.GetCount(CountersHandler::DailyQuestsCounter) <= 0)
        _countersProvider.IncrementCounter(CountersHandler::DailyQuestsCounter, 1);
}

void CounterObserverService::OnItemComplete(const QuestTrackerPtr& tracker)
{
    // Here each completion adds 1, so 3 becomes 4.
    if (!tracker->IsRewardReceived())
        _countersProvider.IncrementCounter(CountersHandler::DailyQuestsCounter, 1);
}

} // namespace game
