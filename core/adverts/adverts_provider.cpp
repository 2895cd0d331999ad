/*
 * Decides when rewarded adverts, interstitials and the banner are loaded, shown and removed, and
 * turns the service's callbacks into events of the game. Initialize stores the partners and
 * subscribes; OnMediationInitialized then sets _initialized and makes the first loads. A
 * full-screen advert goes from Load through Show to the displayed callback, which pauses time, and
 * the hidden one, which ends the pause, records totals and loads the next. Much of the work after
 * a callback is posted to the dispatcher, in an order that matters.
 */
#include "core/adverts/adverts_provider.h"

#include "core/adverts/ad_mediation_provider.h"
#include "core/adverts/break_pause_provider.h"
#include "core/configuration/config_provider.h"
#include "core/configuration/game_config_provider.h"
#include "core/configuration/segmentation_provider.h"
#include "core/saving/records.h"
#include "core/settings/screen_resolution_provider.h"
#include "core/start/registration_provider.h"
#include "core/time/session_timer_provider.h"
#include "core/time/times.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/player_attention.h"
#include "platform/game.h"
#include "platform/picture/camera.h"
#include "progression/battlepass/bp_provider.h"
#include "progression/discount/discount_offer_provider.h"

#include <algorithm>

namespace game
{

void AdvertsProvider::Initialize(AdMediationProvider& adMediationProvider, TimeScaleProvider& timeScaleProvider,
                                 const RegistrationProvider& registrationProvider, InventoryMachine& inventoryMachine,
                                 ScreenResolutionProvider& screenResolution, BreakPauseProvider& breakPause,
                                 SessionTimerProvider& sessionTimeProvider, BpProvider& bpProvider,
                                 DiscountOfferProvider& discountOfferProvider,
                                 const GameConfigProvider& gameConfigProvider,
                                 SegmentationProvider& segmentationProvider, PlayerAttention& playerAttention)
{
    // The partners are kept as pointers and must outlive this provider. All are stored before the
    // last two calls, which already use the inventory, the configuration and the event sources.
    _adMediationProvider = &adMediationProvider;
    _timeScaleProvider = &timeScaleProvider;
    _registrationProvider = &registrationProvider;
    _inventoryMachine = &inventoryMachine;
    _screenResolution = &screenResolution;
    _breakPause = &breakPause;
    _sessionTimeProvider = &sessionTimeProvider;
    _bpProvider = &bpProvider;
    _discountOfferProvider = &discountOfferProvider;
    _gameConfigProvider = &gameConfigProvider;
    _segmentationProvider = &segmentationProvider;
    _playerAttention = &playerAttention;

    _bannerDisabled = IsBannerDisabled();
    AddListeners();
}

void AdvertsProvider::AddListeners()
{
    // Has to be in place before the service reports success: the event comes at most once, and
    // without it nothing is ever loaded.
    _listeners.Add(_adMediationProvider->sdk().OnInitializedEvent, this, &AdvertsProvider::OnMediationInitialized);
    _listeners.Add(_screenResolution->OnResolutionChanged, this, &AdvertsProvider::InitializeBanners);
    _listeners.Add(_sessionTimeProvider->OnSessionTimerTickEvent, this, &AdvertsProvider::OnSessionTick);
    InventoryState& inventory = _inventoryMachine->state();
    const ItemObject& noAds = *_inventoryMachine->settings().noAdsItem;
    // The item may be created during play or come with a loaded inventory; both take the banner
    // away.
    _listeners.Add(inventory.OnCreated(noAds).Subscribe([this](const InventorySlotPtr&) { OnNoAdsChanged(); }));
    _listeners.Add(inventory.OnLoaded(noAds).Subscribe([this](const InventorySlotPtr&) { OnNoAdsChanged(); }));
    _listeners.Add(_bpProvider->OnScreenCreatedEvent.Subscribe([this](const BattlePassScreenEvent&) { AddOverlay(); }));
    _listeners.Add(
        _bpProvider->OnScreenDisposedEvent.Subscribe([this](const BattlePassScreenEvent&) { RemoveOverlay(); }));
    _listeners.Add(_discountOfferProvider->OnScreenOpenedEvent.Subscribe(
        [this](const DiscountOfferScreenData&) { AddOverlay(); }));
    _listeners.Add(_discountOfferProvider->OnScreenClosedEvent.Subscribe(
        [this](const DiscountOfferScreenData&, bool, bool) { RemoveOverlay(); }));
    _listeners.Add(_segmentationProvider->OnSegmentChangedEvent.Subscribe(
        [this](const std::string&) { UpdateBannerVisibility(); }));
}

void AdvertsProvider::RemoveListeners() { _listeners.Clear(); }

// Restarts the interstitial cooldown from the present moment, so a call also moves the next
// unforced interstitial.
void AdvertsProvider::UpdateConfigDependencies()
{
    InitializeInterstitialCooldown();
    InitializeBannerCooldown();
    UpdateBannerVisibility();
}

std::int64_t AdvertsProvider::now() const { return Times::UtcNowDateTimeSeconds(_game.clock()); }

bool AdvertsProvider::hasNoAds() const { return _inventoryMachine->settings().HasNoAds(); }

// For steps that should run after the present callback has returned. Whatever they need from its
// arguments must be captured by value.
void AdvertsProvider::Post(std::function<void()> step) { _game.dispatcher().Post(std::move(step)); }

// ---- The advertising service

void AdvertsProvider::OnMediationInitialized()
{
    _initialized = true;
    // Before the loads, so that their answers find a listener.
    SubscribeAds();
    InitializeInterstitialCooldown();
    Load(_interstitial);
    Load(_rewarded);
    // Decides _userReadyToBanner, which InitializeBanners reads next.
    InitializeBannerCooldown();
    InitializeBanners();
}

void AdvertsProvider::SubscribeAds()
{
    using Unit = const std::string&;
    using Info = const AdvertInfo&;
    AdMediationServiceComponent& sdk = _adMediationProvider->sdk();

    _listeners.Add(sdk.OnIntAdLoadedEvent.Subscribe([this](Unit, Info) { _interstitial.failedLoads = 0; }));
    _listeners.Add(sdk.OnIntAdLoadFailedEvent.Subscribe(
        [this](Unit unit, AdvertError error) { OnLoadFailed(_interstitial, unit, error); }));
    _listeners.Add(sdk.OnIntAdDisplayedEvent.Subscribe([this](Unit, Info) { OnDisplayed(_interstitial); }));
    _listeners.Add(sdk.OnIntAdHiddenEvent.Subscribe([this](Unit, Info info) { OnInterstitialHidden(info); }));
    _listeners.Add(sdk.OnIntAdDisplayFailedEvent.Subscribe([this](Unit unit, AdvertError error, Info) {
        OnDisplayFailed(_interstitial);
        // The placement is cleared before the event is raised; otherwise a listener that asks for
        // another interstitial would be refused, because one still seems to be under way.
        Post([this, unit, error] {
            _interstitialPlacement.clear();
            // The -1 stands where OnLoadFailed passes the number of failed loads, which is never
            // negative, so listeners can tell a failed display from a failed load.
            OnInterstitialFailedEvent.Raise(unit, -1, error.code);
        });
        Post([this] { Load(_interstitial); });
    }));
    _listeners.Add(sdk.OnIntAdRevenuePaidEvent.Subscribe(
        [this](Unit, Info info) { Post([this, info] { Report(OnAdPaidEvent, AdFormatType::Interstitial, info); }); }));

    _listeners.Add(sdk.OnRvAdLoadedEvent.Subscribe([this](Unit, Info) {
        _rewarded.failedLoads = 0;
        OnRewardedAvailableChanged.Raise();
    }));
    _listeners.Add(sdk.OnRvAdLoadFailedEvent.Subscribe(
        [this](Unit unit, AdvertError error) { OnLoadFailed(_rewarded, unit, error); }));
    _listeners.Add(sdk.OnRvAdDisplayedEvent.Subscribe([this](Unit, Info) { OnDisplayed(_rewarded); }));
    // Just marks the request. OnRewardedHidden reads the mark and chooses between reward and
    // cancellation once the advert has closed.
    _listeners.Add(
        sdk.OnRvAdReceivedRewardEvent.Subscribe([this](Unit, const AdvertReward&, Info) { _request.earned = true; }));
    _listeners.Add(sdk.OnRvAdRevenuePaidEvent.Subscribe([this](Unit, Info info) { OnRewardedPaid(info); }));
    _listeners.Add(sdk.OnRvAdHiddenEvent.Subscribe([this](Unit, Info info) { OnRewardedHidden(info); }));
    _listeners.Add(sdk.OnRvAdDisplayFailedEvent.Subscribe([this](Unit unit, AdvertError error, Info) {
        OnDisplayFailed(_rewarded);
        // A failed display counts as a cancellation for whoever asked. The callback is moved out
        // before the request is reset, and the reset comes before the posted steps run.
        if (_request.onCancel)
            _game.dispatcher().Post(_request.owner, std::move(_request.onCancel));
        _request = {};
        Post([this, unit, error] { OnRewardedFailedEvent.Raise(unit, -1, error.code); });
        Post([this] { Load(_rewarded); });
    }));

    _listeners.Add(sdk.OnBannerAdRevenuePaidEvent.Subscribe(
        [this](Unit, Info info) { Post([this, info] { Report(OnAdPaidEvent, AdFormatType::Banner, info); }); }));
}

// Rewarded adverts are loaded for owners of the no-ads item too; interstitials are not.
void AdvertsProvider::Load(const FullScreen& advert)
{
    if (advert.kind == AdvertKind::Rewarded)
        _game.adverts().Load(advert.kind, _data.rewarded);
    else if (!hasNoAds())
        _game.adverts().Load(advert.kind, _data.interstitial);
}

void AdvertsProvider::Show(FullScreen& advert)
{
    // Counts shows that have neither appeared nor failed yet. It goes up before the call, so that
    // an answer arriving during the call finds it counted.
    ++advert.awaited;
    _game.adverts().Show(advert.kind, advert.kind == AdvertKind::Rewarded ? _data.rewarded : _data.interstitial);
}

void AdvertsProvider::OnLoadFailed(FullScreen& advert, const std::string& unit, AdvertError error)
{
    ++advert.failedLoads;
    // The wait doubles with each failure in a row: 2 after the first, 4 after the second, until
    // the exponent reaches MaxTimeoutSquare. A successful load resets the count, and the next
    // failure starts at 2 again.
    const auto delay = float(1 << std::min(MaxTimeoutSquare, advert.failedLoads));
    // The report waits as long as the retry and is posted ahead of it. `advert` may be held by
    // reference because it is a member of this provider, not a local of the caller.
    _game.dispatcher().PostDelayed(
        [this, &advert, unit, error] {
            Event<std::string, int, int>& failed =
                advert.kind == AdvertKind::Rewarded ? OnRewardedFailedEvent : OnInterstitialFailedEvent;
            failed.Raise(unit, advert.failedLoads, error.code);
        },
        delay);
    _game.dispatcher().PostDelayed([this, &advert] { Load(advert); }, delay);
}

void AdvertsProvider::OnDisplayed(FullScreen& advert)
{
    // The show has been answered. The floor of 0 covers a displayed callback that no Show is
    // waiting for.
    advert.awaited = std::max(advert.awaited - 1, 0);
    // A pause already running is kept, not replaced by a second one.
    if (!advert.pause)
        advert.pause = TimePause(*_timeScaleProvider);
}

// With nothing awaited, the displayed callback has already taken this show off the count and
// started the pause, so the failure has to end it.
void AdvertsProvider::OnDisplayFailed(FullScreen& advert)
{
    // One that never came has paused nothing: the pause may be that of another on the screen.
    if (advert.awaited > 0)
        --advert.awaited;
    else
        advert.pause.End();
}

void AdvertsProvider::Report(Event<AdEvent>& event, AdFormatType format, const AdvertInfo& info)
{
    // The values are matched to the fields of AdEvent by position. Most are strings, so two in the
    // wrong order would still compile.
    if (event.HasListeners())
        event.Raise({AdPlatform, info.unit, info.format, info.network, info.networkPlacement, info.placement,
                     info.creativeId, info.revenue, info.precision, info.dspName, AdCurrency, format});
}

// ---- Rewarded adverts

bool AdvertsProvider::IsRewardedAvailable() const
{
    return _initialized && _game.adverts().IsLoaded(AdvertKind::Rewarded, _data.rewarded);
}

// True means that the request went to the service; the answer follows through one of the
// callbacks. After false neither is called.
bool AdvertsProvider::ShowRewarded(const Life& owner, const std::string& placement, std::function<void()> onRewarded,
                                   std::function<void()> onRewardedCancel)
{
    if (!_initialized)
    {
        OnRewardedStartedUninitializedEvent.Raise(placement);
        return false;
    }
    // Unscaled, so that a pause of game time does not hold up the timeout. A refused request
    // leaves _lastRewardedTime alone and does not prolong the wait.
    const double time = _game.clock().exactUnscaledTime();
    if (_lastRewardedTime && time <= *_lastRewardedTime + RewardedTimeout)
        return false;
    _lastRewardedTime = time;
    // Stored before Show, because the reward, hidden and failure callbacks read it.
    _request = {owner, placement, std::move(onRewarded), std::move(onRewardedCancel)};
    OnRewardedStartedEvent.Raise(placement);
    Show(_rewarded);
    OnRewardedAvailableChanged.Raise();
    return true;
}

void AdvertsProvider::OnRewardedPaid(const AdvertInfo& info)
{
    // The placement is copied now, since the hidden callback may empty _request before this step
    // runs.
    Post([this, info, placement = _request.placement] {
        const auto data = _storage.GetData();
        ++data->rewardedPaid;
        _storage.Save();
        Report(OnAdPaidEvent, AdFormatType::Rewarded, info);
        OnRewardedPaidEvent.Raise({placement, data->rewardedPaid});
    });
}

void AdvertsProvider::OnRewardedHidden(const AdvertInfo& info)
{
    _rewarded.pause.End();
    // From here on the request belongs to the advert that has gone: the next one may be made at any time.
    RewardedRequest closed = std::exchange(_request, {});
    // The mark set by the reward callback picks the answer. An empty function counts as false here
    // and nothing is posted.
    if (std::function<void()>& answer = closed.earned ? closed.onRewarded : closed.onCancel)
        _game.dispatcher().Post(closed.owner, std::move(answer));
    // Reads just the mark and the placement of the copy, so it does not matter that a callback has
    // been moved out of it.
    Post([this, info, closed] { CloseRewarded(closed, info); });
    Post([this, info] { Report(OnAdHiddenEvent, AdFormatType::Rewarded, info); });
    Post([this, earned = closed.earned] {
        Load(_rewarded);
        // Pushes the earliest time of the next interstitial back from where it stood, not from
        // now: 1000 with a cooldown of 60 becomes 1060.
        if (earned)
            _lastInterTime += ConfigProvider::config()->AdConfig.InterstitialCooldownRewarded;
    });
}

void AdvertsProvider::CloseRewarded(const RewardedRequest& request, const AdvertInfo& info)
{
    // An advert closed without a reward leaves the stored totals as they are.
    if (!request.earned)
        return OnRewardedCanceledEvent.Raise(request.placement);
    const auto data = _storage.GetData();
    data->rewardedRevenue += info.revenue;
    ++data->rewardedComplete;
    _storage.Save();
    OnRewardedCompleteEvent.Raise({request.placement, data->rewardedComplete, data->rewardedRevenue});
}

// ---- Interstitials

void AdvertsProvider::ShowInterstitial(const Life& owner, const std::string& placement, std::function<void()> onClosed,
                                       InterStyle style)
{
    // Does not wait for an advert: the callback is posted before the decision is made and also
    // runs if none is shown.
    if (onClosed)
        _game.dispatcher().Post(owner, std::move(onClosed));
    ShowInterstitial(placement, style);
}

void AdvertsProvider::ShowInterstitial(const std::string& placement, InterStyle style)
{
    if (!_initialized)
        return OnInterstitialStartedUninitializedEvent.Raise(placement);
    // A style counts if both the caller asks for it and the configuration allows it. A caller
    // asking for WithoutCooldown and Instant, with just Instant allowed, still has to respect the
    // cooldown.
    const InterStyle allowed = style & ConfigProvider::config()->AdConfig.InterstitialStyles;
    const bool isForced = Has(allowed, InterStyle::WithoutCooldown);
    const bool isInstant = Has(allowed, InterStyle::Instant);
    // A countdown must not run into whatever the player goes back to.
    const auto isWelcome = [this, isForced, isInstant] {
        // Forced adverts ignore the player's state. Others need HadPeace, and those with a
        // countdown also need a player who is not busy; an instant one may come while he is.
        return isForced || (_playerAttention->HadPeace() && (isInstant || !_playerAttention->IsBusy()));
    };
    if (!IsInterstitialAvailable(isForced) || !isWelcome())
        return;
    if (isInstant)
    {
        _playerAttention->Take();
        return TriggerInterstitial(placement);
    }
    // The countdown ends after this method has returned, so isWelcome and the placement are
    // captured by value.
    _breakPause->Run([this, isWelcome, placement] {
        // He may have begun something meanwhile: it comes after a later window.
        if (!isWelcome())
            return;
        _playerAttention->Take();
        // Asks instead of showing: the listening controller calls TriggerInterstitial, at once in
        // the main menu or after the gift screen in gameplay.
        OnInterstitialRequestedEvent.Raise(placement);
    });
}

bool AdvertsProvider::IsInterstitialAvailable(bool forced) const
{
    // `forced` lifts the cooldown and nothing else. A placement that is not empty means an
    // interstitial was triggered and its closing or failure has not been dealt with yet.
    return _initialized && !hasNoAds() && (forced || now() >= _lastInterTime) &&
           _gameConfigProvider->IsAdInterstitialEnabled() && _interstitialPlacement.empty() &&
           _game.adverts().IsLoaded(AdvertKind::Interstitial, _data.interstitial);
}

void AdvertsProvider::TriggerInterstitial(const std::string& placement)
{
    // Marks an interstitial as under way and keeps the name for the completion event. The
    // conditions of IsInterstitialAvailable are not checked again here.
    _interstitialPlacement = placement;
    OnInterstitialStartedEvent.Raise(placement);
    Show(_interstitial);
}

void AdvertsProvider::OnInterstitialHidden(const AdvertInfo& info)
{
    _interstitial.pause.End();
    // Must run before the next step, which clears the placement that the event carries.
    Post([this, info] {
        const auto data = _storage.GetData();
        data->interstitialRevenue += info.revenue;
        ++data->interstitialComplete;
        _storage.Save();
        OnInterstitialCompleteEvent.Raise(
            {_interstitialPlacement, data->interstitialComplete, data->interstitialRevenue});
    });
    Post([this, info] {
        _interstitialPlacement.clear();
        // The cooldown between interstitials is counted from the closing of the advert, not from
        // its start.
        RefreshInterstitialTime();
        Report(OnAdHiddenEvent, AdFormatType::Interstitial, info);
    });
    Post([this] { Load(_interstitial); });
}

void AdvertsProvider::InitializeInterstitialCooldown()
{
    const bool isFirstRun = _registrationProvider->GetSessions() <= RegistrationProvider::FirstSession;
    // Holds the earliest time at which an unforced interstitial may show, in spite of its name. At
    // 5000 with a cooldown of 120 it becomes 5120.
    _lastInterTime = now() + (isFirstRun ? ConfigProvider::config()->AdConfig.InterstitialCooldownFirstRun
                                         : _gameConfigProvider->GetAdInterstitialCooldownRepeatRun());
}

void AdvertsProvider::RefreshInterstitialTime()
{
    // Sets the time afresh, so an extension earned by a rewarded advert before this is replaced,
    // not added to.
    _lastInterTime = now() + _gameConfigProvider->GetAdInterstitialCooldownBetween();
}

// ---- Banner and countdown

void AdvertsProvider::OnSessionTick()
{
    // Repeated on every tick, so the banner can appear during play as soon as its cooldown has
    // passed.
    InitializeBannerCooldown();
    InitializeBanners();
}

void AdvertsProvider::InitializeBannerCooldown()
{
    const auto data = _storage.GetData();
    // The stored value is the moment the wait began. With a cooldown of 300, an interval of 1000
    // and a start at 5000, the player is ready from 5300 to 6000; at 6001 the wait begins anew.
    // The start is saved, so the wait carries on in the next run.
    if (data->bannerCooldown <= 0 || Times::GetElapsed(data->bannerCooldown, now()) > BannerShowInterval)
    {
        data->bannerCooldown = now();
        _storage.Save();
    }
    _userReadyToBanner =
        Times::GetElapsed(data->bannerCooldown, now()) >= ConfigProvider::config()->AdConfig.BannerShowCooldown;
}

void AdvertsProvider::InitializeBanners()
{
    _bannerDisabled = IsBannerDisabled();
    // Called on start, on a change of resolution and on every tick, so whichever condition is met
    // last lets it through. Afterwards _bannerInitialized stops it here.
    if (_bannerDisabled || !_userReadyToBanner || !_initialized || !_screenResolution->IsInitialized() ||
        _bannerInitialized)
        return;
    _bannerInitialized = true;
    UpdateBannerVisibility();
}

bool AdvertsProvider::IsBannerDisabled() const
{
    return !_data.bannerStateOn || hasNoAds() || !_gameConfigProvider->IsAdBannerEnabled();
}

void AdvertsProvider::UpdateBannerVisibility()
{
    // Nothing to do while the banner's existence agrees with the configuration. If it is enabled
    // but not created, the no-ads item can still prevent it below.
    if (!_initialized || _gameConfigProvider->IsAdBannerEnabled() == _bannerCreated)
        return;
    _bannerDisabled = IsBannerDisabled();
    if (_bannerDisabled)
        return DestroyBanner();
    CreateBanner();
    // May decline while an overlay is open; RemoveOverlay then shows the banner later.
    ShowBanner();
}

void AdvertsProvider::CreateBanner()
{
    _game.adverts().CreateBanner(_data.banner);
    _bannerCreated = true;
}

void AdvertsProvider::DestroyBanner()
{
    // Hidden first, so that its refresh is stopped before it goes. Without a banner both steps do
    // nothing, so repeated calls do no harm.
    HideBanner();
    if (std::exchange(_bannerCreated, false))
        _game.adverts().DestroyBanner(_data.banner);
}

void AdvertsProvider::OnNoAdsChanged()
{
    // Before the start there is no banner to remove, and IsBannerDisabled looks at the item itself
    // later on.
    if (!_initialized)
        return;
    _bannerDisabled = true;
    DestroyBanner();
}

Vector2 AdvertsProvider::GetBannerSize() const
{
    if (_bannerDisabled)
        return {};
    const Adverts& adverts = _game.adverts();
    const float width = float(_game.screen().width());
    // The service calculates in density-independent units. A width of 1080 pixels at density 3 is
    // passed as 360, and a height of 50 comes back as 150 pixels.
    return {width, adverts.AdaptiveBannerHeight(width / adverts.screenDensity) * adverts.screenDensity};
}

void AdvertsProvider::ShowBanner()
{
    // _bannerVisible keeps the calls in pairs: refresh starts once when the banner appears and is
    // stopped once in HideBanner.
    if (!_bannerCreated || _bannerDisabled || _bannerVisible || _overlays > 0)
        return;
    _bannerVisible = true;
    _game.adverts().StartBannerRefresh(_data.banner);
    _game.adverts().ShowBanner(_data.banner);
}

void AdvertsProvider::HideBanner()
{
    if (!std::exchange(_bannerVisible, false))
        return;
    _game.adverts().HideBanner(_data.banner);
    _game.adverts().StopBannerRefresh(_data.banner);
}

void AdvertsProvider::AddOverlay()
{
    // Screens may lie on top of each other, so they are counted. The first hides banner and
    // counter; further ones just raise the number.
    if (++_overlays > 1)
        return;
    HideBanner();
    HideCounter();
}

void AdvertsProvider::RemoveOverlay()
{
    // A close without a matching open is ignored. With two screens open, closing one changes
    // nothing, and closing the second brings both back.
    if (_overlays == 0 || --_overlays > 0)
        return;
    ShowBanner();
    ShowCounter();
}

void AdvertsProvider::HideCounter()
{
    // Counted apart from the overlays, which together make one request however many are open.
    ++_hideCounterRequests;
    _breakPause->Pause();
}

void AdvertsProvider::ShowCounter()
{
    // The floor of 0 keeps a surplus call from cancelling a later request to hide. The countdown
    // resumes when no request is left.
    _hideCounterRequests = std::max(_hideCounterRequests - 1, 0);
    if (_hideCounterRequests == 0)
        _breakPause->Resume();
}

} // namespace game
