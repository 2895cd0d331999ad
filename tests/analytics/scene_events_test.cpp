/*
 * Raises the events of the city scene's machines, handlers and providers by hand and compares what
 * the analytics report for each. A test lists pairs of expected report and action, and Expect runs
 * them in turn, taking from the log what is new after each. State is kept between the cases, so a
 * later one can rest on what an earlier one left. An empty report means that the event must stay
 * silent.
 */
#include "analytics/achievements_tracker.h"
#include "analytics/analytics_module.h"
#include "core/helpers/color_value.h"
#include "core/words.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/machines/game_machine.h"
#include "flow/paycheck_handler.h"
#include "flow/player_handler.h"
#include "jobs/jobs_module.h"
#include "jobs/levels/mini_game_handler.h"
#include "jobs/mini_game_machine.h"
#include "jobs/orders/place_settings.h"
#include "missions/missions_module.h"
#include "navigation/map/mini_map_module.h"
#include "player/controls/ui_manager.h"
#include "player/observers/player_location_observer.h"
#include "player/player_module.h"
#include "progression/gifts/gifts_controller.h"
#include "progression/memes/memes_provider.h"
#include "progression/progression_module.h"
#include "shop/products/products.h"
#include "shop/rent/rent_provider.h"
#include "shop/rent/rent_spawn_provider.h"
#include "shop/shop_module.h"
#include "tests/analytics/reports.h"
#include "tests/flow/game_play.h"
#include "tests/missions/plain_mission.h"
#include "tests/world/plain_victim.h"
#include "world/interactions/interaction_contracts.h"
#include "world/wanted/victims_handler.h"

using namespace game;

namespace
{

struct PlainMenu : IMenuInteractable
{
    PlainMenu(std::string id, MenuType type) : id(std::move(id)), type(type) {}
    std::string GetEventId() const override { return id; }
    int GetId() const override { return 0; }
    MenuType GetMenuType() const override { return type; }
    // Ends the test run if a listener asks for the object, as there is none to give.
    Object& GetInteractionObject() const override { std::abort(); }

    std::string id;
    MenuType type;
};

// The base has set the scene up before the members are made, and ReportLines skips what is in the
// log by then, so the first case starts from nothing.
struct SceneReports : GamePlay
{
    struct Case
    {
        const char* report;
        std::function<void()> happens;
    };
    void Expect(const std::vector<Case>& cases)
    {
        // A report too many fails in the case that caused it, since Take returns whatever is new
        // and not just what was expected.
        for (const Case& known : cases)
        {
            known.happens();
            EXPECT_EQ(reports.Take(), known.report);
        }
    }

    MiniGameMachine& jobs = root->jobs().miniGameMachine();
    EventMachine& events = services.eventMachine();
    ReportLines reports{game};
};

} // namespace

TEST_F(SceneReports, TellOfJobsFromTheirBeginningToTheirPay)
{
    // The order below points to these locals, so they must live until Expect returns.
    PlaceSettings place;
    ColorValue white;
    OrderTier easy;
    easy.color = &white;
    easy.titles = {WordIDs::order_easy};
    const auto drive = std::make_shared<Order>("order", 45);
    drive->Difficulty = &easy;
    drive->Destination = {player(), &place};
    drive->OrderBonus = OrderBonus{.stars = 2};
    drive->CancelReason = OrderCancelReason::TimeOver;
    // Both wrap the same drive, and the difficulty, cancel reason and bonus stars in their reports
    // come from it.
    const auto call = std::make_shared<HunterOrder>(HunterOrder{"", drive, {}});
    const auto patient = std::make_shared<AmbulanceOrder>(AmbulanceOrder{"", drive, drive});
    // Has no tier and no bonus, which gives "difficulty: none" and "bonus_stars: 0".
    const auto pizza = std::make_shared<KitchenOrder>("order", 45);
    MiniGameHandler& rewards = root->jobs().miniGameHandler();
    // The level stays 1 in the reports made from this, even after an upgrade: the 2 in new_level
    // comes from the event's own argument.
    const MiniGameRewardsScreenData pay{.MiniGameType = MiniGameType::Taxi, .CurrentLevel = 1, .Multiplier = 2};
    // No frame runs between the cases, so the collector still has its 60 seconds left and a
    // duration of 0. The four numbers of its start are total, record, time limit and starting
    // time. A completed ambulance order brings three reports in a fixed order: the rewards screen
    // opening, the achievement, then the order. Closing the rewards screen is silent when the last
    // flag is true.
    Expect({
        {"mini_enter [title: collector]; F mini_enter [title: collector]", [&] { jobs.CollectorPlay(); }},
        {"collector_collecting [record: 3, total: 40, time_limit: 60]",
         [&] { jobs.CollectorStartCollecting({40, 3, 60, game.clock().time()}); }},
        {"collector_collect [count: 2, record: 3, total: 40, time_limit: 60, time_remaining: 60]",
         [&] { jobs.CollectorCollect({0, 2}); }},
        {"mini_exit [title: collector, duration: 0]", [&] { jobs.CollectorQuit(); }},
        {"mini_order_new [title: taxi, difficulty: order_easy]",
         [&] { jobs.taxiState().OnEnterOrderEvent.Raise(drive); }},
        {"mini_order_cancel [title: hunter, difficulty: order_easy, cancel_reason: TimeOver]",
         [&] { jobs.hunterState().OnCancelOrderEvent.Raise(call); }},
        {"mini_game_complete_opened [title: Ambulance, level: 1, current_xp: 0, delta_xp: 0, multiplier: 2]; "
         "achievement [achv_id: AmbulanceLevel1]; mini_order_complete [title: ambulance, difficulty: order_easy, "
         "bonus_stars: 2]",
         [&] { jobs.ambulanceState().OnCompleteOrderEvent.Raise(patient); }},
        {"achievement [achv_id: KitchenLevel1]; mini_order_complete [title: kitchen, difficulty: none, bonus_stars: 0]",
         [&] { jobs.kitchenState().OnCompleteOrderEvent.Raise(pizza); }},
        {"mini_game_complete_closed [title: Taxi, level: 1, current_xp: 0, delta_xp: 0, multiplier: 2]",
         [&] { rewards.OnScreenClosedEvent.Raise(pay, true, false); }},
        {"", [&] { rewards.OnScreenClosedEvent.Raise(pay, true, true); }},
        {"mini_game_level_upgraded [title: Taxi, level: 1, current_xp: 0, delta_xp: 0, multiplier: 2, new_level: 2, "
         "has_content: 1]",
         [&] { rewards.OnLevelUpgradedEvent.Raise(pay, 2, true); }},
    });
}

TEST_F(SceneReports, TellOfTheStoryAndOfTroubles)
{
    MissionsHandler& missions = root->missions().missionsHandler();
    // The id matters: m8 also gives a lifetime report at the second service, which not every
    // mission does.
    const MissionPtr mission = std::make_shared<PlainMission>("m8");
    PlayerHandler& player = root->playerHandler();
    GameMachine& law = root->machine();
    const auto kill = [&](UnitCategory category) {
        // Spelled with this-> because the local player hides the fixture's method.
        PlainVictim victim(category, UnitType::Civilian, this->player());
        root->victimsHandler().OnVictimDetected.Raise(victim);
    };
    // The wanted level builds up through the cases: the kill raises it to 1 and reports that
    // before the kill itself, and adding 2 makes the 3 that the death report carries.
    Expect({
        {"mission_update [msn_id: m8, msn_stage: talk]", [&] { missions.OnUpdatedEvent.Raise(mission, "talk"); }},
        {"mission_complete [msn_id: m8]; F lifetime_mission_complete_m8 []",
         [&] { missions.OnCompleteEvent.Raise(mission); }},
        {"mission_widget_click [msn_id: none, is_submission: 1]", [&] { events.FireSubmissionWidgetClicked(); }},
        {"wanted [wanted_level: 1]; kill [unit_template: none, unit_type: Civilian, unit_category: Human, health: 100, "
         "balance: 0, mini_game: none, msn_id: none, count: 1]",
         [&] { kill(UnitCategory::Human); }},
        {"wanted [wanted_level: 3]", [&] { law.IncrementWantedLevel(2); }},
        {"vehicle_exit [reason: Arrested]",
         [&] { player.OnPlayerVehicleExitEvent.Raise(VehicleExitReason::Arrested); }},
        {"player_killed [unit_template: none, is_suicide: 0, wanted_level: 3]",
         [&] {
             law.Vanish();
             // What Vanish may report itself is taken away, so that only the death is compared.
             reports.Take();
             player.OnPlayerDeadEvent.Raise();
         }},
    });
}

TEST_F(SceneReports, TellOfPlacesMenusAndPresents)
{
    PaycheckHandler& paychecks = root->paycheckHandler();
    GiftsController& gifts = root->progression().giftsController();
    const GiftDayItem& money = game.assets().Get<GiftDayItem>("GiftMoney200");
    const auto menu = [&](const char* id, MenuType type) {
        root->uiManager().OnShowInteractableMenu.Raise(PlainMenu(id, type));
    };
    // A simple payment gives a discount_state of 0 and a discounted one 1. The gift of day 7 is
    // told to the second service as well, with the day in the event's name. A closed gift screen
    // is reported even without an item. The score of 5000000000 does not fit into 32 bits and must
    // come through whole.
    Expect({
        {"job_view [title: ]", [&] { menu("", MenuType::VacanciesInteraction); }},
        {"menu_view [title: cart]", [&] { menu("cart", MenuType::FoodShopInteraction); }},
        {"", [&] { menu("", MenuType::FoodShopInteraction); }},
        {"map_target_met [title: list, subtitle: Home, mini_game: none, msn_id: none]",
         [&] { root->miniMapModule().navigator().OnTargetMet.Raise("list", "Home"); }},
        {"player_location []", [&] { root->player().locationObserver().OnLocateEvent.Raise(); }},
        {"payment_service [title: Health, subtitle: Burger, discount_state: 0]",
         [&] { events.FireServicePayed({PaymentService::Health, PaymentType::Simple, "Burger"}); }},
        {"payment_service [title: RepairTaxi, subtitle: none, discount_state: 1]",
         [&] { paychecks.OnServicePayed.Raise({PaymentService::RepairTaxi, PaymentType::Discount, ""}); }},
        {"transaction [title: stunt, type: soft, amount: 7, balance: 0]",
         [&] { paychecks.OnSoftTransactionEvent.Raise("stunt", 7); }},
        {"rent_premium [placement: p, num: 1, total: 3]",
         [&] { root->shop().rentProvider().OnPremiumVehicleEnterEvent.Raise({"p", 1, 3}); }},
        {"wanted_offer_stack [title: Pistol, wanted_level: 0]",
         [&] {
             RentSpawnCollectionItem offer;
             offer.item = &game.assets().Get<ItemObject>("Pistol");
             root->shop().rentSpawnProvider().OnOfferStackEvent.Raise(offer);
         }},
        {"daily_gifts_claimed [id: a, day: 7, title: GiftMoney200, placement: button]; F lifetime_daily_gift_d7 []",
         [&] { gifts.OnItemClaimedEvent.Raise({"a", 7, &money}, "button"); }},
        {"daily_gifts_closed [id: a, day: 7, is_claimed: 1]",
         [&] { gifts.OnScreenCloseEvent.Raise({"a", 7, nullptr, true}); }},
        {"highscore [brd_id: Money, score: 5000000000]",
         [&] {
             game.world().Find<AnalyticsModule>()->achievementsTracker().OnHighScoreRegistered.Raise(Leaderboard::Money,
                                                                                                     5'000'000'000);
         }},
    });
    // The event machine belongs to the services and not to the scene, so it can still be fired
    // once the root is gone.
    root->object().Destroy();
    game.Frame(Frame);
    reports.Take();
    // The same call gave a payment_service report above; now it must give none.
    events.FireServicePayed({PaymentService::Health, PaymentType::Simple, "Burger"});
    EXPECT_EQ(reports.Take(), "") << "the scene is over";
}
