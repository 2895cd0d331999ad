/*
 * Turns events of the daily quests, of timers and of missions into changes of the badges that the
 * counters provider keeps. Init has to run before AddListeners, which goes through the three
 * pointers that Init stores. From then on an event leads either to a raise by 1 or to a watch of
 * the daily quests' counter, until RemoveListeners ends the subscriptions.
 */
#include "core/services/counters_handler.h"

#include "core/services/counters_provider.h"
#include "flow/event_machine.h"
#include "progression/quests/daily_quests_controller.h"

namespace game
{
namespace
{

/// The badge that the end of a mission raises, by the mission's id.
const Map<std::string, std::string> MissionCounters = {{"m5", "Shop.WeaponsCategory.WeaponsPistols"}};

} // namespace

void CountersHandler::Init(EventMachine& eventMachine, DailyQuestsController& dailyQuestsController,
                           IMissionChain& missions)
{
    _eventMachine = &eventMachine;
    _dailyQuestsController = &dailyQuestsController;
    _missions = &missions;
}

void CountersHandler::AddListeners()
{
    // The four events carry different arguments, so one generic lambda takes and ignores whatever
    // comes.
    const auto watch = [this](const auto&...) { WatchDailyQuests(); };
    _listeners.Add(_eventMachine->OnDailyQuestsShow.Subscribe(watch));
    _listeners.Add(_dailyQuestsController->OnQuestsRewardReceivedEvent.Subscribe(watch));
    _listeners.Add(_dailyQuestsController->OnItemRewardReceivedEvent.Subscribe(watch));
    _listeners.Add(_dailyQuestsController->OnItemSkippedEvent.Subscribe(watch));
    _listeners.Add(_eventMachine->OnTimerStopped, this, &CountersHandler::OnTimerStopped);
    _listeners.Add(_eventMachine->OnTimerCounterRemoved, this, &CountersHandler::OnTimerCounterRemoved);
    _listeners.Add(_missions->OnCompleteEvent, this, &CountersHandler::OnMissionComplete);
}

void CountersHandler::WatchDailyQuests() { _countersProvider.WatchCounter(DailyQuestsCounter); }

void CountersHandler::OnTimerStopped(std::string id) { _countersProvider.IncrementCounter(id, 1); }

void CountersHandler::OnTimerCounterRemoved(std::string id, bool isMax)
{
    if (isMax)
        _countersProvider.IncrementCounter(id, 1);
}

void CountersHandler::OnMissionComplete(const MissionPtr& mission)
{
    // A mission without an entry gives null and changes nothing. The badge is raised only from 0,
    // so finishing "m5" twice before the player looks leaves it at 1, not 2.
    const std::string* const badge = MissionCounters.Find(mission->GetID());
    if (badge && _countersProvider.GetCount(*badge) <= 0)
        _countersProvider.IncrementCounter(*badge, 1);
}

} // namespace game
