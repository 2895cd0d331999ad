/*
 * Common part of the quests: it keeps progress and reward, raises the events and leads the player.
 * StartTracking lends the context that Track and the guidance read, and StopTracking takes it
 * back. Progress goes through Increment, which tells the listeners. What leads the player is held
 * in _guidance, apart from _listeners, so that he can unpin a quest while it goes on counting.
 */
#include "progression/quests/quest_tracker.h"

#include "core/texts/ln.h"
#include "flow/game_play_handler.h"
#include "flow/player_handler.h"
#include "jobs/mini_game_machine.h"
#include "navigation/navigator/navigation_helper.h"
#include "navigation/navigator/navigator_module.h"
#include "progression/quests/daily_quests_provider.h"
#include "progression/quests/quest_context.h"
#include "progression/records.h"

namespace game
{

IQuestTracker::IQuestTracker(Game& game, const BaseQuestRule& rule)
    : _game(game), _rule(rule), _persistent(std::make_shared<QuestPersistentItem>())
{
}

// A target of 500 gives the rule's id followed by "_500".
std::string IQuestTracker::GetId() const { return Format("{0}_{1}", GetRuleId(), _progress.GetTargetCount()); }
Phrase IQuestTracker::GetTitle() const { return Ln::Get(_game, _rule.title, _progress.GetTargetCount()); }
Phrase IQuestTracker::GetDescription() const { return Ln::Get(_game, _rule.description); }

// Rewrites one and the same object, so whoever holds the pointer sees the new state after the next
// call.
const std::shared_ptr<QuestPersistentItem>& IQuestTracker::GetPersistentData()
{
    *_persistent = {.ruleId = GetRuleId(),
                    .count = _progress.GetPlayerCount(),
                    .target = _progress.GetTargetCount(),
                    .rewardXp = _rewardXp,
                    .rewardMoney = _rewardMoney,
                    .hasRewardBox = _hasRewardBox,
                    .rewardReceived = _rewardReceived};
    return _persistent;
}

void IQuestTracker::StartTracking(const QuestContext& context)
{
    // The context must be set first, since Track reaches the scene through it.
    _context = &context;
    Track();
}

void IQuestTracker::StopTracking()
{
    _guidance.Clear();
    _listeners.Clear();
    _routine.Stop();
    Untrack();
    // Untrack may still need the context, so it is dropped last.
    _context = nullptr;
}

void IQuestTracker::UserTargetActivated()
{
    _guidance.Clear();
    Guide();
}

void IQuestTracker::UserTargetDeactivated()
{
    _guidance.Clear();
    if (HasTarget())
        context().navigator.Release();
}

void IQuestTracker::Increment(int amount)
{
    if (IsFinished())
        return;
    // A listener may drop the quest.
    const QuestTrackerPtr self = shared_from_this();
    const int rate = GetUpdateRate();
    // With a rate of 10, a count of 27 and 5 more give 7 + 5 = 12, so a notice is due; 21 and 5
    // more give 6, so none is. The sum is 64-bit because a large amount could overflow an int.
    const bool overRated = std::int64_t(_progress.GetPlayerCount() % rate) + amount >= rate;
    _progress.Increment(amount);
    // Read before the event: if a listener finishes the quest by a nested call, only that call
    // raises OnCompleteEvent.
    const bool isFinished = IsFinished();
    OnChangedEvent.Raise(self, overRated);
    if (isFinished)
        OnCompleteEvent.Raise(self);
}

// False outside tracking, so NavigateNext does nothing then instead of using a null context.
bool IQuestTracker::IsUserTarget() const { return _context && _context->dailyQuestsProvider.IsActive(*this); }

void IQuestTracker::StartRoutine(Routine routine)
{
    _routine.Stop();
    _routine = context().gamePlayHandler.StartRoutine(std::move(routine));
}

// ---- Ways to lead the player

void IQuestTracker::Navigate(const std::shared_ptr<TargetList>& list)
{
    // Some lists are shared: by this name the quest knows its own when another takes its place.
    list->Id = GetRuleId();
    context().navigator.Navigate(list);
}

void IQuestTracker::NavigateNext()
{
    if (IsUserTarget())
        context().navigator.NavigateNext({}, false);
}

void IQuestTracker::NavigateToVehicle() { Navigate(NavigationHelper::GetForVehicle(_game, GetRuleId())); }

void IQuestTracker::GuideToVehicle()
{
    ExplorationState& exploration = context().playerMachine.explorationState();
    NavigatorModule& navigator = context().navigator;
    NavigateToVehicle();
    _guidance.Add(exploration.OnDrivingEvent.Subscribe([&navigator] { navigator.Disable(); }));
    _guidance.Add(
        exploration.OnTryLeaveVehicleEvent.Subscribe([&navigator](VehicleExitReason) { navigator.Enable(); }));
    // He may be driving already when the guidance begins, and the subscription alone would not
    // notice.
    if (context().playerHandler.GetCurrentVehicle())
        navigator.Disable();
}

void IQuestTracker::GuideToJob(MiniGameType job)
{
    const auto lead = [this, job] { Navigate(NavigationHelper::GetForMiniGameType(_game, GetRuleId(), job)); };
    lead();
    BaseState* const state = context().miniGameMachine.GetState(job);
    // Without such a state the route simply stays in sight.
    if (!state)
        return;
    NavigatorModule& navigator = context().navigator;
    _guidance.Add(state->OnEnterStateEvent.Subscribe([&navigator] { navigator.Disable(); }));
    // The job may have released the navigator.
    _guidance.Add(state->OnExitStateEvent.Subscribe(lead));
    if (state->isActive())
        navigator.Disable();
}

} // namespace game
