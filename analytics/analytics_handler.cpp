/*
 * Listens to the game's modules and turns what happens there into named analytics events with
 * parameters, which it hands to the provider. AddListeners runs one Report method for each area,
 * and the subscriptions gather in _reports. Many handlers read the game's state only when their
 * event fires, through the root or through references to its modules, so these have to outlive the
 * subscriptions. Starting stands apart from this and logs only the start of play.
 */
#include "analytics/analytics_handler.h"

#include "analytics/achievements_tracker.h"
#include "analytics/analytics_module.h"
#include "analytics/analytics_provider.h"
#include "core/adverts/adverts_placements.h"
#include "core/start/provider_container.h"
#include "flow/event_machine.h"
#include "flow/game_play_handler.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/machines/game_machine.h"
#include "flow/paycheck_handler.h"
#include "flow/player_handler.h"
#include "jobs/jobs_module.h"
#include "jobs/levels/mini_game_handler.h"
#include "jobs/mini_game_machine.h"
#include "missions/missions_module.h"
#include "navigation/map/mini_map_module.h"
#include "player/controls/ui_manager.h"
#include "player/health/health_manager.h"
#include "player/observers/player_kills_observer.h"
#include "player/observers/player_lifetime_observer.h"
#include "player/observers/player_location_observer.h"
#include "player/player_module.h"
#include "player/weapons/player_weapon_observer.h"
#include "progression/discount/discount_offer_handler.h"
#include "progression/gifts/gifts_controller.h"
#include "progression/memes/memes_provider.h"
#include "progression/progression_module.h"
#include "progression/quests/daily_quests_controller.h"
#include "shop/offers/offer_impression_provider.h"
#include "shop/player_provider.h"
#include "shop/products/products.h"
#include "shop/rent/rent_provider.h"
#include "shop/rent/rent_spawn_provider.h"
#include "shop/shop_module.h"
#include "world/interactions/interaction_contracts.h"
#include "world/units/roles.h"
#include "world/units/unit_data.h"

namespace game
{
namespace
{

using Reports::Params;
using Text = const std::string&;

// These titles are sent as event values, so changing one splits the statistics into old and new
// names. TitleDefault also stands in for a difficulty, mission, unit or payment title that does
// not exist.
constexpr const char* TitleDefault = "none";
constexpr const char* TitleAmbulance = "ambulance";
constexpr const char* TitleTaxi = "taxi";
constexpr const char* TitleHunter = "hunter";
constexpr const char* TitleKitchen = "kitchen";
constexpr const char* TitleCollector = "collector";

std::string DifficultyOf(const JobOrder& order)
{
    // An order without a difficulty still sends the parameter, with the default title as its
    // value.
    return order.Difficulty ? NameOf(order.Difficulty->GetId()) : TitleDefault;
}

// Shared by the four events of the rewards screen, so that opening, closing, multiplying and
// levelling up carry the same fields and can be compared.
Params GetMiniGameCompleteScreenParams(const MiniGameRewardsScreenData& data)
{
    return {{"title", NameOf(data.MiniGameType)},
            {"level", data.CurrentLevel},
            {"current_xp", data.CurrentXp},
            {"delta_xp", data.DeltaXp},
            {"multiplier", data.Multiplier}};
}

Params GetDailyGiftParams(const GiftEventData& gift)
{
    Params params{{"id", gift.Id}, {"day", gift.Day}};
    // Without an item the title is left out altogether, not sent as the default title.
    if (gift.Item)
        params.emplace_back("title", gift.Item->assetName());
    return params;
}

} // namespace

AnalyticsHandler::AnalyticsHandler(AnalyticsProvider& provider, GamePlayHandler& root)
    : _provider(provider), _root(root), _reports(root.game())
{
}

void AnalyticsHandler::Starting() { _provider.LogStartPlaying(); }

// The modules have to exist by now: the Report methods fetch them from the root and subscribe to
// their events directly.
void AnalyticsHandler::AddListeners()
{
    ReportJobs();
    ReportJobRewards();
    ReportCollector();
    ReportMissions();
    ReportTroubles();
    ReportShop();
    ReportWorld();
    ReportProgression();
}

// ---- What the player is busy with

std::string AnalyticsHandler::GetCurrentMiniGame() const
{
    MiniGameMachine& jobs = _root.jobs().miniGameMachine();
    // The first active state in this order gives the title. The collector is not asked, so during
    // a collector run alone the result is the default title.
    if (jobs.ambulanceState().isActive())
        return TitleAmbulance;
    if (jobs.hunterState().isActive())
        return TitleHunter;
    if (jobs.kitchenState().isActive())
        return TitleKitchen;
    return jobs.taxiState().isActive() ? TitleTaxi : TitleDefault;
}

std::string AnalyticsHandler::GetCurrentMissionId() const
{
    const MissionPtr mission = _root.missions().missionsHandler().GetCurrentMission();
    return mission ? mission->GetID() : TitleDefault;
}

// ---- Jobs

void AnalyticsHandler::ReportJobs()
{
    MiniGameMachine& jobs = _root.jobs().miniGameMachine();
    ReportJob(jobs.ambulanceState(), TitleAmbulance);
    ReportJob(jobs.taxiState(), TitleTaxi);
    ReportJob(jobs.hunterState(), TitleHunter);
    ReportJob(jobs.kitchenState(), TitleKitchen);
    // The collector gets the enter and exit reports like the other jobs, but no order reports;
    // ReportCollector covers its rounds with events of their own.
    ReportJob(jobs.collectorState(), TitleCollector);
    ReportOrders(jobs.ambulanceState(), TitleAmbulance);
    ReportOrders(jobs.taxiState(), TitleTaxi);
    ReportOrders(jobs.hunterState(), TitleHunter);
    ReportOrders(jobs.kitchenState(), TitleKitchen);
}

// Needs only what BaseState offers, so it fits each of the jobs. The handlers hold their own copy
// of the title, because the string made for the call is gone when they run.
void AnalyticsHandler::ReportJob(BaseState& state, const std::string& title)
{
    _reports.Add(state.OnEnterStateEvent, [=, this] { _provider.LogEvent({"mini_enter", {"title", title}}, true); });
    // The state is captured by reference, as the default capture would copy it and the duration
    // must be read from the live state at the exit.
    _reports.Add(state.OnExitStateEvent, [=, this, &state] {
        _provider.LogEvent("mini_exit",
                           {{"title", title}, {"duration", Reports::ToTens(state.stateDurationUnscaled())}});
    });
}

// Reports how an order begins and how it ends. The state must have OnCancelOrderEvent and
// OnCompleteOrderEvent, and its orders must be something that can be dereferenced and given to
// PaidOrder.
template <class State>
void AnalyticsHandler::ReportOrders(State& state, const std::string& title)
{
    // Takes the order as auto because the jobs may pass different order types; PaidOrder gives the
    // part that DifficultyOf can read.
    const auto begun = [=, this](const auto& order) {
        _provider.LogEvent("mini_order_new", {{"title", title}, {"difficulty", DifficultyOf(PaidOrder(*order))}});
    };
    // The ambulance reports a new order from OnEnterPickingEvent, the other jobs from
    // OnEnterOrderEvent. The choice is made at compile time, so the branch not taken may name an
    // event that the state type does not have.
    if constexpr (std::same_as<State, AmbulanceState>)
        _reports.Add(state.OnEnterPickingEvent, begun);
    else
        _reports.Add(state.OnEnterOrderEvent, begun);
    _reports.Add(state.OnCancelOrderEvent, [=, this](const auto& order) {
        _provider.LogEvent("mini_order_cancel", {{"title", title},
                                                 {"difficulty", DifficultyOf(PaidOrder(*order))},
                                                 {"cancel_reason", NameOf(PaidOrder(*order).CancelReason)}});
    });
    _reports.Add(state.OnCompleteOrderEvent, [=, this](const auto& order) {
        const std::optional<OrderBonus>& bonus = PaidOrder(*order).OrderBonus;
        // An order without a bonus reports 0 stars, so the parameter is present in either case.
        _provider.LogEvent("mini_order_complete", {{"title", title},
                                                   {"difficulty", DifficultyOf(PaidOrder(*order))},
                                                   {"bonus_stars", bonus ? bonus->stars : 0}});
    });
}

void AnalyticsHandler::ReportJobRewards()
{
    MiniGameHandler& rewards = _root.jobs().miniGameHandler();
    _reports.Add(rewards.OnScreenOpenedEvent, [this](const MiniGameRewardsScreenData& data) {
        _provider.LogEvent("mini_game_complete_opened", GetMiniGameCompleteScreenParams(data));
    });
    _reports.Add(rewards.OnScreenClosedEvent,
                 [this](const MiniGameRewardsScreenData& data, bool isUserAction, bool isSilent) {
                     // A close is logged only if the player caused it and it was not silent. A
                     // silent close by the player and a close by the game itself both go
                     // unreported.
                     if (isUserAction && !isSilent)
                         _provider.LogEvent("mini_game_complete_closed", GetMiniGameCompleteScreenParams(data));
                 });
    _reports.Add(rewards.OnRewardsMultipliedEvent, [this](const MiniGameRewardsScreenData& data) {
        _provider.LogEvent("mini_game_rewards_multiplied", GetMiniGameCompleteScreenParams(data));
    });
    _reports.Add(rewards.OnLevelUpgradedEvent, [this](const MiniGameRewardsScreenData& data, int level,
                                                      bool hasReward) {
        // Two levels go out here: the shared "level" is the CurrentLevel of the screen data, while
        // "new_level" is the level passed with the event.
        _provider.LogEvent("mini_game_level_upgraded", GetMiniGameCompleteScreenParams(data) +
                                                           Params{{"new_level", level}, {"has_content", hasReward}});
    });
}

void AnalyticsHandler::ReportCollector()
{
    CollectorState& run = _root.jobs().miniGameMachine().collectorState();
    _reports.Add(run.OnStartCollectingEvent, [this](const CollectorStartData& start) {
        _provider.LogEvent(
            "collector_collecting",
            {{"record", start.PlayerRecord}, {"total", start.CurrentMaximum}, {"time_limit", start.TimeLimit}});
    });
    // The event's own data is ignored; the count and the remaining time come from the live state.
    // Capturing run by reference binds to the state itself, not to the local name, so it stays
    // valid after this method returns. StartData has to be set by now, as it is dereferenced.
    _reports.Add(run.OnCollectEvent, [this, &run](const CollectorCollectData&) {
        _provider.LogEvent("collector_collect", {{"count", run.CollectedCount()},
                                                 {"record", run.StartData()->PlayerRecord},
                                                 {"total", run.StartData()->CurrentMaximum},
                                                 {"time_limit", run.StartData()->TimeLimit},
                                                 {"time_remaining", run.RemainingTime()}});
    });
    // The results come from the event, but the maximum and the time limit still come from
    // StartData, so the state has to keep it until the finish event has been raised.
    _reports.Add(run.OnFinishCollectingEvent, [this, &run](const CollectorFinishData& finish) {
        _provider.LogEvent("collector_finish", {{"count", finish.PlayerCount},
                                                {"reward_xp", finish.PlayerRewardXp},
                                                {"reward_money", finish.PlayerRewardMoney},
                                                {"record", finish.PlayerRecord},
                                                {"total", run.StartData()->CurrentMaximum},
                                                {"is_timeout", finish.IsTimeOut},
                                                {"is_leave", finish.IsLeave},
                                                {"is_record", finish.IsRecord},
                                                {"time_limit", run.StartData()->TimeLimit},
                                                {"time_remaining", finish.RemainingTime}});
    });
}

// ---- The story, and the line that shows what to do next

void AnalyticsHandler::ReportMissions()
{
    MissionsHandler& missions = _root.missions().missionsHandler();
    EventMachine& events = _root.providerContainer().eventMachine();
    // Makes a handler for each of the two widgets. The outer call fixes isSubmission, which the
    // inner lambda copies; the mission id is looked up at the click, so it is the mission current
    // then and not at the time of subscribing.
    const auto widgetClick = [this](bool isSubmission) {
        return [=, this] {
            _provider.LogEvent("mission_widget_click",
                               {{"msn_id", GetCurrentMissionId()}, {"is_submission", isSubmission}});
        };
    };
    _reports.Add(missions.OnStartedEvent, [this](const MissionPtr& mission) {
        _provider.LogEvent("mission_start", "msn_id", mission->GetID());
    });
    _reports.Add(missions.OnUpdatedEvent, [this](const MissionPtr& mission, Text stage) {
        _provider.LogEvent("mission_update", {{"msn_id", mission->GetID()}, {"msn_stage", stage}});
    });
    // A completed mission is logged twice, as an ordinary event and through the provider's
    // lifetime call, both with the same id.
    _reports.Add(missions.OnCompleteEvent, [this](const MissionPtr& mission) {
        _provider.LogEvent("mission_complete", "msn_id", mission->GetID());
        _provider.LogLifetimeMissionComplete(mission->GetID());
    });
    _reports.Add(missions.OnFailedEvent,
                 [this](const MissionPtr& mission) { _provider.LogEvent("mission_fail", "msn_id", mission->GetID()); });
    _reports.Add(events.OnMissionWidgetClicked, widgetClick(false));
    _reports.Add(events.OnSubmissionWidgetClicked, widgetClick(true));
}

// ---- Police, death and kills

void AnalyticsHandler::ReportTroubles()
{
    PrisonState& prison = _root.playerMachine().prisonState();
    HospitalState& hospital = _root.playerMachine().hospitalState();
    // Makes the enter handlers for prison and hospital. Only the pointer to the name is kept, so
    // the text must live as long as the subscription, as a string literal does. The wanted level
    // is read on entering, not when subscribing.
    const auto enter = [this](const char* name) {
        return [this, name] { _provider.LogEvent(name, "wanted_level", _root.machine().wantedState().lastLevel()); };
    };
    _reports.Add(_root.machine().wantedState().OnLevelUpdated,
                 [this](int level) { _provider.LogEvent("wanted", "wanted_level", level); });
    _reports.Add(prison.OnEnterStateEvent, enter("prison_enter"));
    _reports.Add(prison.OnExitStateEvent, [this] { _provider.LogEvent("prison_exit"); });
    _reports.Add(hospital.OnEnterStateEvent, enter("hospital_enter"));
    _reports.Add(hospital.OnExitStateEvent, [this] { _provider.LogEvent("hospital_exit"); });
    _reports.Add(_root.playerHandler().OnPlayerDeadEvent, [this] { OnPlayerDead(); });
    _reports.Add(_root.player().lifetimeObserver().OnKillEvent,
                 [this](const PlayerKillEvent& kill) { OnKillDetected(kill); });
}

void AnalyticsHandler::OnPlayerDead()
{
    const PlayerHandler& player = _root.playerHandler();
    const Handle<Object>& attacker = player.GetHealthManager()->lastAttacker();
    // The attacker may be a part or a belonging of a unit, so the unit is sought upwards from it.
    // Without an attacker there is nothing to search from, and the unit stays null.
    const Handle<UnitData> unit = attacker ? attacker->FindUp<UnitData>() : nullptr;
    // The name falls back in steps: the asset name of the unit's settings, then the attacking
    // object's own name, then the default title. An object named "Barrel" with no unit above it is
    // thus reported as "Barrel".
    const std::string name = unit && unit->settings ? unit->settings->assetName()
                             : attacker             ? attacker->name()
                                                    : TitleDefault;
    // A death without an attacker is not a suicide: is_suicide is true only if there is an
    // attacker and it relates to the player.
    _provider.LogEvent("player_killed", {{"unit_template", name},
                                         {"is_suicide", attacker && player.IsRelatesToPlayer(attacker)},
                                         {"wanted_level", _root.machine().wantedState().lastLevel()}});
}

void AnalyticsHandler::OnKillDetected(const PlayerKillEvent& kill)
{
    const ProviderContainer& services = _root.providerContainer();
    const IUnit* const unit = kill.Victim.GetUnit();
    // Either step can give null, for a victim without a unit or a unit without a template; both
    // end in the default title. The type and category below are asked of the victim itself and
    // need no unit.
    const UnitSettings* const settings = unit ? unit->Template() : nullptr;
    // Beside the victim, this records the player's situation at the moment of the report: health,
    // money, job, mission and number of kills. These are read from the live services, so handling
    // the event later would give other values.
    _provider.LogEvent("kill", {{"unit_template", settings ? settings->assetName() : TitleDefault},
                                {"unit_type", NameOf(kill.Victim.GetUnitType())},
                                {"unit_category", NameOf(kill.Victim.GetUnitCategory())},
                                {"health", _root.playerHandler().GetHealth()},
                                {"balance", services.inventoryMachine().GetMoneyAmount()},
                                {"mini_game", GetCurrentMiniGame()},
                                {"msn_id", GetCurrentMissionId()},
                                {"count", services.playerProvider().GetKillsCount()}});
}

// ---- Payments, offers and rents

void AnalyticsHandler::ReportShop()
{
    PaycheckHandler& paychecks = _root.paycheckHandler();
    EventMachine& events = _root.providerContainer().eventMachine();
    RentProvider& rents = _root.shop().rentProvider();
    RentSpawnProvider& wantedRents = _root.shop().rentSpawnProvider();
    // Serves both the paycheck handler and the event machine, so that a payment looks the same
    // from either source. An empty payment title becomes the default title, and discount_state is
    // false for any payment type but Discount.
    const auto payment = [this](const PaymentInfo& info) {
        _provider.LogEvent("payment_service",
                           {{"title", NameOf(info.PaymentService)},
                            {"subtitle", info.PaymentTitle.empty() ? TitleDefault : info.PaymentTitle},
                            {"discount_state", info.PaymentType == PaymentType::Discount}});
    };
    // Used for rented vehicles and weapons alike. The event name does not say which of the two it
    // was; what can differ is the placement and the numbers.
    const auto rentPremium = [this](const RentPremiumEvent& rent) {
        _provider.LogEvent("rent_premium",
                           {{"placement", rent.Placement}, {"num", rent.CurrentEnters}, {"total", rent.TotalEnters}});
    };
    // The outer call fixes the event name, of which only the pointer is kept, so pass a literal.
    // The handler uses the rent provider to find the offer's title and sends the present level(),
    // whereas the prison, hospital and death reports send lastLevel().
    const auto wantedOffer = [this, &wantedRents](const char* name) {
        return [=, this, &wantedRents](const RentSpawnCollectionItem& offer) {
            _provider.LogEvent(name, {{"title", wantedRents.GetOfferName(offer)},
                                      {"wanted_level", _root.machine().wantedState().level()}});
        };
    };
    // Purchases and the soft and hard transactions go to provider methods of their own and not to
    // LogEvent, so their event names and parameters are not set here.
    _reports.Add(paychecks.OnItemPurchased, [this](const PurchasableObject& item, bool withDiscount) {
        _provider.OnItemPurchased(item, withDiscount);
    });
    _reports.Add(paychecks.OnSoftTransactionEvent,
                 [this](Text reason, int amount) { _provider.OnSoftTransaction(reason, amount); });
    _reports.Add(paychecks.OnHardTransactionEvent,
                 [this](Text reason, int amount) { _provider.OnHardTransaction(reason, amount); });
    _reports.Add(paychecks.OnServicePayed, payment);
    _reports.Add(events.OnServicePayed, payment);
    // The event has to carry a product, since the pointer is dereferenced. The impressions are
    // looked up when the event fires, for that product alone.
    _reports.Add(events.OnShopOffer, [this](const ProductItemData* product, Text action) {
        _provider.LogEvent("shop_offer",
                           {{"title", product->assetName()},
                            {"impressions", _root.shop().offerImpressionProvider().GetImpressionsCount(*product)},
                            {"action", action}});
    });
    // The title is the advert placement made from the ammunition, not the item's asset name, so a
    // change to that placement changes this report as well.
    _reports.Add(_root.player().weaponObserver().OnReloadShowEvent, [this](const PurchasableObject& ammunition) {
        _provider.LogEvent("reload_show", "title", AdvertsPlacements::AmmoReloadPlacement(ammunition));
    });
    _reports.Add(rents.OnPremiumVehicleEnterEvent, rentPremium);
    _reports.Add(rents.OnPremiumWeaponPickedEvent, rentPremium);
    _reports.Add(wantedRents.OnOfferStartEvent, wantedOffer("wanted_offer_show"));
    _reports.Add(wantedRents.OnOfferStackEvent, wantedOffer("wanted_offer_stack"));
}

// ---- Menus, map, vehicles and places

void AnalyticsHandler::ReportWorld()
{
    MiniMapModule& map = _root.miniMapModule();
    PlayerHandler& player = _root.playerHandler();
    // Opening and closing the map differ only in the event name. The job and mission are looked up
    // when the handler runs, so the two events can differ if either changed while the map was
    // open.
    const auto mapEvent = [this](const char* name) {
        return [this, name] {
            _provider.LogEvent(name, {{"mini_game", GetCurrentMiniGame()}, {"msn_id", GetCurrentMissionId()}});
        };
    };
    _reports.Add(_root.uiManager().OnShowInteractableMenu, [this](const IMenuInteractable& menu) {
        const std::string id = menu.GetEventId();
        // The menu type is tested before the id: a vacancies menu is logged as job_view even with
        // an empty id, while another menu without an id is not logged. Testing the id first would
        // lose the former.
        if (menu.GetMenuType() == MenuType::VacanciesInteraction)
            _provider.LogEvent("job_view", "title", id);
        else if (!id.empty())
            _provider.LogMenuView(id);
    });
    _reports.Add(map.OnMapOpenedEvent, mapEvent("map_opened"));
    _reports.Add(map.OnMapClosedEvent, mapEvent("map_closed"));
    _reports.Add(map.navigator().OnTargetMet, [this](Text list, Text target) {
        _provider.LogEvent("map_target_met", {{"title", list},
                                              {"subtitle", target},
                                              {"mini_game", GetCurrentMiniGame()},
                                              {"msn_id", GetCurrentMissionId()}});
    });
    _reports.Add(player.OnPlayerVehicleEnterEvent, [this] { _provider.LogEvent("vehicle_enter"); });
    _reports.Add(player.OnPlayerVehicleExitEvent,
                 [this](VehicleExitReason reason) { _provider.LogEvent("vehicle_exit", "reason", NameOf(reason)); });
    // His place comes with every event.
    _reports.Add(_root.player().locationObserver().OnLocateEvent, [this] { _provider.LogEvent("player_location"); });
}

// ---- Cards, gifts, quests and awards

void AnalyticsHandler::ReportProgression()
{
    const ProviderContainer& services = _root.providerContainer();
    GiftsController& gifts = _root.progression().giftsController();
    // The tracker is found by searching down from the root object, and the result is used at once.
    // The analytics module therefore has to be in that tree before AddListeners is called.
    AchievementsTracker& achievements = _root.object().FindDown<AnalyticsModule>()->achievementsTracker();
    // The container is captured by reference, so the number of collected cards is the one at the
    // time of picking, not of subscribing.
    _reports.Add(services.memesProvider().OnMemeCardPickedEvent, [this, &services](const NonConsumableObject& card) {
        _provider.LogEvent("meme_picked", {{"title", NameOf(card.itemNameID)},
                                           {"count", services.memesProvider().CollectedCardsCount()}});
    });
    // Raised only when a rule is newly met, so handing the recorded achievements to the service
    // again with SendAll adds no second report here.
    _reports.Add(achievements.OnAchievementRegistered, [this](Achievement achievement) {
        _provider.LogEvent("achievement", "achv_id", NameOf(achievement));
    });
    // The score arrives as it was saved, without the multiplier used for the service: 250 in money
    // is reported as 250. One score can be reported more than once if several rules for its
    // leaderboard accept it.
    _reports.Add(achievements.OnHighScoreRegistered, [this](Leaderboard leaderboard, std::int64_t score) {
        _provider.LogEvent("highscore", {{"brd_id", NameOf(leaderboard)}, {"score", score}});
    });
    // The quest counts are fetched when the quests are shown, so the report gives the progress the
    // player has at that moment.
    _reports.Add(services.eventMachine().OnDailyQuestsShow, [this](Text caller) {
        const DailyQuestsController& quests = _root.progression().dailyQuestsController();
        _provider.LogEvent(
            "daily_quest_show",
            {{"caller", caller}, {"num", quests.GetQuestsCompleteCount()}, {"total", quests.GetQuestsTotalCount()}});
    });
    // Like the analytics module, the discount module must already be below the root object. The
    // group passed with the event is ignored, and the provider supplies the discount parameters.
    _reports.Add(_root.object().FindDown<DiscountModule>()->discountOfferHandler().OnAttractorSpawnedEvent,
                 [this](const DiscountOfferGroupData&) {
                     _provider.LogEvent("discount_attractor_spawn", _provider.GetDiscountParameters());
                 });
    _reports.Add(gifts.OnScreenShowEvent, [this](const GiftEventData& gift) {
        _provider.LogEvent("daily_gifts_showed", GetDailyGiftParams(gift));
    });
    _reports.Add(gifts.OnScreenCloseEvent, [this](const GiftEventData& gift) {
        // Adds whether the gift was claimed, so that closing the screen without taking it can be
        // told from closing it afterwards.
        _provider.LogEvent("daily_gifts_closed", GetDailyGiftParams(gift) + Params{{"is_claimed", gift.Claimed}});
    });
    _reports.Add(gifts.OnItemClaimedEvent, [this](const GiftEventData& gift, const char* placement) {
        _provider.LogEvent("daily_gifts_claimed", GetDailyGiftParams(gift) + Params{{"placement", placement}});
        // The claim is also passed to the provider's lifetime call, which gets only the day; the
        // gift's id, title and placement are in the event above.
        _provider.LogLifetimeDailyGift(gift.Day);
    });
}

} // namespace game
