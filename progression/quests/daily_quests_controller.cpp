/*
 * Stands between the provider, which holds the day's quests, and one gameplay scene. The
 * provider's events are passed on through the controller's own, and questions about the day go
 * straight to the provider. Tracking begins only once Starting has passed its delay, and pauses
 * while the quests are updated. Init must come before Starting and before a claim or skip, as
 * these use the context unchecked. Claims go through an advert first and check again in its
 * callback, since the state may have changed meanwhile.
 */
#include "progression/quests/daily_quests_controller.h"

#include "core/adverts/adverts_placements.h"
#include "core/adverts/adverts_provider.h"
#include "navigation/navigator/navigator_module.h"
#include "progression/gifts/gifts_controller.h"
#include "progression/quests/daily_quests_provider.h"

namespace game
{

namespace
{

// The lambda keeps a reference to the target, so the subscription must not outlive it; here both
// are members of the same controller.
template <class... Args>
Subscription Forward(Event<Args...>& from, Event<Args...>& to)
{
    return from.Subscribe([&to](Args... args) { to.Raise(args...); });
}

} // namespace

DailyQuestsController::DailyQuestsController(DailyQuestsProvider& dailyQuestsProvider)
    : _dailyQuestsProvider(dailyQuestsProvider)
{
    _listeners.Add(Forward(dailyQuestsProvider.OnItemChangedEvent, OnItemChangedEvent));
    _listeners.Add(Forward(dailyQuestsProvider.OnItemCompleteEvent, OnItemCompleteEvent));
    _listeners.Add(Forward(dailyQuestsProvider.OnItemRewardReceivedEvent, OnItemRewardReceivedEvent));
    _listeners.Add(Forward(dailyQuestsProvider.OnBundleCompleteEvent, OnQuestsCompleteEvent));
    _listeners.Add(Forward(dailyQuestsProvider.OnBundleCreatedEvent, OnQuestsCreatedEvent));
    _listeners.Add(Forward(dailyQuestsProvider.OnQuestsRewardReceivedEvent, OnQuestsRewardReceivedEvent));
    _listeners.Add(Forward(dailyQuestsProvider.OnRemainingTimeChangedEvent, OnRemainingTimeChangedEvent));
    // These two bracket an update: tracking stops before it and, if the scene is ready, starts
    // again after it.
    _listeners.Add(dailyQuestsProvider.OnBeforeQuestsUpdateEvent, this, &DailyQuestsController::StopTracking);
    _listeners.Add(dailyQuestsProvider.OnAfterQuestsUpdateEvent, this, &DailyQuestsController::StartTracking);
}

Routine DailyQuestsController::Starting()
{
    co_await Seconds(_dailyQuestsProvider.GetData().readyDelay);
    // Set before StartTracking, which does nothing without it. The event comes in between, so that
    // listeners hear of the start before a quest counts.
    _ready = true;
    OnBeforeTrackingStartEvent.Raise();
    StartTracking();
}

void DailyQuestsController::Dispose()
{
    // Cleared first, so that a later update of the quests can't start the tracking again.
    _listeners.Clear();
    StopTracking();
}

void DailyQuestsController::StartTracking()
{
    // The order matters: while _ready is false the context isn't touched, as an update may come
    // before Init. The navigator is listened to only if the provider returns true.
    if (_ready && _dailyQuestsProvider.StartTracking(*_context))
        _targetChanged = _context->navigator.OnTargetChanged.Subscribe(
            [this](const TargetListPointer& previous, const TargetListPointer& next) {
                _dailyQuestsProvider.OnTargetChanged(previous, next);
            });
}

void DailyQuestsController::StopTracking()
{
    _targetChanged.End();
    _dailyQuestsProvider.StopTracking();
}

// ---- The day

const std::vector<QuestTrackerPtr>& DailyQuestsController::GetTrackers() const
{
    return _dailyQuestsProvider.GetTrackers();
}

std::vector<QuestTrackerPtr> DailyQuestsController::GetTrackersWithReadyReward() const
{
    const QuestBundle* const bundle = _dailyQuestsProvider.GetBundle();
    return bundle ? bundle->GetTrackersWithReadyRewards() : std::vector<QuestTrackerPtr>();
}

int DailyQuestsController::GetQuestsTotalCount() const { return _dailyQuestsProvider.GetQuestsTotalCount(); }
int DailyQuestsController::GetQuestsCompleteCount() const { return _dailyQuestsProvider.GetQuestsCompleteCount(); }
int DailyQuestsController::GetQuestsReceivedRewardCount() const
{
    return _dailyQuestsProvider.GetQuestsReceivedRewardCount();
}
TimeSpan DailyQuestsController::GetRemainingTime() const { return _dailyQuestsProvider.GetRemainingTime(); }
bool DailyQuestsController::IsRewardReceived() const { return _dailyQuestsProvider.IsQuestsRewardReceived(); }
bool DailyQuestsController::CanClaimReward() const { return _dailyQuestsProvider.CanClaimReward(); }

bool DailyQuestsController::IsEventActionActive() const
{
    // GetTrackers returns a reference, so both calls name the same vector and the iterator can be
    // compared with its end. Without such a quest the answer is false.
    const auto run = std::ranges::find(GetTrackers(), QuestBundle::QuestEventActionId, &IQuestTracker::GetRuleId);
    return run != GetTrackers().end() && !(*run)->IsFinished();
}

// ---- What the player does in the list

void DailyQuestsController::ApplyItemReward(const QuestTrackerPtr& tracker)
{
    if (tracker->IsRewardReceived())
        return;
    // Holds the tracker by value, as the caller's reference may be gone when the callback runs.
    const auto claim = [this, tracker] {
        // Two quick taps ask twice.
        if (!tracker->IsRewardReceived())
            _dailyQuestsProvider.SetTrackerRewardReceived(tracker);
    };
    _context->advertsProvider.ShowInterstitial(_life, "quest_claim_task", claim, InterStyle::Gift);
}

void DailyQuestsController::ApplyBundleReward()
{
    // Null if there is no bundle or its reward has been received. Asked before the advert and
    // again in its callback, so a bundle claimed or dropped meanwhile pays nothing.
    const auto reward = [this]() -> const GiftDayItem* {
        const QuestBundle* const bundle = _dailyQuestsProvider.GetBundle();
        return bundle && !bundle->IsRewardReceived() ? bundle->GetReward() : nullptr;
    };
    if (!reward())
        return;
    // The reward is marked as received only in the callback given to the gifts controller, not
    // when the advert ends.
    const auto claim = [this, reward] {
        if (const GiftDayItem* const gift = reward())
            _context->giftsController.GiveDailyQuestReward(*gift,
                                                           [this] { _dailyQuestsProvider.SetQuestsRewardReceived(); });
    };
    _context->advertsProvider.ShowInterstitial(_life, "quest_claim_chest", claim, InterStyle::Gift);
}

bool DailyQuestsController::CanSkipItem(const QuestTrackerPtr& tracker) const
{
    return _dailyQuestsProvider.HasQuestToSkip() && _dailyQuestsProvider.CanBeSkipped(tracker);
}

void DailyQuestsController::SkipItem(const QuestTrackerPtr& tracker)
{
    if (!CanSkipItem(tracker))
        return;
    const std::string placement =
        AdvertsPlacements::QuestSkipPlacement(tracker->GetRule().assetName(), tracker->GetProgress().GetTargetCount());
    _context->advertsProvider.ShowRewarded(_life, placement, [this, tracker] {
        // Subscribers hear of a skip only if the provider carried it out, as the quest may have
        // changed during the advert.
        if (_dailyQuestsProvider.SkipQuest(tracker))
            OnItemSkippedEvent.Raise(tracker);
    });
}

void DailyQuestsController::ShowCloseScreenInterstitial(std::function<void()> onComplete)
{
    _context->advertsProvider.ShowInterstitial(_life, "quest_close", std::move(onComplete), InterStyle::Gift);
}

} // namespace game
