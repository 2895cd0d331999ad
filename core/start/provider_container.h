/*
 * Declares the asset that points to the settings of all services, and the component that owns
 * those services. Each service sits in a unique_ptr and is handed out as a reference by its
 * getter, which goes through Get. WhenCreated has to run before Initialize, because Initialize
 * passes on services made there, and Initialize has to be finished before WhenStarted, which
 * otherwise reports a failed start. The order of the members matters as much as that of the calls,
 * since it decides which service outlives which.
 */
#pragma once

#include "core/names.h"
#include "platform/data/assets.h"
#include "platform/scene/scene.h"

#include <cassert>
#include <memory>

namespace game
{

// Declarations are enough for the pointers and references below and spare everyone who includes
// this header the headers of the services. A new service needs a line here and its include in the
// source file.
class AbExperimentProvider;
class AdMediationProvider;
class AdaptiveDifficultyData;
class AdaptiveDifficultyProvider;
class AdvertsProvider;
class AdvertsServiceData;
class AnalyticsProvider;
class AppMetricaAnalyticsProvider;
class AppmetricaProvider;
class AppsFlyerProvider;
class AppsFlyerServiceData;
class BpProvider;
class BpServiceData;
class BreakPauseProvider;
class BreakPauseServiceData;
class CollectorManagerData;
class ConfigProvider;
class ConsentProvider;
class CounterObserverService;
class CountersProvider;
class DailyQuestsProvider;
class DailyQuestsServiceData;
class DiscountOfferPopupProvider;
class DiscountOfferProvider;
class DiscountOfferServiceData;
class EventActionProvider;
class EventActionServiceData;
class EventMachine;
class EventsSettings;
class FacebookProvider;
class FirebaseAnalyticsProvider;
class FirebaseModule;
class GameConfigProvider;
class GameServicesProvider;
class GiftsProvider;
class GiftsServiceData;
class HamsterProvider;
class HamsterServiceData;
class IAPProvider;
class InventoryMachine;
class InventoryMapperData;
class InventoryMapperProvider;
class InventorySettings;
class LevelingData;
class LoadingPriorityProvider;
class MediaProvider;
class MediaServiceData;
class MemesProvider;
class MemoryObserverProvider;
class MiniGameProvider;
class MiniGameServiceData;
class MissionsProvider;
class MissionsServiceData;
class PedestriansManagerData;
class PlatformProvider;
class PlayerAttention;
class PlayerProvider;
class PlayerServiceData;
class PreviewProvider;
class PreviewServiceData;
class RegistrationProvider;
class RentServiceData;
class ReviewProvider;
class RidersManagerData;
class SaveMachine;
class SceneData;
class SceneProvider;
class ScreenResolutionData;
class ScreenResolutionProvider;
class ScreenShareProvider;
class SegmentationProvider;
class SegmentationSettingsData;
class SessionTimerProvider;
class SettingsData;
class SettingsProvider;
class ShopData;
class ShopProvider;
class SkinProvider;
class SkinServiceData;
class TimeScaleProvider;
class TimerProvider;
class TimerServiceData;
class UniteShopProvider;
class VoteProvider;
class VoteServiceData;
class WantedManagerData;

namespace Scriptables
{
// These two have a namespace of their own, so the members below must name it.
class ConsentData;
class MemesData;
} // namespace Scriptables

/// The root of all settings that live as long as the run.
class ServiceContainerData : public Asset
{
    REFLECTED(ServiceContainerData)
public:
    // These pointers are null until the asset is loaded, and this class does not delete what they
    // point to. All of them must be set before ProviderContainer::Initialize, which checks none.
    InventorySettings* inventorySettings = nullptr;
    EventsSettings* eventsSettings = nullptr;
    SceneData* sceneData = nullptr;
    SettingsData* settingsData = nullptr;
    AdaptiveDifficultyData* adaptiveDifficultyData = nullptr;
    ScreenResolutionData* screenResolutionData = nullptr;
    // Goes to two services, the adverts and the config provider. The settings, break pause,
    // hamster and mini game data are shared with the config provider in the same way.
    AdvertsServiceData* advertsServiceData = nullptr;
    BreakPauseServiceData* breakPauseServiceData = nullptr;
    TimerServiceData* timerServiceData = nullptr;
    Scriptables::ConsentData* consentData = nullptr;
    Scriptables::MemesData* memesData = nullptr;
    // One object for both the media and the screen share service.
    MediaServiceData* mediaServiceData = nullptr;
    HamsterServiceData* hamsterServiceData = nullptr;
    AppsFlyerServiceData* appsFlyerServiceData = nullptr;
    PlayerServiceData* playerServiceData = nullptr;
    GiftsServiceData* giftsServiceData = nullptr;
    DailyQuestsServiceData* dailyQuestsServiceData = nullptr;
    BpServiceData* battlePassServiceData = nullptr;
    // The config provider is given the settings inside this object and inside the riders data, so
    // those inner pointers must be set too.
    PedestriansManagerData* pedestriansManagerData = nullptr;
    RidersManagerData* ridersManagerData = nullptr;
    EventActionServiceData* eventActionServiceData = nullptr;
    CollectorManagerData* collectorManagerData = nullptr;
    MiniGameServiceData* miniGameServiceData = nullptr;
    LevelingData* levelingData = nullptr;
    SegmentationSettingsData* segmentationSettingsData = nullptr;
    // The container hands this to the config provider alone, as it does with the player,
    // collector, leveling, segmentation and wanted data. Others can still reach it through data().
    RentServiceData* rentServiceData = nullptr;
    WantedManagerData* wantedManagerData = nullptr;
    SkinServiceData* skinServiceData = nullptr;
    InventoryMapperData* inventoryMapperServiceData = nullptr;
    ShopData* shopData = nullptr;
    PreviewServiceData* previewServiceData = nullptr;
    DiscountOfferServiceData* discountOfferServiceData = nullptr;
    MissionsServiceData* missionsServiceData = nullptr;
    VoteServiceData* voteServiceData = nullptr;
};

/// Builds and owns the services that live as long as the run, and hands them out. Scenes and their handlers reach them
/// through Instance; services get each other handed over.
class ProviderContainer : public Component
{
    REFLECTED(ProviderContainer)
public:
    ProviderContainer();
    ~ProviderContainer() override;

    // Set at the start of Initialize and not on creation, so it is empty until then. Being set
    // does not mean that all services are there; isComplete tells that.
    static inline Handle<ProviderContainer> Instance;

    /// Each service gets those that it needs, so the order is fixed.
    void Initialize(ServiceContainerData& data);
    /// Every service is there.
    bool isComplete() const { return _isComplete; }
    /// Tells the player that there will be no game.
    void ShowStartFailure();

    // Has to run before Initialize, which dereferences the time scale, the session timer, the
    // platform and the player attention made here.
    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

    // Dereferences what Initialize stored, without a check, so it may be called only after
    // Initialize has begun.
    ServiceContainerData& data() const { return *_data; }

    // From the start, also when the rest could not be built.

    TimeScaleProvider& timeScaleProvider() const { return Get(_timeScaleProvider); }
    SessionTimerProvider& sessionTimerProvider() const { return Get(_sessionTimerProvider); }
    PlatformProvider& platformProvider() const { return Get(_platformProvider); }
    LoadingPriorityProvider& loadingPriorityProvider() const { return Get(_loadingPriorityProvider); }
    PlayerAttention& playerAttention() const { return Get(_playerAttention); }

    // From here on a getter may be called only when Initialize has got as far as its service.
    // Where a failed start is possible, ask isComplete first.
    SaveMachine& saveMachine() const { return Get(_saveMachine); }
    InventoryMachine& inventoryMachine() const { return Get(_inventoryMachine); }
    InventoryMapperProvider& inventoryMapperProvider() const { return Get(_inventoryMapperProvider); }
    RegistrationProvider& registrationProvider() const { return Get(_registrationProvider); }
    SkinProvider& skinProvider() const { return Get(_skinProvider); }
    PlayerProvider& playerProvider() const { return Get(_playerProvider); }
    EventMachine& eventMachine() const { return Get(_eventMachine); }
    GiftsProvider& giftsProvider() const { return Get(_giftsProvider); }
    MissionsProvider& missionsProvider() const { return Get(_missionsProvider); }
    MemesProvider& memesProvider() const { return Get(_memesProvider); }
    DailyQuestsProvider& dailyQuestsProvider() const { return Get(_dailyQuestsProvider); }
    CountersProvider& countersProvider() const { return Get(_countersProvider); }
    BreakPauseProvider& breakPauseProvider() const { return Get(_breakPauseProvider); }
    AdvertsProvider& advertsProvider() const { return Get(_advertsProvider); }
    FirebaseModule& firebaseModule() const { return Get(_firebaseModule); }
    ConfigProvider& configProvider() const { return Get(_configProvider); }
    AbExperimentProvider& abExperimentProvider() const { return Get(_abExperimentProvider); }
    HamsterProvider& hamsterProvider() const { return Get(_hamsterProvider); }
    AdMediationProvider& adMediationProvider() const { return Get(_adMediationProvider); }
    TimerProvider& timerProvider() const { return Get(_timerProvider); }
    // Built in Initialize but initialised only in Starting, after the config and the shop.
    ConsentProvider& consentProvider() const { return Get(_consentProvider); }
    GameServicesProvider& gameServicesProvider() const { return Get(_gameServicesProvider); }
    ReviewProvider& reviewProvider() const { return Get(_reviewProvider); }
    SceneProvider& sceneProvider() const { return Get(_sceneProvider); }
    SettingsProvider& settingsProvider() const { return Get(_settingsProvider); }
    AdaptiveDifficultyProvider& adaptiveDifficultyProvider() const { return Get(_adaptiveDifficultyProvider); }
    ScreenResolutionProvider& screenResolutionProvider() const { return Get(_screenResolutionProvider); }
    MediaProvider& mediaProvider() const { return Get(_mediaProvider); }
    ScreenShareProvider& screenShareProvider() const { return Get(_screenShareProvider); }
    MemoryObserverProvider& memoryObserverProvider() const { return Get(_memoryObserverProvider); }
    IAPProvider& iapProvider() const { return Get(_iapProvider); }
    // Built in Initialize, but its own Initialize comes with each config update, and again when a
    // new offer has been fetched. Until the first update, having the reference does not mean
    // having an offer.
    DiscountOfferProvider& discountOfferProvider() const { return Get(_discountOfferProvider); }
    EventActionProvider& eventActionProvider() const { return Get(_eventActionProvider); }
    ShopProvider& shopProvider() const { return Get(_shopProvider); }
    PreviewProvider& previewProvider() const { return Get(_previewProvider); }
    // Starting awaits the Initialize of this one after the config load, so it is built well before
    // it is ready.
    UniteShopProvider& uniteShopProvider() const { return Get(_uniteShopProvider); }
    DiscountOfferPopupProvider& discountOfferPopupProvider() const { return Get(_discountOfferPopupProvider); }
    SegmentationProvider& segmentationProvider() const { return Get(_segmentationProvider); }
    GameConfigProvider& gameConfigProvider() const { return Get(_gameConfigProvider); }
    AnalyticsProvider& analyticsProvider() const { return Get(_analyticsProvider); }
    VoteProvider& voteProvider() const { return Get(_voteProvider); }
    // Like the discount offers, it is initialised by OnConfigLoaded and not together with most of
    // the others.
    BpProvider& battlePassProvider() const { return Get(_battlePassProvider); }
    MiniGameProvider& miniGameProvider() const { return Get(_miniGameProvider); }

private:
    // Turns the owning pointer into a reference. The assert catches a service asked for too early;
    // with NDEBUG it is gone, and the call would dereference null. A unique_ptr does not pass its
    // constness on, so const getters can still give out services that may be changed.
    template <class T>
    static T& Get(const std::unique_ptr<T>& service)
    {
        assert(service);
        return *service;
    }
    // Uses the members again after each wait, so the container must live until the routine has
    // ended.
    Routine Starting();
    void OnConfigLoaded();
    void OnDiscountOfferOver();

    // Not owned, and null until Initialize.
    ServiceContainerData* _data = nullptr;
    // Goes from false to true once, at the very end of Initialize, and is not reset.
    bool _isComplete = false;
    // Stands above the services and is therefore destroyed after them, so uncaught exceptions are
    // still reported while they end.
    Subscription _uncaught;
    // In order of creation; they end in the opposite order.
    std::unique_ptr<TimeScaleProvider> _timeScaleProvider;
    std::unique_ptr<SessionTimerProvider> _sessionTimerProvider;
    std::unique_ptr<PlatformProvider> _platformProvider;
    std::unique_ptr<LoadingPriorityProvider> _loadingPriorityProvider;
    std::unique_ptr<PlayerAttention> _playerAttention;
    // Most services below are given one of its storages. Its place above them makes it end after
    // them.
    std::unique_ptr<SaveMachine> _saveMachine;
    std::unique_ptr<InventoryMachine> _inventoryMachine;
    std::unique_ptr<InventoryMapperProvider> _inventoryMapperProvider;
    std::unique_ptr<RegistrationProvider> _registrationProvider;
    std::unique_ptr<SkinProvider> _skinProvider;
    std::unique_ptr<PlayerProvider> _playerProvider;
    std::unique_ptr<EventMachine> _eventMachine;
    std::unique_ptr<GiftsProvider> _giftsProvider;
    std::unique_ptr<MissionsProvider> _missionsProvider;
    std::unique_ptr<MemesProvider> _memesProvider;
    std::unique_ptr<DailyQuestsProvider> _dailyQuestsProvider;
    std::unique_ptr<CountersProvider> _countersProvider;
    std::unique_ptr<BreakPauseProvider> _breakPauseProvider;
    // Its Initialize hands it services that stand further down, such as the ad mediation and the
    // battle pass. Those are destroyed before it, so its destructor must not use them.
    std::unique_ptr<AdvertsProvider> _advertsProvider;
    // Has to stay above the config provider and the Firebase analytics, which are both built with
    // it.
    std::unique_ptr<FirebaseModule> _firebaseModule;
    std::unique_ptr<ConfigProvider> _configProvider;
    std::unique_ptr<AbExperimentProvider> _abExperimentProvider;
    std::unique_ptr<HamsterProvider> _hamsterProvider;
    // This one and the next two have no getter; the container itself initialises them in Starting.
    std::unique_ptr<AppsFlyerProvider> _appsFlyerProvider;
    std::unique_ptr<AppmetricaProvider> _appmetricaProvider;
    std::unique_ptr<FacebookProvider> _facebookProvider;
    std::unique_ptr<AdMediationProvider> _adMediationProvider;
    std::unique_ptr<TimerProvider> _timerProvider;
    std::unique_ptr<ConsentProvider> _consentProvider;
    std::unique_ptr<GameServicesProvider> _gameServicesProvider;
    std::unique_ptr<ReviewProvider> _reviewProvider;
    std::unique_ptr<SceneProvider> _sceneProvider;
    std::unique_ptr<SettingsProvider> _settingsProvider;
    std::unique_ptr<AdaptiveDifficultyProvider> _adaptiveDifficultyProvider;
    std::unique_ptr<ScreenResolutionProvider> _screenResolutionProvider;
    std::unique_ptr<MediaProvider> _mediaProvider;
    std::unique_ptr<ScreenShareProvider> _screenShareProvider;
    std::unique_ptr<MemoryObserverProvider> _memoryObserverProvider;
    // Outlives the discount offers, which follow its purchases, and the segmentation, which is
    // given its purchase event.
    std::unique_ptr<IAPProvider> _iapProvider;
    std::unique_ptr<DiscountOfferProvider> _discountOfferProvider;
    std::unique_ptr<EventActionProvider> _eventActionProvider;
    std::unique_ptr<ShopProvider> _shopProvider;
    std::unique_ptr<PreviewProvider> _previewProvider;
    std::unique_ptr<UniteShopProvider> _uniteShopProvider;
    std::unique_ptr<DiscountOfferPopupProvider> _discountOfferPopupProvider;
    std::unique_ptr<SegmentationProvider> _segmentationProvider;
    std::unique_ptr<GameConfigProvider> _gameConfigProvider;
    // Is handed services from both above and below in its Initialize; those below are gone by the
    // time it is destroyed.
    std::unique_ptr<AnalyticsProvider> _analyticsProvider;
    std::unique_ptr<VoteProvider> _voteProvider;
    // Has no getter either: the container only adds and removes its listeners.
    std::unique_ptr<CounterObserverService> _counterObserverService;
    std::unique_ptr<BpProvider> _battlePassProvider;
    std::unique_ptr<MiniGameProvider> _miniGameProvider;
    // These last two are reached only through the analytics, which get them in their Initialize.
    // They stand below the analytics and so end first.
    std::unique_ptr<AppMetricaAnalyticsProvider> _appMetricaAnalyticsProvider;
    std::unique_ptr<FirebaseAnalyticsProvider> _firebaseAnalyticsProvider;
};

} // namespace game
