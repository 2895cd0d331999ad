#pragma once

#include "analytics/event.h"
#include "platform/base/events.h"

#include <optional>

namespace platform
{
class Game;
}

namespace game
{

class AbExperimentProvider;
class AdvertsProvider;
class AppMetricaAnalyticsProvider;
class ConsentProvider;
class EventMachine;
class FirebaseAnalyticsProvider;
class FirebaseModule;
class InventoryMachine;
class PlayerHandler;
class RegistrationProvider;
class SegmentationProvider;
class SessionTimerProvider;

/// Whom the analytics listens to, and through whom it sends.
struct AnalyticsServices
{
    AppMetricaAnalyticsProvider& appMetricaAnalyticsProvider;
    FirebaseAnalyticsProvider& firebaseAnalyticsProvider;
    FirebaseModule& firebaseModule;
    ConsentProvider& consentProvider;
    SessionTimerProvider& sessionTimerProvider;
};

/// What the game reports of itself, if the player allows it. It only listens: nothing waits for a report or depends on one.
///
///     analytics.LogEvent("vote_make", {{"title", id}, {"votes", votes}});
class AnalyticsProvider
{
public:
    AnalyticsProvider(Game& game, const RegistrationProvider& registrationProvider,
                      AbExperimentProvider& abExperimentProvider, const SegmentationProvider& segmentationProvider);
    void Initialize(const AnalyticsServices& services);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    void Dispose() { _abVariantUpdated.End(); }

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

    void LogGameStart() { LogSession("game_start"); }
    void LogGameLoad() { LogSession("game_load"); }
    void LogConfigLoad() { LogSession("config_load"); }
    void LogStartPlaying() { LogSession("start_playing"); }
    void LogGamePlayBeforeReady() { LogSession("gameplay_before_ready"); }
    void LogGamePlayAfterReady() { LogSession("gameplay_after_ready"); }

private:
    void LogSession(const std::string& name);
    Reports::EventExtraParams GetExtraParams() const;
    Reports::EventPlayerParams GetPlayerParams() const;
    void SetServicesState();

    Game& _game;
    const RegistrationProvider& _registrationProvider;
    const SegmentationProvider& _segmentationProvider;
    std::optional<AnalyticsServices> _services;
    const PlayerHandler* _playerHandler = nullptr;
    bool _collect = false;
    Subscription _abVariantUpdated;
    Subscriptions _listeners;
};

} // namespace game
