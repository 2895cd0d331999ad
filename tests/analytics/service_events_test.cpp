/*
 * Drives the game's services, among them shop, adverts, quests and the battle pass, and compares
 * the analytics reports that their events lead to. The fixture starts with a known balance and
 * reads the log through ReportLines. Tables pair an expected report with an action and run from
 * top to bottom, as some actions depend on what came before, such as a hint already shown. The
 * last test lets a listener throw to show that others are still called.
 */
#include "analytics/analytics_provider.h"
#include "core/adverts/adverts_provider.h"
#include "core/configuration/config.h"
#include "core/configuration/config_provider.h"
#include "core/start/registration_provider.h"
#include "platform/services/analytics.h"
#include "platform/services/crash.h"
#include "progression/discount/discount_offer_provider.h"
#include "progression/partner/hamster_provider.h"
#include "progression/quests/notifications.h"
#include "progression/rewards/gifts_provider.h"
#include "progression/vote/vote_provider.h"
#include "shop/player_provider.h"
#include "shop/products/products.h"
#include "shop/products/shop_provider.h"
#include "tests/analytics/reports.h"
#include "tests/progression/services.h"

using namespace game;

namespace
{

/// What is reported when something happens to a service.
struct ServiceReports : Services
{
    // The members, ReportLines among them, are built before this body runs, so anything reported
    // here would turn up in the first Take. The tests count on these steps staying silent.
    ServiceReports()
    {
        // The second service is there only after a frame; before it, its events would wait and
        // miss their case.
        game.Frame(0);
        // Sets the balance that the transaction reports start from: 1000 here, 750 after the
        // pistol.
        services.inventoryMachine().ChangeMoneyAmount(1000);
        services.inventoryMachine().ChangeGoldAmount(50);
    }
    template <class T>
    T& Get(const char* name)
    {
        return game.assets().Get<T>(name);
    }
    // Returns whatever was reported since the last Take, so earlier reports must have been taken
    // for the result to be the purchase's alone.
    std::string Buy(const char* product)
    {
        services.shopProvider().PurchaseProductByCurrency(Get<ProductItemData>(product));
        return reports.Take();
    }
    QuestTrackerPtr quest() { return quests.GetTrackers().front(); }

    AnalyticsProvider& analytics = services.analyticsProvider();
    AdvertsProvider& adverts = services.advertsProvider();
    EventMachine& events = services.eventMachine();
    ReportLines reports{game};
};

} // namespace

TEST_F(ServiceReports, TellOfWhatHappens)
{
    struct Case
    {
        const char* report;
        std::function<void()> happens;
    };
    ProductItemData& pistol = Get<ProductItemData>("PistolProduct");
    UniteShopCategoryData& weapons = Get<UniteShopCategoryData>("WeaponsCategory");
    // One failure text in the table holds a line break before "[Analytics]". The report must show
    // a blank in its place, so that the text stays on the one line.
    HamsterProvider& partner = services.hamsterProvider();
    const std::string session = " [count: 1, discount_event: unknown, quest_count: 0, config_version: 0]";
    // A case keeps just a pointer to its text, so this string has to outlive the table.
    const std::string start = "game_start" + session;
    // Several events report only under conditions. A failed rewarded ad is told at count 2 but not
    // at 3, the second fast travel hint for m2 is silent, picked money is told but gold is not,
    // and m8 gives a lifetime report while m7 does not. Arguments need not be in the report's
    // order: "u", 2, 204 becomes error_code 204 and count 2. Picking 5 leaves the balance at 1000,
    // since firing the event adds no money.
    for (const Case& known : std::vector<Case>{
             {start.c_str(), [&] { analytics.LogGameStart(); }},
             {"int_started [placement: p]", [&] { adverts.OnInterstitialStartedEvent.Raise("p"); }},
             {"int_completed [placement: p, count: 2, total_revenue: 0.5]; F int_viewed_2 [value: 0.5]",
              [&] { adverts.OnInterstitialCompleteEvent.Raise({"p", 2, 0.5}); }},
             {"rv_completed [placement: p, count: 6, total_revenue: 1]",
              [&] { adverts.OnRewardedCompleteEvent.Raise({"p", 6, 1}); }},
             {"rv_failed [unit: u, error_code: 204, count: 2]",
              [&] { adverts.OnRewardedFailedEvent.Raise("u", 2, 204); }},
             {"", [&] { adverts.OnRewardedFailedEvent.Raise("u", 3, 204); }},
             {"rv_canceled [placement: p]", [&] { adverts.OnRewardedCanceledEvent.Raise("p"); }},
             {"rv_paid [placement: p, count: 4]", [&] { adverts.OnRewardedPaidEvent.Raise({"p", 4}); }},
             {"F ad_impression [ad_platform: a, ad_source: net, ad_unit_name: u, ad_format: f, value: 0.1, currency: "
              "USD]",
              [&] { adverts.OnAdPaidEvent.Raise({"a", "u", "f", "net", "", "", "", 0.1, "", "", "USD", {}}); }},
             {"shop_show [title: WeaponsCategory, placement: menu]", [&] { events.FireShopShow(&weapons, "menu"); }},
             {"shop_product [title: PistolProduct]", [&] { events.FireShopProductChanged(&pistol); }},
             {"main_menu_shop_offer [title: PistolProduct, action: open]",
              [&] { events.FireMainMenuOfferAction(&pistol, "open"); }},
             {"rent_offer [title: RedCar, action: show]", [&] { events.FireRentOfferAction("show", "RedCar"); }},
             {"F rent_offer_extended []", [&] { events.FireRentOfferExtended("RedCar"); }},
             {"transaction [title: money_pick, type: soft, amount: 5, balance: 1000]",
              [&] { events.FireItemPicked(&services.inventoryMachine().GetMoneyItem(), 5); }},
             {"", [&] { events.FireItemPicked(services.inventoryMachine().settings().goldItem, 5); }},
             {"btn_click [title: control_jump]", [&] { events.FireControlClick("jump"); }},
             {"window_close_gift []", [&] { events.FireWindowClose("gift"); }},
             {"popup_show [placement: msg, type: Quests]",
              [&] {
                  // Lives only for this case, as the machine is handed its address. The next case
                  // passes null, which must be accepted and report nothing.
                  QuestsCreatedNotificationPresenter notice("msg");
                  events.FireNotificationShowed(&notice);
              }},
             {"", [&] { events.FireNotificationShowed(nullptr); }},
             {"exit_option [title: prison, action: escape]",
              [&] { events.FireExitOptionSelected("prison", "escape"); }},
             {"imprisonment [title: prison, amount: 50, balance: 70]",
              [&] { events.FireImprisonment("prison", 50, 70); }},
             {"intro_started []", [&] { events.FireSimpleEvent("intro_started"); }},
             {"mission_fast_travel_visible [title: m2]", [&] { events.FirePlayerFastTravelVisible("m2"); }},
             {"", [&] { events.FirePlayerFastTravelVisible("m2"); }},
             {"mission_fast_travel [title: m2]", [&] { events.FirePlayerFastTravel({}, {}, "m2"); }},
             {"hamster_failed [action: login, title: a [Analytics] b]",
              [&] { partner.OnRequestFailedEvent.Raise("login", {"a\n[Analytics] b"}); }},
             {"promokey_copied [number: 1, time_spend: 200, rv_viewed: 3, int_viewed: 2]",
              [&] { partner.OnCodeCopiedEvent.Raise({1, 200, 3, 2}); }},
             {"vote_make [title: zombie, votes: 5, clicks: 2]",
              [&] { services.voteProvider().OnVoteMakeEvent.Raise("zombie", 5, 2); }},
             {"lifetime_kills [count: 5]; F lifetime_kills_x5 []", [&] { services.playerProvider().AddKills(5); }},
             {"F lifetime_daily_gift_d7 []", [&] { analytics.LogLifetimeDailyGift(7); }},
             {"", [&] { analytics.LogLifetimeMissionComplete("m7"); }},
             {"F lifetime_mission_complete_m8 []", [&] { analytics.LogLifetimeMissionComplete("m8"); }},
         })
    {
        known.happens();
        EXPECT_EQ(reports.Take(), known.report);
    }
}

TEST_F(ServiceReports, TellOfPurchasesAndWhatTheyCost)
{
    // 1000 less 250 leaves 750. The first two reports name the item, the last two the product.
    EXPECT_EQ(Buy("PistolProduct"), "virtual_purchase [title: gun_pistol_00, discount_state: 0]; "
                                    "transaction [title: gun_pistol_00, type: soft, amount: -250, balance: 750]; "
                                    "shop_purchase [title: PistolProduct]; F shop_purchase [title: PistolProduct]");
    // The transaction still names the 750 from before, so the account holds 750 + 1500 = 2250
    // afterwards.
    EXPECT_EQ(Buy("Money02Product"), "transaction [title: Money1500, type: soft, amount: 1500, balance: 750]; "
                                     "shop_purchase [title: Money02Product]; F shop_purchase [title: Money02Product]");
    // Here the transaction names the balance with the gift already in it: 2250 + 400 = 2650.
    services.giftsProvider().ApplyGifts(Get<GiftDayItem>("GiftMoney200"), 2, true);
    EXPECT_EQ(reports.Take(), "transaction [title: GiftMoney200, type: soft, amount: 400, balance: 2650]; "
                              "loot [title: GiftMoney200]");
}

TEST_F(ServiceReports, TellOfProgress)
{
    struct Case
    {
        const char* report;
        std::function<void()> happens;
    };
    // Stands in every report of the battle pass and its quests.
    const std::string state = "season: winter, bp_level: 0, current_xp: 0, required_xp: 200, is_bp_unlocked: 1";
    // Shortens the state to "BP" and checks it on the way: if a value in it changed, the text
    // would not be found and the comparison would fail. The search can go on from the same place,
    // because "BP" does not contain the state.
    const auto take = [&] {
        std::string text = reports.Take();
        for (std::size_t at = 0; (at = text.find(state)) != std::string::npos;)
            text.replace(at, state.size(), "BP");
        return text;
    };
    Configure(Winter);
    // Configuring the season brings reports of its own; they are taken here so that the table
    // begins with none, and just two of them are compared.
    const std::string day = take();
    EXPECT_TRUE(day.contains("bp_daily_quests_bundle_created [BP, count: 8]; "
                             "bp_daily_quests_task_available [BP, title: QuestEnterGame, subtitle: enter_game_1]; "))
        << day;
    const BpLevelData& level = season.GetActiveSeason()->levels[1];
    DiscountOfferProvider& discount = services.discountOfferProvider();
    DiscountOfferScreenData sale;
    sale.ScreenId = "friday_main";
    sale.PlacementId = "attractor";
    sale.OfferData = &Get<DiscountOfferItemData>("FridayMainOffer");
    // config() gives read-only access, so the const is cast away to put an offer in. Its span from
    // 1960 to 2090 is wide enough that the date of the run does not matter.
    const_cast<Config&>(*ConfigProvider::config()).DiscountOfferConfig = std::make_shared<DiscountOfferRemoteConfig>(
        DiscountOfferRemoteConfig{"sale", "friday", "01-01-1960 00:00:00", "01-01-2090 00:00:00", 20, true, true});
    // Has to come after the offer is in the config, so that the provider starts with it.
    discount.Initialize();
    // An XP change without an upgrade is silent, and so is the second increment of the same quest.
    // Activating the sale opens its screen at once, and closing the friday_main screen opens
    // friday_presents, but not when the last flag is true.
    for (const Case& known : std::vector<Case>{
             {"bp_screen_changed [BP, placement: menu, screen: Quests]",
              [&] { battlePass.OnScreenChangedEvent.Raise({"menu", TabName::Quests}); }},
             {"", [&] { season.OnXpChangedEvent.Raise({.Delta = 5}); }},
             {"bp_level_upgraded [BP, is_purchase: 1, bp_prev_level: 3]",
              [&] { season.OnXpChangedEvent.Raise({.IsUpgrade = true, .IsPurchase = true, .PreviousLevel = 3}); }},
             {"bp_level_upgraded_tap [BP, bp_prev_level: 3, is_purchase: 0]",
              [&] { season.ClickLevelUpgradedContinue({.IsUpgrade = true, .PreviousLevel = 3}); }},
             {"bp_reward_received [BP, rw_level: 1, is_rw_premium: 1, title: WinterPremium1Gift]",
              [&] { season.OnRewardReceivedEvent.Raise(1, level, *level.premiumReward); }},
             {"bp_quest_clicked [BP, title: Q, reward: 20, target_count: 5, player_count: 2, is_finished: 0, "
              "has_interaction: 1]",
              [&] { season.OnQuestClickedEvent.Raise({"Q", false, true, false, 5, 2, 20}); }},
             {"bp_daily_quests_task_updated [BP, title: QuestDistance, subtitle: distance_500]",
              [&] { quests.GetTrackers()[1]->TriggerIncrement(); }},
             {"", [&] { quests.GetTrackers()[1]->TriggerIncrement(); }},
             {"bp_daily_quests_task_reward_received [BP, title: QuestDistance, subtitle: distance_500]; "
              "transaction [title: money_daily_quest_rewarded, type: soft, amount: 70, balance: 1070]",
              [&] {
                  // Shows up as balance 1070, on top of the fixture's 1000.
                  quests.GetTrackers()[1]->SetRewardMoney(70);
                  // XP gained here would change current_xp in the state, and take would no longer
                  // shorten it.
                  quests.GetTrackers()[1]->SetRewardXp(0);
                  quests.SetTrackerRewardReceived(quests.GetTrackers()[1]);
              }},
             {"discount_activate [id: friday, is_active: 1, is_gift_received: 0]; discount_screen_open [id: "
              "friday_main, "
              "title: friday_main, placement: attractor, is_active: 1, is_gift_received: 0]",
              [&] { discount.GetDataProvider().ActivateEvent(); }},
             {"discount_screen_close [id: friday_main, title: friday_main, placement: attractor, is_active: 1, "
              "is_gift_received: 0]; discount_screen_open [id: friday_presents, title: friday_presents, placement: "
              "attractor, is_active: 1, is_gift_received: 0]",
              [&] { discount.OnScreenClosedEvent.Raise(sale, true, false); }},
             {"", [&] { discount.OnScreenClosedEvent.Raise(sale, true, true); }},
         })
    {
        known.happens();
        EXPECT_EQ(take(), known.report);
    }
}

TEST_F(ServiceReports, NeverDisturbWhoListensAfterThem)
{
    bool heard = false;
    // Subscribed after the services, so it would miss the event if an exception from one of their
    // listeners stopped the round.
    const Subscription later =
        events.OnShopShow.Subscribe([&](UniteShopCategoryData*, const std::string&) { heard = true; });
    // Throws while the shop event is being reported, in the middle of the analytics' own work.
    const Subscription broken = game.analytics().OnEvent.Subscribe(
        [](const std::string&, const std::string&) { throw std::runtime_error("the service is broken"); });
    events.FireShopShow(&Get<UniteShopCategoryData>("WeaponsCategory"), "menu");
    EXPECT_TRUE(heard);
    // The exception ends as a single crash report instead of reaching the caller that fired the
    // event.
    EXPECT_EQ(game.crash().reports(), std::vector<std::string>{"the service is broken"});
}
