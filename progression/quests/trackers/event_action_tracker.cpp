/*
 * Counts runs of the collector game for a quest and carries a finished run's reward over to it.
 * Track starts the event before it subscribes, Guide leads to its attractor, and Untrack disposes
 * of the event again.
 */
#include "progression/quests/trackers/event_action_tracker.h"

#include "core/services/event_action_handler.h"
#include "jobs/mini_game_machine.h"
#include "navigation/navigator/navigator_module.h"
#include "progression/quests/quest_context.h"

namespace game
{

void QuestEventActionTracker::Track()
{
    context().eventActionHandler.Starting();
    CollectorState& run = context().miniGameMachine.collectorState();
    _listeners.Add(run.OnEnterStateEvent.Subscribe([this] { context().navigator.Disable(); }));
    // The run's earnings replace the quest's rewards here, while progress waits for the exit
    // below.
    _listeners.Add(run.OnFinishCollectingEvent.Subscribe([this](const CollectorFinishData& result) {
        SetRewardXp(result.PlayerRewardXp);
        SetRewardMoney(result.PlayerRewardMoney);
    }));
    _listeners.Add(run.OnExitStateEvent.Subscribe([this] {
        Increment(1);
        context().navigator.Enable();
    }));
}

void QuestEventActionTracker::Untrack() { context().eventActionHandler.Dispose(); }

void QuestEventActionTracker::Guide()
{
    // Without an attractor there's nowhere to lead, so the navigator is left as it is.
    const Handle<EventActionAttractor>& attractor = context().eventActionHandler.GetAttractor();
    if (!attractor)
        return;
    const auto place = std::make_shared<TargetList>(GetRuleId());
    place->AddTarget(attractor->object(), {.Highlight = false});
    Navigate(place);
}

REFLECT(QuestEventActionRule, BaseQuestRule) {}

} // namespace game
