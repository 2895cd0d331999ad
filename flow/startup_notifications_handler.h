#pragma once

#include "core/names.h"
#include "platform/base/events.h"

namespace game
{

class BpDataProvider;
class BpProvider;
class DailyQuestsController;
class DailyQuestsProvider;
class EventMachine;

/// Tells the player, as he begins, of rewards that wait and of new daily quests.
class StartupNotificationsHandler
{
public:
    void Init(BpProvider& bpProvider, DailyQuestsProvider& dailyQuestsProvider,
              DailyQuestsController& dailyQuestsController, EventMachine& eventMachine);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    // Whether there was something to tell.

    bool TrySendBattlePassNotifications();
    bool TrySendQuestsNotifications();

private:
    void OnBeforeTrackingStart();

    const BpDataProvider* _battlePass = nullptr;
    DailyQuestsProvider* _dailyQuestsProvider = nullptr;
    DailyQuestsController* _dailyQuestsController = nullptr;
    EventMachine* _eventMachine = nullptr;
    Subscriptions _listeners;
};

} // namespace game
