/*
 * Reports useful actions to the partner's web service, fetches codes from it and keeps the day's
 * counters in storage. RegisterEvent and CreateCode both check the day first and need a login:
 * without one they start it and drop their own request, and a login that succeeds asks for a code
 * itself. Answers come back through callbacks, which update storage, save and raise the events
 * that the screens listen to. Apart from this, the session timer brings up the welcome screen, and
 * its closing stores the flag without which neither the button nor the promo screen appears.
 */
#include "progression/partner/hamster_provider.h"

#include "core/adverts/adverts_provider.h"
#include "core/configuration/config_provider.h"
#include "core/saving/records.h"
#include "core/saving/save_machine.h"
#include "core/services/counters_provider.h"
#include "core/start/platform_provider.h"
#include "core/start/provider_container.h"
#include "core/texts/strings.h"
#include "core/time/session_timer_provider.h"
#include "core/time/times.h"
#include "flow/player_attention.h"
#include "platform/data/json.h"
#include "platform/game.h"
#include "progression/partner/hamster_button.h"
#include "progression/partner/hamster_service_data.h"
#include "progression/records.h"
#include "progression/rewards/gifts_provider.h"

#include <algorithm>

namespace game
{

HamsterProvider::HamsterProvider(const HamsterServices& services, const HamsterServiceData& data)
    : _services(services), _data(data), _webService(services.container, data),
      _welcomePresenter(services.container.game(), data, services.eventMachine),
      _promoPresenter(*this, services.container.game(), data, services.eventMachine), _sessionStartTime(now()),
      _lastCode(storage()->promoCode)
{
    if (storage()->clientId.empty())
    {
        // Saved at once, so that the service meets the same client in the next run.
        storage()->clientId = Strings::GetRandomClientId(game());
        _services.storage.Save();
    }
    _webService.SetClientId(storage()->clientId);
    _webService.SetClientOrigin(_services.platformProvider.GetPlatform());

    AdvertsProvider& adverts = _services.advertsProvider;
    _listeners.Add(_welcomePresenter.OnShowEvent, &adverts, &AdvertsProvider::HideCounter);
    // This closing brings the adverts counter back as well, but from within OnWelcomeClosed.
    _listeners.Add(_welcomePresenter.OnHideEvent, this, &HamsterProvider::OnWelcomeClosed);
    _listeners.Add(_promoPresenter.OnShowEvent, &adverts, &AdvertsProvider::HideCounter);
    _listeners.Add(_promoPresenter.OnHideEvent, &adverts, &AdvertsProvider::ShowCounter);
    // Ticks matter only until the welcome: ShowWelcomeScreen ends this subscription, and once the
    // flag is stored a later run doesn't make it.
    if (!IsWelcomeShowed())
        _timer = _services.sessionTimerProvider.OnSessionTimerTickEvent.Subscribe([this] { OnTimer(); });
}

HamsterProvider::~HamsterProvider() = default;

void HamsterProvider::Dispose()
{
    _listeners.Clear();
    _timer.End();
    _welcomePresenter.Dispose();
    _promoPresenter.Dispose();
}

Game& HamsterProvider::game() const { return _services.container.game(); }

std::int64_t HamsterProvider::now() const { return Times::UtcNowDateTimeSeconds(game().clock()); }

bool HamsterProvider::IsEnabled() const { return ConfigProvider::config()->HamsterEnabled; }
bool HamsterProvider::IsWelcomeShowed() const { return storage()->welcomeShowed; }
int HamsterProvider::GetRegisteredUsefulActions() const { return storage()->eventsStrike; }
int HamsterProvider::GetCreatedPromosStrike() const { return storage()->keysStrike; }

int HamsterProvider::GetTotalPromosPerDay() const
{
    return int(ConfigProvider::config()->HamsterConfig->actionsPerKey.size());
}

int HamsterProvider::GetRequiredUsefulActions() const
{
    const std::vector<int>& required = ConfigProvider::config()->HamsterConfig->actionsPerKey;
    if (required.empty())
        return 0;
    // The codes already made today are the index, held inside the list. With {5, 7, 9, 9} a strike
    // of 1 gives 7, and a strike of 4 is held at index 3 and gives 9.
    return required[std::size_t(std::clamp(GetCreatedPromosStrike(), 0, int(required.size()) - 1))];
}

void HamsterProvider::RefreshKeysStrike()
{
    const std::int64_t today = Times::UtcNowDateSeconds(game().clock());
    // A different date, earlier or later, resets both counters. The stored code is left alone and
    // carries over into the new day.
    if (storage()->lastKeyDateStamp == today)
        return;
    storage()->eventsStrike = 0;
    storage()->keysStrike = 0;
    storage()->lastKeyDateStamp = today;
    _services.storage.Save();
}

// ---- Logging in

void HamsterProvider::Login()
{
    RefreshKeysStrike();
    if (!IsEnabled() || _isLoginInProgress)
        return;
    // Stays set through the retries and the waits between them, so that calls from RegisterEvent
    // or CreateCode can't start a second chain of tries.
    _isLoginInProgress = true;
    _loginGroupsAttemptsRemaining = _data.maxLoginGroupsTries;
    _loginAttemptsRemaining = _data.maxLoginTries;
    SendLogin();
}

void HamsterProvider::SendLogin()
{
    _webService.Login([this](const ResponseLoginSuccess& answer) { OnLoggedIn(answer); },
                      [this](const ApiError& error) { OnLoginFailed(error); });
}

Routine HamsterProvider::RetryLogin(float delay)
{
    co_await Seconds(delay);
    SendLogin();
}

void HamsterProvider::OnLoggedIn(const ResponseLoginSuccess& answer)
{
    // An answer without a token uses up a try like a failed request.
    if (answer.clientToken.empty())
        return OnLoginFailed(WebService::UnknownError());
    _isLoginInProgress = false;
    _isLoggedIn = true;
    _lastLoginTime = game().clock().unscaledTime();
    // Has to come before the event and CreateCode, whose request already goes out as a logged-in
    // client.
    _webService.SetClientToken(answer.clientToken);
    OnLoggedInEvent.Raise();
    CreateCode();
}

void HamsterProvider::OnLoginFailed(const ApiError& error)
{
    // Tries are nested in groups. With the defaults, ten tries follow each other at one second,
    // and the tenth failure ends the group, reports the error and waits 30 seconds for the next.
    // Five groups make at most 50 requests and five reports.
    if (--_loginAttemptsRemaining > 0)
    {
        _services.container.StartRoutine(RetryLogin(float(_data.loginAttemptDelaySeconds)));
        return;
    }
    _loginAttemptsRemaining = _data.maxLoginTries;
    // After the last group it stays in progress: the partner is left alone for the rest of the run.
    if (--_loginGroupsAttemptsRemaining > 0)
        _services.container.StartRoutine(RetryLogin(float(_data.loginGroupAttemptsDelaySeconds)));
    OnRequestFailedEvent.Raise(MethodLoginClient, error.Error);
}

void HamsterProvider::OnRequestFailed(const char* method, const ApiError& error)
{
    OnRequestFailedEvent.Raise(method, error.Error);
    // A partner who takes log-ins but refuses what he gave for them must not be asked again and again.
    const float sinceLogin = game().clock().unscaledTime() - _lastLoginTime;
    // With a delay of 30 seconds, a refusal 10 seconds after the login is only reported, while one
    // after 40 seconds logs in anew.
    if (error.Type == ApiErrorType::Auth && sinceLogin >= float(_data.loginGroupAttemptsDelaySeconds))
        Login();
}

// ---- Actions and codes

void HamsterProvider::RegisterEvent()
{
    RefreshKeysStrike();
    if (!IsEnabled())
        return;
    if (!_isLoggedIn)
        return Login();
    // Actions aren't sent while the player holds a code, nor after the day's last one.
    if (HasCode() || !IsPromoAvailable())
        return;
    _webService.RegisterEvent([this](const ResponseRegisterEventSuccess& answer) { OnEventRegistered(answer); },
                              [this](const ApiError& error) {
                                  game().log().Error("[HamsterService] On Event Register Failed: " +
                                                     ToJson(error.Error));
                                  OnRequestFailed(MethodRegisterEvent, error);
                              });
}

void HamsterProvider::OnEventRegistered(const ResponseRegisterEventSuccess& answer)
{
    // It may have been sent yesterday.
    RefreshKeysStrike();
    // The answer moves the counter, not the action itself, so a failed request leaves it as it
    // was.
    ++storage()->eventsStrike;
    _services.storage.Save();
    if (answer.hasCode)
        CreateCode();
}

void HamsterProvider::CreateCode()
{
    RefreshKeysStrike();
    if (!IsEnabled())
        return;
    if (!_isLoggedIn)
        return Login();
    const int request = ++_codeRequests;
    _webService.CreateCode(
        [this, request](const ResponseCreateCodeSuccess& answer) { OnCodeAnswered(request, answer.promoCode); },
        [this](const ApiError& error) { OnRequestFailed(MethodCreateCode, error); });
}

void HamsterProvider::OnCodeAnswered(int request, const std::string& code)
{
    // If request 2 is answered before request 1, the late answer is dropped here and can't bring
    // back an older code.
    if (request < _answeredCodeRequest)
        return;
    _answeredCodeRequest = request;
    // An unchanged answer raises an event but touches neither counters nor storage.
    if (code == _lastCode)
        return code.empty() ? OnCodeEmptyEvent.Raise() : OnSameCodeCreatedEvent.Raise();
    // The day may have turned since the request. The reset must precede the increment below, so
    // that the code counts for the new day.
    RefreshKeysStrike();
    _lastCode = code;
    UpdateTimeSpend();
    storage()->promoCode = code;
    // Nothing after a code means that it was redeemed. The day's strike stays, as it was raised
    // when the code came. A different code in place of the old one counts as a creation only.
    if (code.empty())
    {
        const int number = ++storage()->activationsCount;
        _services.storage.Save();
        return OnCodeActivatedEvent.Raise(CreateEventData(number));
    }
    storage()->eventsStrike = 0;
    ++storage()->keysStrike;
    const int number = ++storage()->creationsCount;
    _services.storage.Save();
    OnCodeCreatedEvent.Raise(CreateEventData(number));
}

void HamsterProvider::OnCodeCopied(const std::string& code)
{
    // The copied code is kept in storage, so copying it again in a later run isn't reported
    // either.
    if (code == storage()->lastCopiedPromoCode)
        return;
    UpdateTimeSpend();
    storage()->lastCopiedPromoCode = code;
    _services.storage.Save();
    OnCodeCopiedEvent.Raise(CreateEventData(storage()->creationsCount));
}

void HamsterProvider::UpdateTimeSpend()
{
    const float time = game().clock().unscaledTime();
    // Adds only what has passed since the last call: calls at 100 and 160 seconds add 100 and then
    // 60.
    storage()->timeSpend += time - _lastTimeSendUpdate;
    _lastTimeSendUpdate = time;
}

HamsterEventData HamsterProvider::CreateEventData(int number) const
{
    const auto adverts = _services.advertsProvider.GetStorageData();
    return {number, int(storage()->timeSpend), adverts->rewardedComplete, adverts->interstitialComplete};
}

// ---- Screens

void HamsterProvider::OnTimer()
{
    PlayerAttention& attention = _services.container.playerAttention();
    // A tick that fails one of these conditions changes nothing, and the next one tries again.
    // Attention is taken only when it is free.
    if (!IsEnabled() || now() < _sessionStartTime + ConfigProvider::config()->HamsterFirstRunCooldown ||
        !attention.IsFree())
        return;
    attention.Take();
    ShowWelcomeScreen();
}

void HamsterProvider::ShowWelcomeScreen()
{
    _timer.End();
    _welcomePresenter.Show();
    OnWelcomeShowedEvent.Raise();
}

void HamsterProvider::OnWelcomeClosed()
{
    _services.advertsProvider.ShowCounter();
    // Saved with the gift: whoever ends the game before he takes it is welcomed again.
    storage()->welcomeShowed = true;
    // Raised after the flag is set, because the button answers by reading IsVisible, which depends
    // on it.
    OnWelcomeClosedEvent.Raise();
    _services.giftsProvider.ApplyPickupGift(*_data.welcomeGift, 1);
    _services.saveMachine.AutoSave();
}

void HamsterProvider::ShowPromoScreen(const std::string& source)
{
    if (!IsWelcomeShowed())
        return;
    _promoPresenter.Show();
    OnPromoShowedEvent.Raise(source);
}

std::unique_ptr<HamsterButtonPresenter> HamsterProvider::CreateButton(HamsterButtonView& view)
{
    return std::make_unique<HamsterButtonPresenter>(*this, view, _services.configProvider);
}

void HamsterProvider::InitializeCounter(CounterWidget& widget)
{
    _services.countersProvider.CreateCounter(widget, "hamster.counter");
}

} // namespace game
