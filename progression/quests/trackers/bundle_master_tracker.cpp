#include "progression/quests/trackers/bundle_master_tracker.h"

#include "progression/quests/daily_quests_controller.h"
#include "progression/quests/quest_context.h"

namespace game
{

void QuestBundleMasterTracker::Track()
{
    _listeners.Add(context().dailyQuestsController.OnItemCompleteEvent.Subscribe([this](const QuestTrackerPtr& quest) {
        if (quest.get() != this)
            Increment(1);
    }));
    StartRoutine(Checking());
}

/// Counts the quests that were finished while nobody listened, such as one that was skipped in the menu.
Routine QuestBundleMasterTracker::Checking()
{
    while (!IsFinished())
    {
        const int finished = context().dailyQuestsController.GetQuestsCompleteCount();
        if (const int missed = finished - GetProgress().GetPlayerCount(); missed > 0)
            Increment(missed);
        co_await Seconds(10);
    }
}

REFLECT(QuestMasterRule, BaseQuestRule) {}

} // namespace game
