#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/base/life.h"

namespace game
{

class BpDataProvider;
class BpProvider;
class DailyQuestsController;
class DailyQuestsProvider;
class EventMachine;
class PlayerAttention;

/// Tells the player, once he is free, of rewards that wait and of new daily quests.
class StartupNotificationsHandler
{
public:
    void Init(BpProvider& bpProvider, DailyQuestsProvider& dailyQuestsProvider,
              DailyQuestsController& dailyQuestsController, EventMachine& eventMachine,
              PlayerAttention& playerAttention);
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
    PlayerAttention* _playerAttention = nullptr;
    Subscriptions _listeners;
    OwnLife _life;
};

} // namespace game
