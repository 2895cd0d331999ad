#pragma once

#include "missions/chain/mission.h"
#include "platform/base/events.h"

#include <string>
#include <vector>

namespace game
{

class CountersProvider;
class DailyQuestsController;
class EventMachine;

/// Changes the badges with what happens in a gameplay scene.
class CountersHandler
{
public:
    static constexpr const char* DailyQuestsCounter = "quests.cnt";
    /// What the badge of the phone's button sums up: nothing so far.
    static inline const std::vector<std::string> PhoneCounters = {"none"};

    explicit CountersHandler(CountersProvider& countersProvider) : _countersProvider(countersProvider) {}
    void Init(EventMachine& eventMachine, DailyQuestsController& dailyQuestsController, IMissionChain& missions);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    /// The player has seen the daily quests.
    void WatchDailyQuests();

private:
    void OnTimerStopped(std::string id);
    void OnTimerCounterRemoved(std::string id, bool isMax);
    void OnMissionComplete(const MissionPtr& mission);

    CountersProvider& _countersProvider;
    EventMachine* _eventMachine = nullptr;
    DailyQuestsController* _dailyQuestsController = nullptr;
    IMissionChain* _missions = nullptr;
    Subscriptions _listeners;
};

} // namespace game
