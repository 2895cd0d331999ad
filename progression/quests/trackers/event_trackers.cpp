/*
 * Ties quests to events of other modules: Track subscribes a lambda that turns the event into
 * progress through Increment, and keeps the subscription in _listeners. Some trackers filter the
 * event first, by job or by the state of the game. Those for gifts, cards and adverts also call
 * NavigateNext after a count to move the guidance on, and their Guide asks NavigationHelper for
 * targets under the quest's rule id.
 */
#include "progression/quests/trackers/event_trackers.h"

#include "core/adverts/adverts_provider.h"
#include "flow/event_machine.h"
#include "flow/machines/game_machine.h"
#include "missions/chain/missions_handler.h"
#include "navigation/navigator/navigation_helper.h"
#include "progression/gifts/gifts_controller.h"
#include "progression/memes/memes_provider.h"
#include "progression/quests/quest_context.h"
#include "vehicles/stunts/player_vehicle_stunts_observer.h"
#include "world/interactions/interactive_pickups.h"
#include "world/interactions/simple_interactions.h"

namespace game
{

void QuestMiniGameOrderTracker::Track()
{
    _listeners.Add(context().eventMachine.OnOrderComplete.Subscribe([this](const OrderCompleteData& order) {
        // Any takes an order of whatever job; otherwise the job must match, so a Taxi rule passes
        // over a Kitchen order.
        if (rule().miniGame == MiniGameType::Any || rule().miniGame == order.MiniGameType)
            Increment(1);
    }));
}

bool QuestMissionCountTracker::HasTargetContext() const
{
    // There is something to lead to only while a mission is current.
    return context().missionsHandler.GetCurrentMission() != nullptr;
}

void QuestMissionCountTracker::Track()
{
    _listeners.Add(context().missionsHandler.OnCompleteEvent.Subscribe([this](const MissionPtr&) { Increment(1); }));
}

void QuestLootBoxTracker::Track()
{
    _listeners.Add(context().giftsController.OnLootPickedEvent.Subscribe([this](const GiftDayItem&) {
        Increment(1);
        NavigateNext();
    }));
}

void QuestLootBoxTracker::Guide()
{
    Navigate(NavigationHelper::GetForAnyComponent<InteractiveGiftPickup>(_game, GetRuleId()));
}

void QuestMemeTracker::Track()
{
    _listeners.Add(context().memesProvider.OnMemeCardPickedEvent.Subscribe([this](const NonConsumableObject&) {
        Increment(1);
        NavigateNext();
    }));
}

void QuestMemeTracker::Guide()
{
    Navigate(NavigationHelper::GetForAnyComponent<MemeCardInteraction>(_game, GetRuleId()));
}

void QuestWatchAdTracker::Track()
{
    _listeners.Add(context().advertsProvider.OnRewardedCompleteEvent.Subscribe([this](const AdCompleteEvent&) {
        Increment(1);
        NavigateNext();
    }));
}

void QuestWatchAdTracker::Guide() { Navigate(NavigationHelper::GetForAnyPickup(_game, GetRuleId())); }

void QuestStuntCountTracker::Track()
{
    _listeners.Add(context().playerVehicleStuntsObserver.OnCompleteEvent.Subscribe([this](const StuntData& stunt) {
        // The state is read when the stunt completes, not when it begins. A total of exactly
        // MinScore counts: 80 is enough, 79 isn't.
        if (context().gameMachine.explorationState().isActive() && stunt.GetTotalScore() >= MinScore)
            Increment(1);
    }));
}

void QuestStuntScoreTracker::Track()
{
    _listeners.Add(context().playerVehicleStuntsObserver.OnCompleteEvent.Subscribe([this](const StuntData& stunt) {
        // Here the points themselves are the progress: stunts of 30 and 120 add 150, with no least
        // score.
        if (context().gameMachine.explorationState().isActive())
            Increment(stunt.GetTotalScore());
    }));
}

// miniGame is the one field that these rules add to BaseQuestRule; the others register their types
// alone.
REFLECT(QuestMiniGameOrderRule, BaseQuestRule) { FIELDS(QuestMiniGameOrderRule, miniGame) }
REFLECT(QuestMissionCountRule, BaseQuestRule) {}
REFLECT(QuestLootBoxRule, BaseQuestRule) {}
REFLECT(QuestMemeRule, BaseQuestRule) {}
REFLECT(QuestWatchAdRule, BaseQuestRule) {}
REFLECT(QuestStuntCountRule, BaseQuestRule) {}
REFLECT(QuestStuntScoreRule, BaseQuestRule) {}
REFLECT(QuestEnterGameRule, BaseQuestRule) {}

} // namespace game
