#pragma once

#include "core/adverts/advert_events.h"
#include "core/adverts/adverts_service_data.h"
#include "core/saving/storage.h"
#include "core/time/time_scale_provider.h"
#include "platform/base/life.h"
#include "platform/base/math.h"
#include "platform/services/adverts.h"

#include <functional>
#include <optional>
#include <string>

namespace game
{

class AdMediationProvider;
struct AdvertsStorage;
class BpProvider;
class BreakPauseProvider;
class DiscountOfferProvider;
class GameConfigProvider;
class InventoryMachine;
class PlayerAttention;
class RegistrationProvider;
class ScreenResolutionProvider;
class SegmentationProvider;
class SessionTimerProvider;

/// The game's one way to adverts: rewarded ones that a feature asks for, interstitials at natural breaks, and
/// a banner at the top of the screen. Full-screen adverts pause the game.
///
/// Answers come on a later frame, when whoever asked may be gone. So he hands over his own life first, and is never
/// called after its end: `life()` of a component, that of the scene's root for what the root owns, an `OwnLife` member
/// for others.
///
///     adverts.ShowRewarded(life(), "chest", [this] { Double(); });
///     adverts.ShowInterstitial(life(), "chest_close", [this] { Close(); }, InterStyle::Gift);
///
/// The advertising service calls back at any time. What concerns the advert alone happens inside the
/// callback; what others hear of is posted and happens on a later frame.
class AdvertsProvider
{
public:
    /// The name under which reports know the advertising service.
    static constexpr const char* AdPlatform = "AppLovin";
    static constexpr const char* AdCurrency = "USD";
    /// Real seconds in which a second request for a rewarded advert counts as a slip of the finger.
    static constexpr double RewardedTimeout = 1;
    /// Failed loads are tried again after 2, 4, 8… seconds, up to this power of two.
    static constexpr int MaxTimeoutSquare = 6;
    /// Seconds of a banner period.
    static constexpr std::int64_t BannerShowInterval = 86400;

    AdvertsProvider(Game& game, Storage<AdvertsStorage>& storage, const AdvertsServiceData& data)
        : _game(game), _data(data), _storage(storage)
    {
    }
    void Initialize(AdMediationProvider& adMediationProvider, TimeScaleProvider& timeScaleProvider,
                    const RegistrationProvider& registrationProvider, InventoryMachine& inventoryMachine,
                    ScreenResolutionProvider& screenResolution, BreakPauseProvider& breakPause,
                    SessionTimerProvider& sessionTimeProvider, BpProvider& bpProvider,
                    DiscountOfferProvider& discountOfferProvider, const GameConfigProvider& gameConfigProvider,
                    SegmentationProvider& segmentationProvider, PlayerAttention& playerAttention);
    void AddListeners();
    void RemoveListeners();
    /// A new remote configuration holds.
    void UpdateConfigDependencies();

    // ---- Rewarded adverts

    bool IsRewardedAvailable() const;
    /// One has come, or the one that was there is used up.
    Event<> OnRewardedAvailableChanged;
    /// Of an accepted request exactly one of the two runs, unless a later request takes its place. False for one that is
    /// refused, before the advertising service has started or right after another: then neither runs.
    bool ShowRewarded(const Life& owner, const std::string& placement, std::function<void()> onRewarded,
                      std::function<void()> onRewardedCancel = {});

    // ---- Interstitials

    /// `onClosed` runs whether or not an advert follows.
    void ShowInterstitial(const Life& owner, const std::string& placement, std::function<void()> onClosed,
                          InterStyle style);
    /// For who waits for nothing.
    void ShowInterstitial(const std::string& placement, InterStyle style);
    /// `forced`: however recent the last one is.
    bool IsInterstitialAvailable(bool forced) const;
    /// Shows it without asking whether it may.
    void TriggerInterstitial(const std::string& placement);
    /// The next one waits its full time from now on.
    void RefreshInterstitialTime();

    // ---- Banner and countdown

    /// For whoever needs the whole screen for a while.
    void HideBanner();
    void ShowBanner();
    /// The same for the countdown to an interstitial; counted.
    void HideCounter();
    void ShowCounter();
    /// Pixels that screens keep free at the top.
    Vector2 GetBannerSize() const;
    bool HasBanner() const { return _bannerCreated && !_bannerDisabled; }

    /// Ask each time.
    std::shared_ptr<AdvertsStorage> GetStorageData() const { return _storage.GetData(); }

    // ---- Reports. Texts are placements, but where a unit is named.

    Event<AdEvent> OnAdPaidEvent;
    /// A full-screen advert is gone.
    Event<AdEvent> OnAdHiddenEvent;
    Event<std::string> OnRewardedStartedEvent;
    Event<std::string> OnRewardedStartedUninitializedEvent;
    Event<AdCompleteEvent> OnRewardedCompleteEvent;
    Event<AdPaidEvent> OnRewardedPaidEvent;
    Event<std::string> OnRewardedCanceledEvent;
    /// With the unit, the number of failed loads in a row or -1 for an advert that could not be shown, and
    /// the error code.
    Event<std::string, int, int> OnRewardedFailedEvent;
    Event<std::string> OnInterstitialStartedEvent;
    /// The scene decides how it comes.
    Event<std::string> OnInterstitialRequestedEvent;
    Event<std::string> OnInterstitialStartedUninitializedEvent;
    Event<AdCompleteEvent> OnInterstitialCompleteEvent;
    Event<std::string, int, int> OnInterstitialFailedEvent;

private:
    /// What goes on with the full-screen adverts of one kind.
    struct FullScreen
    {
        AdvertKind kind;
        /// In a row.
        int failedLoads = 0;
        /// Adverts that were asked for and neither came nor failed yet.
        int awaited = 0;
        /// Of the one on the screen.
        TimePause pause = {};
    };
    struct RewardedRequest
    {
        Life owner;
        std::string placement;
        std::function<void()> onRewarded;
        std::function<void()> onCancel;
        bool earned = false;
    };

    void OnMediationInitialized();
    void SubscribeAds();
    void Load(const FullScreen& advert);
    void Show(FullScreen& advert);
    void OnLoadFailed(FullScreen& advert, const std::string& unit, AdvertError error);
    void OnDisplayed(FullScreen& advert);
    void OnDisplayFailed(FullScreen& advert);
    void OnInterstitialHidden(const AdvertInfo& info);
    void OnRewardedPaid(const AdvertInfo& info);
    void OnRewardedHidden(const AdvertInfo& info);
    void CloseRewarded(const RewardedRequest& request, const AdvertInfo& info);
    void Report(Event<AdEvent>& event, AdFormatType format, const AdvertInfo& info);
    /// Steps posted together run one after the other on a later frame, also when one of them throws.
    void Post(std::function<void()> step);
    std::int64_t now() const;
    bool hasNoAds() const;

    void InitializeInterstitialCooldown();
    void OnSessionTick();
    void InitializeBannerCooldown();
    void InitializeBanners();
    bool IsBannerDisabled() const;
    void UpdateBannerVisibility();
    void CreateBanner();
    void DestroyBanner();
    void OnNoAdsChanged();
    void AddOverlay();
    void RemoveOverlay();

    Game& _game;
    const AdvertsServiceData& _data;
    Storage<AdvertsStorage>& _storage;
    /// The advertising service has started.
    bool _initialized = false;

    AdMediationProvider* _adMediationProvider = nullptr;
    TimeScaleProvider* _timeScaleProvider = nullptr;
    const RegistrationProvider* _registrationProvider = nullptr;
    InventoryMachine* _inventoryMachine = nullptr;
    ScreenResolutionProvider* _screenResolution = nullptr;
    BreakPauseProvider* _breakPause = nullptr;
    SessionTimerProvider* _sessionTimeProvider = nullptr;
    BpProvider* _bpProvider = nullptr;
    DiscountOfferProvider* _discountOfferProvider = nullptr;
    const GameConfigProvider* _gameConfigProvider = nullptr;
    SegmentationProvider* _segmentationProvider = nullptr;
    PlayerAttention* _playerAttention = nullptr;
    Subscriptions _listeners;

    FullScreen _interstitial{AdvertKind::Interstitial};
    /// The earliest time of the next one, unix seconds.
    std::int64_t _lastInterTime = 0;
    /// Of the one on the screen; empty without one.
    std::string _interstitialPlacement;

    FullScreen _rewarded{AdvertKind::Rewarded};
    /// Of the last accepted request, in unscaled time.
    std::optional<double> _lastRewardedTime;
    RewardedRequest _request;

    /// Its first setup in this run is over.
    bool _bannerInitialized = false;
    bool _bannerCreated = false;
    bool _bannerVisible = false;
    bool _bannerDisabled = false;
    bool _userReadyToBanner = false;
    /// Screens that cover the game.
    int _overlays = 0;
    int _hideCounterRequests = 0;
};

} // namespace game
