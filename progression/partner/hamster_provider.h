#pragma once

#include "core/saving/storage.h"
#include "progression/partner/hamster_promo_screen.h"
#include "progression/partner/hamster_welcome_screen.h"
#include "progression/partner/web_service.h"

#include <memory>
#include <optional>
#include <string>

namespace game
{

class AdvertsProvider;
class ConfigProvider;
class CounterWidget;
class CountersProvider;
class EventMachine;
class GiftsProvider;
class HamsterButtonPresenter;
class HamsterButtonView;
struct HamsterStorage;
class PlatformProvider;
class ProviderContainer;
class SaveMachine;
class SessionTimerProvider;

/// For reports of codes.
struct HamsterEventData
{
    /// Codes received or redeemed so far.
    int Number = 0;
    /// Whole seconds in the game up to now, roughly.
    int TimeSpend = 0;
    /// Adverts watched to their end.
    int RvViewed = 0;
    int IntViewed = 0;
};

/// What the partner's promotion works with.
struct HamsterServices
{
    /// Its scenes are built later; it runs requests and waits.
    ProviderContainer& container;
    const PlatformProvider& platformProvider;
    SessionTimerProvider& sessionTimerProvider;
    Storage<HamsterStorage>& storage;
    CountersProvider& countersProvider;
    AdvertsProvider& advertsProvider;
    ConfigProvider& configProvider;
    SaveMachine& saveMachine;
    EventMachine& eventMachine;
    GiftsProvider& giftsProvider;
};

/// A partner rewards useful actions with codes for a game of his own. His service counts the actions and has a code when
/// there are enough; when the player has redeemed it, the next ones count. It also welcomes the player with a gift, once.
class HamsterProvider
{
public:
    // The partner's methods in reports.
    static constexpr const char* MethodLoginClient = "login_client";
    static constexpr const char* MethodRegisterEvent = "register_event";
    static constexpr const char* MethodCreateCode = "create_code";

    HamsterProvider(const HamsterServices& services, const HamsterServiceData& data);
    ~HamsterProvider();
    void Dispose();

    bool IsEnabled() const;
    bool IsWelcomeShowed() const;
    /// The player may see his codes.
    bool IsVisible() const { return IsEnabled() && IsWelcomeShowed(); }
    /// One of its screens covers the game.
    bool IsOnScreen() const { return _welcomePresenter.IsVisible() || _promoPresenter.IsVisible(); }
    bool IsLoggedIn() const { return _isLoggedIn; }

    // ---- Codes

    const std::string& GetLastCode() const { return _lastCode; }
    bool HasCode() const { return !_lastCode.empty(); }
    /// Towards the next code.
    int GetRegisteredUsefulActions() const;
    int GetRequiredUsefulActions() const;
    /// Of today.
    int GetCreatedPromosStrike() const;
    int GetTotalPromosPerDay() const;
    bool IsPromoAvailable() const { return GetCreatedPromosStrike() < GetTotalPromosPerDay(); }

    /// The player did something useful.
    void RegisterEvent();
    void Login();
    /// Asks whether there is a new code, or the one that the player holds is redeemed.
    void CreateCode();
    void OnCodeCopied(const std::string& code);

    // ---- Screens

    void ShowWelcomeScreen();
    /// Only for who has been welcomed.
    void ShowPromoScreen(const std::string& source);
    std::unique_ptr<HamsterButtonPresenter> CreateButton(HamsterButtonView& view);
    void InitializeCounter(CounterWidget& widget);

    Event<> OnLoggedInEvent;
    Event<const HamsterEventData&> OnCodeCreatedEvent;
    /// The player has redeemed it.
    Event<const HamsterEventData&> OnCodeActivatedEvent;
    /// Each code once.
    Event<const HamsterEventData&> OnCodeCopiedEvent;
    Event<> OnSameCodeCreatedEvent;
    /// There is none, and was none.
    Event<> OnCodeEmptyEvent;
    Event<> OnWelcomeShowedEvent;
    Event<> OnWelcomeClosedEvent;
    /// With the place from which it was opened.
    Event<std::string> OnPromoShowedEvent;
    /// With one of the methods.
    Event<std::string, const ResponseError&> OnRequestFailedEvent;

private:
    /// Ask each time.
    std::shared_ptr<HamsterStorage> storage() const { return _services.storage.GetData(); }
    Game& game() const;
    std::int64_t now() const;

    void SendLogin();
    Routine RetryLogin(float delay);
    void OnLoggedIn(const ResponseLoginSuccess& answer);
    void OnLoginFailed(const ApiError& error);
    void OnEventRegistered(const ResponseRegisterEventSuccess& answer);
    /// Answers may overtake each other: `request` counts the requests for codes.
    void OnCodeAnswered(int request, const std::string& code);
    void OnRequestFailed(const char* method, const ApiError& error);
    /// A new day begins with no actions and no codes.
    void RefreshKeysStrike();
    void UpdateTimeSpend();
    HamsterEventData CreateEventData(int number) const;

    void OnTimer();
    void OnWelcomeClosed();

    const HamsterServices _services;
    const HamsterServiceData& _data;
    WebService _webService;
    HamsterWelcomePresenter _welcomePresenter;
    HamsterPromoPresenter _promoPresenter;
    std::int64_t _sessionStartTime;
    std::string _lastCode;
    bool _isLoginInProgress = false;
    bool _isLoggedIn = false;
    int _loginGroupsAttemptsRemaining = 0;
    int _loginAttemptsRemaining = 0;
    /// Of the last one that went well, in unscaled time.
    float _lastLoginTime = 0;
    int _codeRequests = 0;
    /// The latest request for a code that was answered.
    int _answeredCodeRequest = 0;
    /// In unscaled time.
    float _lastTimeSendUpdate = 0;
    Subscription _timer;
    Subscriptions _listeners;
};

} // namespace game
