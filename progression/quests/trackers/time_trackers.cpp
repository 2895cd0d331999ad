/*
 * Measures distance covered, minutes spent and height reached by sampling the game. Each tracker
 * starts a Measuring routine in Track, which sleeps for a fixed time, looks at the game and
 * increments until the quest is finished. What happens between two samples isn't seen, apart from
 * teleports, so the intervals set how exact the counts are.
 */
#include "progression/quests/trackers/time_trackers.h"

#include "core/texts/ln.h"
#include "flow/game_play_handler.h"
#include "flow/machines/game_machine.h"
#include "flow/player_handler.h"
#include "jobs/mini_game_machine.h"
#include "platform/game.h"
#include "progression/quests/quest_context.h"

namespace game
{

// ---- Distance

void QuestDistanceTracker::Track()
{
    // A teleport moves the starting point along, so the jump itself isn't counted as distance.
    _listeners.Add(context().playerHandler.OnPlayerTeleportedEvent.Subscribe(
        [this](Vector3 position) { _lastPosition = position; }));
    StartRoutine(Measuring());
}

Routine QuestDistanceTracker::Measuring()
{
    // Where he himself is: in scenes the camera flies through the city without him.
    const auto place = [this] { return context().playerHandler.GetMovingTransform()->position(); };
    _lastPosition = place();
    while (!IsFinished())
    {
        co_await Seconds(10);
        GameMachine& game = context().gameMachine;
        if (!game.explorationState().isActive() && !game.wantedState().isActive())
            continue;
        // The arena lies far away, and it's no walk there.
        if (context().miniGameMachine.collectorState().isActive())
            continue;
        const Vector3 position = place();
        // A straight line between two samples, cut to whole metres: 84.7 gives 84, and a loop back
        // to the same spot within the interval gives 0.
        const int metres = int(Distance(std::exchange(_lastPosition, position), position));
        if (metres > 0)
            Increment(metres);
    }
}

// ---- Time

MiniGameType QuestPlayTimeRule::GetMiniGameType() const
{
    switch (gameState)
    {
    case GameActivity::Taxi: return MiniGameType::Taxi;
    case GameActivity::Hunter: return MiniGameType::Hunter;
    case GameActivity::Kitchen: return MiniGameType::Kitchen;
    case GameActivity::Ambulance: return MiniGameType::Ambulance;
    case GameActivity::Any:
    case GameActivity::Wanted: break;
    }
    return MiniGameType::None;
}

Routine QuestPlayTimeTracker::Measuring()
{
    const Clock& clock = _game.clock();
    double lastTime = clock.exactTime();
    while (!IsFinished())
    {
        co_await Seconds(20);
        // lastTime moves on in every pass, so time while not busy is dropped instead of being
        // added later. The state at the end of the wait decides for the whole interval.
        const double elapsed = clock.exactTime() - std::exchange(lastTime, clock.exactTime());
        if (!IsBusy())
            continue;
        _totalDuration += elapsed;
        // A total of 125 gives 2 minutes and leaves 5 seconds for later. If the tolerance lifts
        // 59.9 over the minute, -0.1 is carried on, so the borrowed time is paid back.
        const int minutes = int((_totalDuration + TimeTolerance) / 60);
        _totalDuration -= minutes * 60;
        if (minutes > 0)
            Increment(minutes);
    }
}

bool QuestPlayTimeTracker::IsBusy() const
{
    // Asked first, since Wanted has no job and would otherwise share None with Any.
    if (rule().gameState == GameActivity::Wanted)
        return context().gameMachine.wantedState().isActive();
    const BaseState* const job = context().miniGameMachine.GetState(rule().GetMiniGameType());
    // Where there is no job state to ask, nothing restricts the time and all of it counts.
    return !job || job->isActive();
}

void QuestPlayTimeTracker::Guide()
{
    if (HasTarget())
        GuideToJob(rule().GetMiniGameType());
}

// ---- Height

Phrase QuestPositionTracker::GetTitle() const { return Ln::Get(_game, rule().title, rule().height); }

Routine QuestPositionTracker::Measuring()
{
    while (!IsFinished())
    {
        co_await Seconds(3);
        const Handle<Object>& player = context().playerHandler.GetMovingTransform();
        // Height 50 needs a y of at least 51, as the fraction is cut off. Each sample above it
        // counts again, so staying up adds one every three seconds.
        if (rule().height > 0 && player && int(player->position().y) > rule().height)
            Increment(1);
    }
}

REFLECT(QuestDistanceRule, BaseQuestRule) {}
REFLECT(QuestPositionRule, BaseQuestRule) { FIELDS(QuestPositionRule, height) }

REFLECT(QuestPlayTimeRule, BaseQuestRule)
{
    FIELDS(QuestPlayTimeRule, gameState)
    type.Field("iconExtra", &QuestPlayTimeRule::iconExtra).Optional();
}

} // namespace game
