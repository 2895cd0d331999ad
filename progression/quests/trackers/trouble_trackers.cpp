/*
 * Counts the player's escapes, wanted levels, arrests, deaths and healing. Each Track subscribes
 * to events of the game's states or the health manager and turns those that fit the rule into one
 * step of progress. Only QuestHealthUpTracker keeps something between events: the time of the last
 * leave, which tells the player's own healing from that after prison or hospital.
 */
#include "progression/quests/trackers/trouble_trackers.h"

#include "core/texts/ln.h"
#include "core/time/times.h"
#include "flow/machines/game_machine.h"
#include "flow/machines/player_machine.h"
#include "flow/player_handler.h"
#include "platform/game.h"
#include "player/health/health_manager.h"
#include "progression/quests/quest_context.h"

namespace game
{

Phrase QuestWantedStarsTracker::GetTitle() const
{
    return Ln::Get(_game, rule().title, GetProgress().GetTargetCount(), rule().stars);
}

void QuestWantedStarsTracker::Track()
{
    _listeners.Add(context().gameMachine.explorationState().OnVanishedEvent.Subscribe([this] {
        // Stars of 0 or less take any escape; with 3, a last level of 3 or 5 counts and 2 doesn't.
        if (rule().stars <= 0 || context().gameMachine.wantedState().lastLevel() >= rule().stars)
            Increment(1);
    }));
}

Phrase QuestWantedAchieveStarsTracker::GetTitle() const
{
    return Ln::Get(_game, rule().title, GetProgress().GetTargetCount(), rule().stars);
}

void QuestWantedAchieveStarsTracker::Track()
{
    _listeners.Add(context().gameMachine.wantedState().OnLevelUpdated.Subscribe([this](int level) {
        // Equal, not at least: with 3 stars an update straight to 4 adds nothing.
        if (level == rule().stars)
            Increment(1);
    }));
}

void QuestGetStateTracker::Track()
{
    GameMachine& game = context().gameMachine;
    // The cast gives both branches the common type BaseState; whatever isn't Arrested is taken as
    // killed.
    BaseState& state = rule().gameState == Rules::GameState::Arrested ? static_cast<BaseState&>(game.arrestedState())
                                                                      : game.killedState();
    _listeners.Add(state.OnExitStateEvent.Subscribe([this] { Increment(1); }));
}

void QuestHealthUpTracker::Track()
{
    const auto leave = [this](LeaveState) { _lastLeaveTime = Times::UtcNowDateTimeSeconds(_game.clock()); };
    PlayerMachine& player = context().playerMachine;
    _listeners.Add(player.hospitalState().OnLeaveEvent.Subscribe(leave));
    _listeners.Add(player.prisonState().OnLeaveEvent.Subscribe(leave));
    _listeners.Add(context().playerHandler.GetHealthManager()->OnHeal.Subscribe([this] {
        // A heal 5 seconds after leaving is ignored, one after 6 counts. With no leave noted yet,
        // a heal counts at once.
        if (_lastLeaveTime == 0 || Times::GetElapsed(_game.clock(), _lastLeaveTime) >= LeaveDuration)
            Increment(1);
    }));
}

REFLECT(QuestWantedStarsRule, BaseQuestRule) { FIELDS(QuestWantedStarsRule, stars) }
REFLECT(QuestWantedAchieveStarsRule, BaseQuestRule) { FIELDS(QuestWantedAchieveStarsRule, stars) }
REFLECT(QuestGetStateRule, BaseQuestRule) { FIELDS(QuestGetStateRule, gameState) }
REFLECT(QuestHealthUpRule, BaseQuestRule) {}

} // namespace game
