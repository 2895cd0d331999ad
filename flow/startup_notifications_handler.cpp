/*
 * Waits for the daily quests controller to announce that tracking is about to start, then leaves a
 * check with PlayerAttention, which asks first the battle pass and then the quests and fires the
 * matching events. The check returns true if either of the two had something to tell. Init has to
 * run before AddListeners, which already dereferences the controller.
 */
#include "flow/startup_notifications_handler.h"

#include "core/saving/storage.h"
#include "flow/event_machine.h"
#include "flow/player_attention.h"
#include "progression/battlepass/bp_provider.h"
#include "progression/quests/daily_quests_controller.h"
#include "progression/quests/daily_quests_provider.h"
#include "progression/records.h"

namespace game
{

void StartupNotificationsHandler::Init(BpProvider& bpProvider, DailyQuestsProvider& dailyQuestsProvider,
                                       DailyQuestsController& dailyQuestsController, EventMachine& eventMachine,
                                       PlayerAttention& playerAttention)
{
    _battlePass = &bpProvider.GetDataProvider();
    _dailyQuestsProvider = &dailyQuestsProvider;
    _dailyQuestsController = &dailyQuestsController;
    _eventMachine = &eventMachine;
    _playerAttention = &playerAttention;
}

void StartupNotificationsHandler::AddListeners()
{
    _listeners.Add(_dailyQuestsController->OnBeforeTrackingStartEvent, this,
                   &StartupNotificationsHandler::OnBeforeTrackingStart);
}

void StartupNotificationsHandler::OnBeforeTrackingStart()
{
    _playerAttention->WhenFree(_life, [this] {
        const bool hasRewards = TrySendBattlePassNotifications();
        // The quests stand left of the || on purpose: with hasRewards first, short-circuiting
        // would skip them whenever the battle pass had something.
        return TrySendQuestsNotifications() || hasRewards;
    });
}

bool StartupNotificationsHandler::TrySendBattlePassNotifications()
{
    const BpSeasonData* const season = _battlePass->GetActiveSeason();
    if (!season || _battlePass->GetActiveRewardsCount(*season) <= 0)
        return false;
    _eventMachine->FireBattlePassRewardsNotification();
    return true;
}

bool StartupNotificationsHandler::TrySendQuestsNotifications()
{
    Storage<QuestsStorage>& storage = _dailyQuestsProvider->GetStorage();
    const std::shared_ptr<QuestsStorage> record = storage.GetData();
    // The dates differ until the current quests have been announced. With startDate on day 12 and
    // lastNotificationDate on day 11 the event fires and day 12 is stored; the next check finds
    // them equal and goes on to the rewards.
    if (record->startDate != record->lastNotificationDate)
    {
        record->lastNotificationDate = record->startDate;
        storage.Save();
        _eventMachine->FireQuestsCreatedNotification();
        return true;
    }
    const QuestBundle* const bundle = _dailyQuestsProvider->GetBundle();
    if (!bundle || bundle->GetTrackersWithReadyRewards().empty())
        return false;
    _eventMachine->FireQuestsRewardsNotification();
    return true;
}

} // namespace game
