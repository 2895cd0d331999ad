/*
 * Attaches reports to adverts, shop, screens, partner, votes and player counters, and sends what
 * they say as named events. The Report methods subscribe the listeners, many of them built by
 * small factories; LogEvent takes the general reports, while LogFirebase takes a chosen few for
 * the second service. Selected counts and missions are matched exactly against the lists at the
 * top. Money and gold movements pass through OnSoftTransaction and OnHardTransaction, with gains
 * positive and prices negative. Balances and the day are read when an event fires, so the services
 * must outlive the subscriptions.
 */
#include "analytics/analytics_provider.h"
#include "core/adverts/adverts_provider.h"
#include "core/configuration/config_provider.h"
#include "core/start/registration_provider.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "platform/services/analytics.h"
#include "progression/discount/discount_offer_provider.h"
#include "progression/partner/hamster_provider.h"
#include "progression/quests/daily_quests_provider.h"
#include "progression/quests/notifications.h"
#include "progression/rewards/gifts_provider.h"
#include "progression/vote/vote_provider.h"
#include "shop/player_provider.h"
#include "shop/products/iap_provider.h"
#include "shop/products/products.h"
#include "shop/products/shop_provider.h"

#include <algorithm>

namespace game
{
namespace
{

using Text = const std::string&;

// Counts at which the second service hears of the player; a count that jumps over one of them is none.
constexpr int RvAdvLogged[] = {3, 4, 5};
constexpr int IntAdvLogged[] = {2, 3, 4};
constexpr int ObservableMinutes[] = {5, 10, 30, 60, 90, 100, 120};
// Shared by the lifetime count and the session record, so a change here moves the milestones of
// both.
constexpr int ObservableKills[] = {5, 10, 20, 30, 50, 80, 100};
constexpr int ObservableStunts[] = {5, 10, 20, 30, 50, 80, 100};
constexpr int ObservableDailyGiftsDays[] = {1, 3, 5, 7, 10, 14};
constexpr std::string_view ObservableMissions[] = {"m5", "m6", "m8", "m12", "m13"};
/// Minutes count on the day of the installation only.
constexpr int RegistrablePlaytimeDay = 0;

/// Of a row of failed loads only the first are reported; -1 is an advert that could not be shown.
constexpr int MaxReportedRetries = 2;

// The types may differ as long as they can be compared: a std::string id is looked up among string
// views, and an int in a span or an array.
template <class List, class Value>
bool Contains(const List& list, const Value& value)
{
    return std::ranges::find(list, value) != std::ranges::end(list);
}

} // namespace

// ---- Start

void AnalyticsProvider::LogSession(const std::string& name)
{
    // The offer may be null, and the session is then reported with "unknown" in its place.
    const DiscountOfferGroupData* const offer = _services->discountOfferProvider.GetDataProvider().GetOffer();
    LogEvent(name, {{"count", _registrationProvider.GetSessions()},
                    {"discount_event", offer ? offer->id : "unknown"},
                    {"quest_count", _services->dailyQuestsProvider.GetQuestsTotalCount()},
                    {"config_version", ConfigProvider::config()->Version}});
}

// ---- Adverts

void AnalyticsProvider::ReportAdverts()
{
    AdvertsProvider& adverts = _services->advertsProvider;
    // The name is captured as a pointer, so it has to outlive the listener; the literals passed
    // below do.
    const auto placement = [this](const char* name) {
        return [this, name](Text placement) { LogEvent(name, "placement", placement); };
    };
    // Builds a listener that reports each finished advert and, at chosen counts, a milestone as
    // well. The copied span still points at the caller's array, which must therefore be static, as
    // the lists above are.
    const auto completed = [this](const char* name, const char* milestone, std::span<const int> observed) {
        return [=, this](const AdCompleteEvent& advert) {
            LogEvent(name,
                     {{"placement", advert.Placement}, {"count", advert.Count}, {"total_revenue", advert.Revenue}});
            // The count becomes part of the name: the third rewarded advert sends "rv_completed"
            // and "rv_viewed_3", the sixth only "rv_completed".
            if (Contains(observed, advert.Count))
                LogFirebase({milestone + std::to_string(advert.Count), {"value", advert.Revenue}});
        };
    };
    const auto failed = [this](const char* name) {
        return [this, name](Text unit, int retry, int error) {
            // Retries -1, 0, 1 and 2 pass and 3 is the first to be dropped, so a long run of
            // failures cannot flood the reports.
            if (retry <= MaxReportedRetries)
                LogEvent(name, {{"unit", unit}, {"error_code", error}, {"count", retry}});
        };
    };
    _reports.Add(adverts.OnInterstitialStartedEvent, placement("int_started"));
    _reports.Add(adverts.OnInterstitialStartedUninitializedEvent, placement("int_started_uninitialized"));
    _reports.Add(adverts.OnInterstitialCompleteEvent, completed("int_completed", "int_viewed_", IntAdvLogged));
    _reports.Add(adverts.OnInterstitialFailedEvent, failed("int_failed"));
    _reports.Add(adverts.OnRewardedStartedEvent, placement("rv_started"));
    _reports.Add(adverts.OnRewardedStartedUninitializedEvent, placement("rv_started_uninitialized"));
    _reports.Add(adverts.OnRewardedCompleteEvent, completed("rv_completed", "rv_viewed_", RvAdvLogged));
    _reports.Add(adverts.OnRewardedCanceledEvent, placement("rv_canceled"));
    _reports.Add(adverts.OnRewardedPaidEvent, [this](const AdPaidEvent& advert) {
        LogEvent("rv_paid", {{"placement", advert.Placement}, {"count", advert.Count}});
    });
    _reports.Add(adverts.OnRewardedFailedEvent, failed("rv_failed"));
    // Revenue from an advert goes to the second service alone, under the platform's own event name
    // for impressions, with value and currency as separate parameters.
    _reports.Add(adverts.OnAdPaidEvent, [this](const AdEvent& advert) {
        LogFirebase({Analytics::EventAdImpression, Reports::Params{{"ad_platform", advert.AdPlatform},
                                                                   {"ad_source", advert.NetworkName},
                                                                   {"ad_unit_name", advert.AdUnitIdentifier},
                                                                   {"ad_format", advert.AdFormat},
                                                                   {"value", advert.Revenue},
                                                                   {"currency", advert.AdCurrency}}});
    });
}

// ---- Shop, money and gifts

void AnalyticsProvider::ReportShop()
{
    EventMachine& events = _services->eventMachine;
    const auto asset = [this](const char* name) {
        return [this, name](const Asset* asset) { LogEvent(name, "title", asset->assetName()); };
    };
    const auto assetWith = [this](const char* name, const char* parameter) {
        return [=, this](const Asset* asset, Text value) {
            LogEvent(name, {{"title", asset->assetName()}, {parameter, value}});
        };
    };
    _reports.Add(events.OnShopShow, assetWith("shop_show", "placement"));
    _reports.Add(events.OnShopProductShow, assetWith("shop_show_product", "placement"));
    _reports.Add(events.OnShopCategoryChanged, asset("shop_category"));
    _reports.Add(events.OnShopProductChanged, asset("shop_product"));
    _reports.Add(events.OnMainMenuOffer, assetWith("main_menu_shop_offer", "action"));
    _reports.Add(events.OnRentOfferAction,
                 [this](Text action, Text item) { LogEvent("rent_offer", {{"title", item}, {"action", action}}); });
    _reports.Add(events.OnRentOfferExtended, [this](Text) { LogFirebase(Reports::Event("rent_offer_extended")); });
    _reports.Add(_services->iapProvider.OnBeforeProductAcceptedEvent,
                 [this](const ProductItemData& product, bool) { OnBeforeProductAccepted(product); });
    _reports.Add(events.OnItemPicked, [this](const ItemObject* item, int amount) {
        // Items are told apart by address, and what is not the money item is left unreported here.
        if (item == &_services->inventoryMachine.GetMoneyItem())
            OnSoftTransaction("money_pick", amount);
    });
    // A gift can hold both currencies, and then two transactions are sent before "loot". The
    // multiplier applies to both: 50 money and 2 gold at a multiplier of 3 report 150 and 6.
    // "loot" is sent even when the gift holds neither.
    _reports.Add(_services->giftsProvider.OnGiftAppliedEvent, [this](const GiftDayItem& gift, int multiplier) {
        if (gift.GetMoneyValue() > 0)
            OnSoftTransaction(gift.assetName(), gift.GetMoneyValue() * multiplier);
        if (gift.GetGoldValue() > 0)
            OnHardTransaction(gift.assetName(), gift.GetGoldValue() * multiplier);
        LogEvent("loot", "title", gift.assetName());
    });
    _reports.Add(_services->giftsProvider.calendar().OnScheduleCreatedEvent,
                 [this](const GiftEventData& gifts) { LogEvent("daily_gifts_scheduled", "id", gifts.Id); });
}

// The amount is signed: gains come in positive, and OnBeforeProductAccepted passes a price as
// negative. The balance is what the inventory holds at this moment; it is not worked out from the
// amount.
void AnalyticsProvider::OnSoftTransaction(const std::string& item, int amount)
{
    LogEvent("transaction", {{"title", item},
                             {"type", "soft"},
                             {"amount", amount},
                             {"balance", _services->inventoryMachine.GetMoneyAmount()}});
}

// The counterpart for gold, under an event name of its own, so soft and hard sums can be told
// apart by name as well as by type.
void AnalyticsProvider::OnHardTransaction(const std::string& item, int amount)
{
    LogEvent("transaction_hard", {{"title", item},
                                  {"type", "hard"},
                                  {"amount", amount},
                                  {"balance", _services->inventoryMachine.GetGoldAmount()}});
}

void AnalyticsProvider::OnItemPurchased(const PurchasableObject& purchasable, bool withDiscount)
{
    LogEvent("virtual_purchase", {{"title", NameOf(purchasable.title())}, {"discount_state", withDiscount}});
}

// Reports what a product gives, then what it costs, then the purchase itself. Take a product that
// is no offer, with one lot of 1000 money, priced 10 in a currency other than Soft, Advert and
// Dashboard, for which IsProductUnlocked is false: it sends a soft transaction of 1000,
// "virtual_purchase", a hard transaction of -10 and "shop_purchase".
void AnalyticsProvider::OnBeforeProductAccepted(const ProductItemData& product)
{
    const InventorySettings& items = _services->inventoryMachine.settings();
    for (const ProductLotData& lot : product.lots)
    {
        // A lot may have no main item, so the null check must stay ahead of the comparison. Lots
        // that hold other goods report no gain.
        if (lot.mainItem && lot.mainItem->item == items.moneyItem)
            OnSoftTransaction(lot.mainItem->assetName(), lot.mainItem->count);
        if (lot.mainItem && lot.mainItem->item == items.goldItem)
            OnHardTransaction(lot.mainItem->assetName(), lot.mainItem->count);
    }
    // Only a product with exactly one lot has a single item to name, and the size test also makes
    // front() valid. Offers, products with several lots and those with the Dashboard currency skip
    // to the last event, so their price is not reported as a transaction.
    if (product.currency != CurrencyType::Dashboard && !product.IsOffer() && product.lots.size() == 1 &&
        product.lots.front().mainItem)
    {
        const PurchasableObject& item = *product.lots.front().mainItem;
        OnItemPurchased(item, false);
        // An advert has paid it, or many have.
        if (product.currency != CurrencyType::Advert)
        {
            // An unlock replaces the price, so no money or gold is reported as spent. Otherwise a
            // currency other than Soft is booked as hard; a newly added currency would land there
            // without notice.
            if (_services->shopProvider.IsProductUnlocked(product))
                LogEvent("shop_unlock", "title", product.assetName());
            else if (product.currency == CurrencyType::Soft)
                OnSoftTransaction(NameOf(item.title()), -product.price);
            else
                OnHardTransaction(NameOf(item.title()), -product.price);
        }
    }
    LogEvent({"shop_purchase", {"title", product.assetName()}}, true);
}

// ---- Screens, buttons and what happens in the world

void AnalyticsProvider::ReportScreens()
{
    EventMachine& events = _services->eventMachine;
    _reports.Add(events.OnMenuViewed, [this](Text id) { LogMenuView(id); });
    _reports.Add(events.OnButtonClicked, [this](Text id) { LogButtonClick(id); });
    // The window's name becomes part of the event's name, so a new window brings a new event with
    // it.
    _reports.Add(events.OnWindowShow, [this](Text window) { LogEvent("window_show_" + window); });
    _reports.Add(events.OnWindowClose, [this](Text window) { LogEvent("window_close_" + window); });
    _reports.Add(events.OnNotificationShowed, [this](const BaseNotificationPresenter* notice) {
        // The event may come without a presenter; there is nothing to describe then.
        if (notice)
            LogEvent("popup_show",
                     {{"placement", notice->GetPlacement()}, {"type", NameOf(notice->GetNotificationType())}});
    });
    _reports.Add(events.OnExitOptionSelected,
                 [this](Text place, Text option) { LogEvent("exit_option", {{"title", place}, {"action", option}}); });
    _reports.Add(events.OnExitPlacementSelected, [this](Text place, Text placement) {
        LogEvent("exit_placement_option", {{"title", place}, {"placement", placement}});
    });
    _reports.Add(events.OnImprisonment, [this](Text place, int price, int balance) {
        LogEvent("imprisonment", {{"title", place}, {"amount", price}, {"balance", balance}});
    });
    // The text itself is the event's name, so whoever raises this event chooses what is reported.
    _reports.Add(events.OnSimpleEvent, [this](Text name) { LogEvent(name); });
    _reports.Add(events.OnPlayerFastTravelVisible, [this](Text placement) {
        // The exchange stores the new placement and hands back the old one, so a repeat is silent.
        // Starting from another placement, the run A, A, B, A sends three events, since only the
        // last one is remembered.
        if (std::exchange(_lastFastTravelPlacement, placement) != placement)
            LogEvent("mission_fast_travel_visible", "title", placement);
    });
    _reports.Add(events.OnPlayerFastTravel,
                 [this](Vector3, Quaternion, Text placement) { LogEvent("mission_fast_travel", "title", placement); });
}

// ---- The partner's codes, and votes

void AnalyticsProvider::ReportPartner()
{
    HamsterProvider& partner = _services->hamsterProvider;
    VoteProvider& votes = _services->voteProvider;
    const auto plain = [this](const char* name) { return [this, name] { LogEvent(name); }; };
    // Never the code itself.
    const auto code = [this](const char* name) {
        return [this, name](const HamsterEventData& data) {
            LogEvent(name, {{"number", data.Number},
                            {"time_spend", data.TimeSpend},
                            {"rv_viewed", data.RvViewed},
                            {"int_viewed", data.IntViewed}});
        };
    };
    const auto vote = [this](const char* name) {
        return [this, name](Text id, int votes, int clicks) {
            LogEvent(name, {{"title", id}, {"votes", votes}, {"clicks", clicks}});
        };
    };
    _reports.Add(partner.OnLoggedInEvent, plain("hamster_login"));
    _reports.Add(partner.OnRequestFailedEvent, [this](Text action, const ResponseError& error) {
        LogEvent("hamster_failed", {{"action", action}, {"title", error.error_code}});
    });
    _reports.Add(partner.OnCodeCreatedEvent, code("promokey_received"));
    _reports.Add(partner.OnCodeActivatedEvent, code("promokey_activated"));
    _reports.Add(partner.OnCodeCopiedEvent, code("promokey_copied"));
    _reports.Add(partner.OnWelcomeShowedEvent, plain("hamster_welcome_show"));
    _reports.Add(partner.OnWelcomeClosedEvent, plain("hamster_welcome_close"));
    _reports.Add(partner.OnPromoShowedEvent,
                 [this](Text placement) { LogEvent("hamster_event_show", "placement", placement); });
    _reports.Add(votes.OnVoteShowEvent,
                 [this](Text id, Text placement) { LogEvent("vote_show", {{"title", id}, {"placement", placement}}); });
    _reports.Add(votes.OnVoteMakeEvent, vote("vote_make"));
    _reports.Add(votes.OnVoteCloseEvent, vote("vote_close"));
}

// ---- Milestones

void AnalyticsProvider::ReportMilestones()
{
    PlayerProvider& player = _services->playerProvider;
    // Compares the counter's current value, so a milestone is met only when an event arrives with
    // exactly that number.
    const auto count = [this](const char* name, std::span<const int> observed) {
        return [=, this](const PlayerCounterEvent& counter) { LogMilestone(name, counter.Current, observed); };
    };
    const auto minutes = [this](const char* name) {
        return [this, name](int minutes) {
            // The day is asked at each event, not at subscription, so minutes stop being sent once
            // the day changes, even while the game keeps running.
            if (_registrationProvider.GetDay() == RegistrablePlaytimeDay)
                LogMilestone(name, minutes, ObservableMinutes);
        };
    };
    _reports.Add(player.OnKillsCountChangedEvent, count("lifetime_kills", ObservableKills));
    _reports.Add(player.OnStuntsCountChangedEvent, count("lifetime_stunts", ObservableStunts));
    _reports.Add(player.OnKillsSessionRecordChangedEvent, count("session_record_kills", ObservableKills));
    _reports.Add(player.OnStuntsSessionRecordChangedEvent, count("session_record_stunts", ObservableStunts));
    _reports.Add(_registrationProvider.OnPlaytimeMinutesChangedEvent, minutes("lifetime_minutes"));
    _reports.Add(_registrationProvider.OnPlaytimeMinutesSessionRecordChangedEvent, minutes("session_record_minutes"));
}

// Sends a milestone twice: once with the count as a parameter, and once to the second service with
// the count in the name. At 10 kills these are "lifetime_kills" with count 10 and
// "lifetime_kills_x10"; at 11 nothing is sent.
void AnalyticsProvider::LogMilestone(const std::string& name, int count, std::span<const int> observed)
{
    if (!Contains(observed, count))
        return;
    LogEvent(name, "count", count);
    LogFirebase(Reports::Event(name + "_x" + std::to_string(count)));
}

// Goes to the second service alone: day 3 sends "lifetime_daily_gift_d3", while day 4, absent from
// the list, sends nothing.
void AnalyticsProvider::LogLifetimeDailyGift(int day)
{
    if (Contains(ObservableDailyGiftsDays, day))
        LogFirebase(Reports::Event("lifetime_daily_gift_d" + std::to_string(day)));
}

// The id closes the event's name: "m12" sends "lifetime_mission_complete_m12", and missions
// outside the list are dropped silently.
void AnalyticsProvider::LogLifetimeMissionComplete(const std::string& id)
{
    if (Contains(ObservableMissions, id))
        LogFirebase(Reports::Event("lifetime_mission_complete_" + id));
}

} // namespace game
