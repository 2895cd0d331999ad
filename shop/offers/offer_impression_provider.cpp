/*
 * Picks an offer at certain moments of play and opens it: after the start, as minutes pass, after
 * an advert, and when money drops below zero. Each moment ends in Show, which checks that nothing
 * such as a fade or mini-game is in the way, narrows the rules to those that still apply, counts
 * the impression and opens the offer. Play-time offers try at each minute and claim the player's
 * attention themselves; the others wait for it through ShowLater. Init must run first, as the
 * listeners and checks use the pointers it sets.
 */
#include "shop/offers/offer_impression_provider.h"

#include "core/configuration/config_provider.h"
#include "core/start/provider_container.h"
#include "core/start/registration_provider.h"
#include "core/start/scene_provider.h"
#include "core/time/session_timer_provider.h"
#include "core/time/times.h"
#include "flow/game_play_handler.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/player_attention.h"
#include "flow/ui_game_handler.h"
#include "jobs/mini_game_machine.h"
#include "platform/game.h"
#include "progression/partner/hamster_provider.h"
#include "shop/products/shop_provider.h"
#include "shop/records.h"

namespace game
{

void OfferImpressionProvider::Init(GamePlayHandler& gamePlayHandler, ShopProvider& shopProvider,
                                   const RegistrationProvider& registrationProvider,
                                   SessionTimerProvider& sessionTimerProvider, InventoryMachine& inventoryMachine,
                                   MiniGameMachine& miniGameMachine, const UIGameHandler& uiGameHandler,
                                   PlayerAttention& playerAttention)
{
    _gamePlayHandler = &gamePlayHandler;
    _shopProvider = &shopProvider;
    _registrationProvider = &registrationProvider;
    _sessionTimerProvider = &sessionTimerProvider;
    _inventoryMachine = &inventoryMachine;
    _miniGameMachine = &miniGameMachine;
    _uiGameHandler = &uiGameHandler;
    _playerAttention = &playerAttention;
}

void OfferImpressionProvider::AddListeners()
{
    InventoryState& inventory = _inventoryMachine->state();
    const ItemObject& money = _inventoryMachine->GetMoneyItem();
    _listeners.Add(_sessionTimerProvider->OnSessionMinuteChangedEvent, this,
                   &OfferImpressionProvider::OnSessionMinuteChanged);
    _listeners.Add(inventory.OnCreated(money), this, &OfferImpressionProvider::OnMoneyCreated);
    _listeners.Add(inventory.OnChanged(money), this, &OfferImpressionProvider::OnMoneyChanged);
}

// ---- Moments

void OfferImpressionProvider::Starting() { _gamePlayHandler->StartRoutine(ShowStartingOffer()); }

Routine OfferImpressionProvider::ShowStartingOffer()
{
    // The loader still covers the city, and needs the time that an offer stops.
    while (_gamePlayHandler->providerContainer().sceneProvider().isLoading())
        co_await NextFrame();
    co_await Seconds(_data.startingDelay);
    ShowLater(OfferTriggerEvent::Starting);
}

void OfferImpressionProvider::OnSessionMinuteChanged(int minute)
{
    // Kept before the check, since ShowPlaytimeOffer compares it with the first minute allowed.
    _minute = minute;
    // Asked again each minute.
    if (_playerAttention->IsFree() && Show(OfferTriggerEvent::Playtime))
        _playerAttention->Take();
}

void OfferImpressionProvider::OnMoneyChanged(const InventorySlotPtr& moneySlot, int delta)
{
    // A slot created below zero counts too, as OnMoneyCreated passes its whole amount as the
    // change. From 50, paying 80 leaves -30 and asks for an offer; earning 10 then leaves -20 and
    // asks for none.
    if (delta <= 0 && moneySlot->amount() < 0)
        ShowLater(OfferTriggerEvent::NegativeBalance);
}

// ---- Choice

void OfferImpressionProvider::ShowLater(OfferTriggerEvent trigger)
{
    // The rules, the intervals and what is on screen are judged when the player is free, not at
    // the moment of this call.
    _playerAttention->WhenFree(_gamePlayHandler->life(), [this, trigger] { return Show(trigger); });
}

bool OfferImpressionProvider::Show(OfferTriggerEvent trigger)
{
    if (!IsAllowed(trigger))
        return false;
    const Rules candidates = GetCandidates(trigger);
    if (trigger == OfferTriggerEvent::Playtime)
        return ShowPlaytimeOffer(candidates);
    for (const OfferImpressionRule* const rule : candidates)
    {
        // Checked before counting: a rule that still waits leaves no trace, and the next one gets
        // its chance.
        if (!HasIntervalPassed(*rule))
            continue;
        // With onlyOdd, the 1st and 3rd are shown and the 2nd is passed over, though it too uses
        // up the limit and restarts the interval.
        const int impressions = Count(*rule->product);
        // One that comes every other time is counted each time.
        if (trigger == OfferTriggerEvent::Interstitial && rule->onlyOdd && impressions % 2 == 0)
            continue;
        Open(*rule->product);
        return true;
    }
    return false;
}

bool OfferImpressionProvider::ShowPlaytimeOffer(const Rules& candidates)
{
    const PlayTimeTriggerData last = _storage.GetData()->GetPlayTimeData();
    // The wait must be exceeded: with 43200, a try 43200 seconds after the last offer is refused
    // and one at 43201 goes through. A timestamp of 0 skips the wait.
    if (candidates.empty() || _minute < _data.playTimeMinute ||
        (last.timestamp > 0 && now() - last.timestamp <= _data.playTimeInterval))
        return false;
    // They take turns.
    const int position = last.index % int(candidates.size());
    // The remainder keeps the turn inside a list that shrinks as products are bought or used up: a
    // stored 3 gives 0 with three candidates and 1 with two.
    ProductItemData& product = *candidates[std::size_t(position)]->product;
    // Not saved here: Count, right after, writes the storage.
    _storage.GetData()->SetPlayTimeData(position + 1, now());
    Count(product);
    Open(product);
    return true;
}

bool OfferImpressionProvider::IsAllowed(OfferTriggerEvent trigger) const
{
    const ProviderContainer& services = _gamePlayHandler->providerContainer();
    if (_uiGameHandler->IsFaded() || _miniGameMachine->IsActive(MiniGameType::Collector) ||
        services.hamsterProvider().IsOnScreen() || services.sceneProvider().isLoading())
        return false;
    // Only play-time offers wait for a number of sessions: with a setting of 3, two sessions are
    // too few and three are enough.
    return trigger != OfferTriggerEvent::Playtime ||
           _registrationProvider->GetSessions() >= ConfigProvider::config()->ShowOfferSession;
}

OfferImpressionProvider::Rules OfferImpressionProvider::GetCandidates(OfferTriggerEvent trigger) const
{
    Rules candidates;
    // Keeps the order of the rules, which decides who is tried first. A limit of 3 lets a count of
    // 2 through but not 3. A rule for this moment must have its product set.
    for (const OfferImpressionRule& rule : _data.rules)
    {
        if (rule.offerTrigger == trigger && !_shopProvider->IsProductPurchased(*rule.product) &&
            (rule.impressions <= 0 || GetImpressionsCount(*rule.product) < rule.impressions))
            candidates.push_back(&rule);
    }
    return candidates;
}

bool OfferImpressionProvider::HasIntervalPassed(const OfferImpressionRule& rule) const
{
    // Counts and times are kept under the dashboard name, so rules for the same product share
    // them, whatever their moment.
    const std::int64_t last = _storage.GetData()->GetImpressionsData(NameOf(rule.product->dashboardName)).timestamp;
    return rule.interval <= 0 || last <= 0 || now() - last >= rule.interval;
}

int OfferImpressionProvider::GetImpressionsCount(const ProductItemData& product) const
{
    return _storage.GetData()->GetImpressionsData(NameOf(product.dashboardName)).impressions;
}

int OfferImpressionProvider::Count(const ProductItemData& product)
{
    _storage.GetData()->Impression(NameOf(product.dashboardName), now());
    _storage.Save();
    return GetImpressionsCount(product);
}

void OfferImpressionProvider::Open(ProductItemData& product)
{
    _shopProvider->ShowSingleOffer(_gamePlayHandler->life(), product);
}

std::int64_t OfferImpressionProvider::now() const
{
    return Times::UtcNowDateTimeSeconds(_gamePlayHandler->game().clock());
}

REFLECT_FIELDS(OfferImpressionRule, product, impressions, interval, offerTrigger, onlyOdd)

REFLECT(OfferImpressionData, Asset)
{
    FIELDS(OfferImpressionData, startingDelay, playTimeInterval, playTimeMinute, rules)
}

} // namespace game
