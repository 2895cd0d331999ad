#pragma once

#include "analytics/event.h"
#include "analytics/watching.h"

#include <optional>
#include <span>
#include <unordered_set>

namespace game
{

class AbExperimentProvider;
class AdvertsProvider;
class AppMetricaAnalyticsProvider;
class BpProvider;
class ConsentProvider;
class DailyQuestsProvider;
class DiscountOfferProvider;
class EventMachine;
class FirebaseAnalyticsProvider;
class FirebaseModule;
class GiftsProvider;
class HamsterProvider;
class IAPProvider;
class IQuestTracker;
class InventoryMachine;
class PlayerHandler;
class PlayerProvider;
class ProductItemData;
class PurchasableObject;
class RegistrationProvider;
class SegmentationProvider;
class SessionTimerProvider;
class ShopProvider;
class VoteProvider;
struct BattlePassScreenEvent;
struct DiscountOfferScreenData;

/// Whom the reports tell of, and through whom they are sent.
struct AnalyticsServices
{
    AppMetricaAnalyticsProvider& appMetricaAnalyticsProvider;
    FirebaseAnalyticsProvider& firebaseAnalyticsProvider;
    FirebaseModule& firebaseModule;
    AdvertsProvider& advertsProvider;
    ConsentProvider& consentProvider;
    ShopProvider& shopProvider;
    IAPProvider& iapProvider;
    EventMachine& eventMachine;
    InventoryMachine& inventoryMachine;
    VoteProvider& voteProvider;
    HamsterProvider& hamsterProvider;
    GiftsProvider& giftsProvider;
    BpProvider& bpProvider;
    DailyQuestsProvider& dailyQuestsProvider;
    DiscountOfferProvider& discountOfferProvider;
    PlayerProvider& playerProvider;
    SessionTimerProvider& sessionTimerProvider;
};

/// What the game reports of itself, if the player allows it. It only listens: nothing waits for a report or depends on one.
/// What the services of the run report stands in service_events.cpp and progression_events.cpp, one line for each event; the
/// scene's part is AnalyticsHandler.
///
///     analytics.LogEvent("vote_make", {{"title", id}, {"votes", votes}});
class AnalyticsProvider
{
public:
    AnalyticsProvider(Game& game, RegistrationProvider& registrationProvider,
                      AbExperimentProvider& abExperimentProvider, const SegmentationProvider& segmentationProvider);
    void Initialize(const AnalyticsServices& services);
    void AddListeners();
    void RemoveListeners() { _reports.Clear(); }
    void Dispose() { _abVariant.Clear(); }

    /// Whether data may be collected.
    void SetState(bool collect);
    /// Whose place and equipment come with every event; null without a scene.
    void SetPlayerHandler(const PlayerHandler* playerHandler) { _playerHandler = playerHandler; }

    /// `fb`: also to the second service.
    void LogEvent(Reports::Event event, bool fb);
    void LogEvent(const std::string& name) { LogEvent(Reports::Event(name), false); }
    void LogEvent(const std::string& name, Reports::Params parameters)
    {
        LogEvent(Reports::Event(name, std::move(parameters)), false);
    }
    void LogEvent(const std::string& name, const std::string& parameterName, const std::string& value)
    {
        LogEvent(Reports::Event(name, {parameterName, value}), false);
    }
    void LogEvent(const std::string& name, const std::string& parameterName, int value)
    {
        LogEvent(Reports::Event(name, {parameterName, value}), false);
    }

    // ---- What others report by name

    void LogGameStart() { LogSession("game_start"); }
    void LogGameLoad() { LogSession("game_load"); }
    void LogConfigLoad() { LogSession("config_load"); }
    void LogStartPlaying() { LogSession("start_playing"); }
    void LogGamePlayBeforeReady() { LogSession("gameplay_before_ready"); }
    void LogGamePlayAfterReady() { LogSession("gameplay_after_ready"); }
    void LogMenuView(const std::string& id) { LogEvent("menu_view", "title", id); }
    void LogButtonClick(const std::string& id) { LogEvent("btn_click", "title", id); }
    /// Money and gold that moved, with what for.
    void OnSoftTransaction(const std::string& item, int amount);
    void OnHardTransaction(const std::string& item, int amount);
    void OnItemPurchased(const PurchasableObject& purchasable, bool withDiscount);
    void LogLifetimeDailyGift(int day);
    void LogLifetimeMissionComplete(const std::string& id);
    /// Of the sale; none without one.
    Reports::Params GetDiscountParameters() const;

private:
    void LogSession(const std::string& name);
    /// To the second service alone, which goes by its own switch.
    void LogFirebase(const Reports::Event& event);
    void LogMilestone(const std::string& name, int count, std::span<const int> observed);
    Reports::EventExtraParams GetExtraParams() const;
    Reports::EventPlayerParams GetPlayerParams() const;
    void SetServicesState();

    // The services of the run.
    void ReportAdverts();
    void ReportShop();
    void ReportScreens();
    void ReportPartner();
    void ReportMilestones();
    void OnBeforeProductAccepted(const ProductItemData& product);

    // Progression.
    void ReportBattlePass();
    void ReportDailyQuests();
    void ReportDiscount();
    void OnDailyBundleCreated();
    Reports::Params GetBattlePassParams() const;
    Reports::Params GetBattlePassScreenParams(const BattlePassScreenEvent& event) const;
    Reports::Params GetQuestParams(const IQuestTracker& quest) const;
    Reports::Params GetDiscountScreenParameters(const DiscountOfferScreenData& screen) const;

    Game& _game;
    RegistrationProvider& _registrationProvider;
    const SegmentationProvider& _segmentationProvider;
    std::optional<AnalyticsServices> _services;
    const PlayerHandler* _playerHandler = nullptr;
    bool _collect = false;
    Watching _abVariant;
    Watching _reports;
    std::string _lastFastTravelPlacement;
    /// Quests of the day whose progress was reported.
    std::unordered_set<std::string> _dailyQuestUpdateExists;
};

} // namespace game
