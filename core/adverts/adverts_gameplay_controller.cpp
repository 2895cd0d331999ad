/*
 * Ties a gift to the interstitials that follow a countdown. OnBreakPauseRun counts up and shows
 * the gift for the new number; OnInterstitialRequested offers the gift for that same number, and
 * the player's choice leads to the advert, to a doubled gift or to the plain gift. After an
 * interstitial the gift is handed over in OnInterstitialComplete.
 */
#include "core/adverts/adverts_gameplay_controller.h"

#include "core/adverts/adverts_provider.h"
#include "core/adverts/break_pause_provider.h"
#include "core/adverts/break_pause_screen.h"
#include "flow/event_machine.h"
#include "progression/gifts/gifts_controller.h"
#include "progression/rewards/gift_day_item.h"

namespace game
{

void AdvertsGameplayController::AddListeners()
{
    _listeners.Add(_breakPauseProvider.OnBreakPauseRun, this, &AdvertsGameplayController::OnBreakPauseRun);
    _listeners.Add(_advertsProvider.OnInterstitialRequestedEvent, this,
                   &AdvertsGameplayController::OnInterstitialRequested);
    _listeners.Add(_advertsProvider.OnInterstitialCompleteEvent.Subscribe(
        [this](const AdCompleteEvent&) { OnInterstitialComplete(); }));
}

void AdvertsGameplayController::OnBreakPauseRun(BreakPauseScreen& screen)
{
    // Counted before the lookup, so the first countdown asks for gift 1. OnInterstitialRequested
    // must not count again, or it would present another gift than the countdown did.
    ++_currentAdvertsCount;
    const GiftDayItem& gift = _giftsController.GetAdvertsGift(_currentAdvertsCount);
    screen.SetGift(gift.GetCountOrDescription(_game), gift.icon);
}

void AdvertsGameplayController::OnInterstitialRequested(const std::string& placement)
{
    const GiftDayItem& gift = _giftsController.GetAdvertsGift(_currentAdvertsCount);
    // The x2 in the text is not derived from BonusMultiplier and has to be changed along with it.
    _eventMachine.FireLootPresent({.Placement = "interstitial_consumable_x2",
                                   .Title = gift.GetCountOrDescription(_game),
                                   .Icon = gift.icon,
                                   .HasBonus = _advertsProvider.IsRewardedAvailable(),
                                   .Multiplier = BonusMultiplier,
                                   .OnComplete = [this, placement] { _advertsProvider.TriggerInterstitial(placement); },
                                   .OnCompleteWithBonus =
                                       [this] {
                                           _giftsController.GiveAdvertsGift({}, BonusMultiplier);
                                           // No interstitial was shown on this path, so the
                                           // cooldown that normally restarts when one is hidden is
                                           // restarted by hand.
                                           _advertsProvider.RefreshInterstitialTime();
                                       },
                                   .OnUnseen = [this] { _giftsController.GiveAdvertsGift({}, 1); }});
}

// Runs after an interstitial was hidden, not after a failed display. This is the one path that
// passes _offer on; the others give an empty function.
void AdvertsGameplayController::OnInterstitialComplete() { _giftsController.GiveAdvertsGift(_offer, 1); }

} // namespace game
