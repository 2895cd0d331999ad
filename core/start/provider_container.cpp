/*
 * Builds the services of the game and leads it to its first scene. WhenCreated makes the few that
 * need no settings; Initialize makes the rest from ServiceContainerData, introduces them to each
 * other, adds their listeners and sets _isComplete last. The routine Starting, begun by
 * WhenStarted, loads the config, finishes the services that had to wait for it and asks for a
 * scene. Services get each other by reference, so each is built after those that its constructor
 * takes. WhenDestroyed undoes the listeners and copes with services that were not built.
 */
#include "core/start/provider_container.h"

#include "analytics/analytics_provider.h"
#include "analytics/appmetrica_analytics_provider.h"
#include "analytics/appmetrica_provider.h"
#include "analytics/appsflyer_provider.h"
#include "analytics/facebook_provider.h"
#include "analytics/firebase_analytics_provider.h"
#include "core/adverts/ad_mediation_provider.h"
#include "core/adverts/adverts_provider.h"
#include "core/adverts/adverts_service_data.h"
#include "core/adverts/break_pause_provider.h"
#include "core/adverts/break_pause_service_data.h"
#include "core/adverts/consent_provider.h"
#include "core/configuration/ab_experiment_provider.h"
#include "core/configuration/adaptive_difficulty_provider.h"
#include "core/configuration/config_provider.h"
#include "core/configuration/game_config_provider.h"
#include "core/configuration/segmentation_provider.h"
#include "core/configuration/segmentation_settings_data.h"
#include "core/saving/save_machine.h"
#include "core/services/counter_observer_service.h"
#include "core/services/counters_provider.h"
#include "core/services/event_action_provider.h"
#include "core/services/game_services_provider.h"
#include "core/services/media_provider.h"
#include "core/services/review_provider.h"
#include "core/services/screen_share_provider.h"
#include "core/settings/screen_resolution_provider.h"
#include "core/settings/settings_data.h"
#include "core/settings/settings_provider.h"
#include "core/start/crash_logger.h"
#include "core/start/firebase_module.h"
#include "core/start/loading_priority_provider.h"
#include "core/start/memory_observer_provider.h"
#include "core/start/platform_provider.h"
#include "core/start/registration_provider.h"
#include "core/start/scene_provider.h"
#include "core/time/session_timer_provider.h"
#include "core/time/time_scale_provider.h"
#include "core/time/timer_provider.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/player_attention.h"
#include "jobs/collector/collector_manager_data.h"
#include "jobs/levels/leveling_data.h"
#include "jobs/levels/mini_game_provider.h"
#include "jobs/levels/mini_game_service_data.h"
#include "missions/chain/missions_provider.h"
#include "platform/game.h"
#include "platform/picture/render.h"
#include "progression/battlepass/bp_provider.h"
#include "progression/discount/discount_offer_popup_provider.h"
#include "progression/discount/discount_offer_provider.h"
#include "progression/memes/memes_provider.h"
#include "progression/partner/hamster_provider.h"
#include "progression/partner/hamster_service_data.h"
#include "progression/quests/daily_quests_provider.h"
#include "progression/rewards/gifts_provider.h"
#include "progression/vote/vote_provider.h"
#include "shop/player_provider.h"
#include "shop/player_service_data.h"
#include "shop/preview/preview_provider.h"
#include "shop/products/iap_provider.h"
#include "shop/products/inventory_mapper_provider.h"
#include "shop/products/shop_provider.h"
#include "shop/rent/rent_service_data.h"
#include "shop/screen/unite_shop_provider.h"
#include "shop/skins/skin_provider.h"
#include "world/streets/pedestrians_settings.h"
#include "world/streets/riders_settings.h"
#include "world/wanted/wanted_settings.h"

#include <stdexcept>

namespace game
{

// Both are defined here because a unique_ptr needs the complete type to delete what it owns, and
// the header only declares the service classes.
ProviderContainer::ProviderContainer() = default;
ProviderContainer::~ProviderContainer() = default;

// Makes what needs no settings, so these five are there even if Initialize breaks off. EachFrame
// relies on that for the session timer, and Initialize hands most of them on.
void ProviderContainer::WhenCreated()
{
    // Comes first so that an exception left uncaught during the rest of the set-up is reported
    // too.
    _uncaught = game().log().OnUncaught().Subscribe(
        [this](const std::exception_ptr& exception) { CrashLogger::Report(game(), exception); });
    // The preferences describe their damage as text. It is wrapped in a runtime_error so that it
    // can be reported in the same way as an uncaught exception.
    if (const std::string& damage = game().preferences().damage(); !damage.empty())
        CrashLogger::Report(game(), std::make_exception_ptr(std::runtime_error(damage)));
    _timeScaleProvider = std::make_unique<TimeScaleProvider>(game().clock());
    _sessionTimerProvider = std::make_unique<SessionTimerProvider>(game().clock());
    _platformProvider = std::make_unique<PlatformProvider>();
    _loadingPriorityProvider = std::make_unique<LoadingPriorityProvider>(game().assets());
    _playerAttention = std::make_unique<PlayerAttention>(game());
}

// Works in three passes: build, initialise, add listeners. The settings pointers are dereferenced
// without a check, so each of them must be set. An exception on the way leaves the services built
// so far in place and _isComplete false; Starting and WhenDestroyed are prepared for that.
void ProviderContainer::Initialize(ServiceContainerData& data)
{
    Game& game = this->game();
    // Set before the services are built, so that code run by their constructors can already find
    // the container. The getters give only what has been built by then.
    Instance = *this;
    // Only the address is kept, so the settings must live as long as anybody calls data().
    _data = &data;
    _saveMachine = std::make_unique<SaveMachine>(game);
    _inventoryMachine = std::make_unique<InventoryMachine>(_saveMachine->inventoryStorage(), *data.inventorySettings);
    _inventoryMapperProvider = std::make_unique<InventoryMapperProvider>(*data.inventoryMapperServiceData);
    // The saved state is there before anybody who reads it.
    _saveMachine->LoadAll();
    // Follows LoadAll, and still comes before the services below are given their storages.
    _saveMachine->UpdateAll();
    _registrationProvider = std::make_unique<RegistrationProvider>(game);
    _skinProvider = std::make_unique<SkinProvider>(_saveMachine->skinStorage(), *data.skinServiceData);
    _playerProvider = std::make_unique<PlayerProvider>(*_inventoryMachine, *_inventoryMapperProvider, *_skinProvider,
                                                       _saveMachine->playerStorage(), _saveMachine->skinStorage(),
                                                       _saveMachine->inventoryStorage());
    // The gifts, timers, purchases and shop below take it, hence its early place.
    _eventMachine = std::make_unique<EventMachine>(game, *data.eventsSettings);
    _giftsProvider = std::make_unique<GiftsProvider>(game, *_inventoryMachine, *_playerProvider, *data.giftsServiceData,
                                                     *_eventMachine, _saveMachine->giftsStorage());
    _missionsProvider = std::make_unique<MissionsProvider>(_saveMachine->missionsStorage(), *data.missionsServiceData);
    _memesProvider = std::make_unique<MemesProvider>(game, _saveMachine->memesStorage(), *data.memesData);
    // Takes the gifts, memes and missions services, so all three have to be built above.
    _dailyQuestsProvider = std::make_unique<DailyQuestsProvider>(
        game, _saveMachine->questsStorage(), *data.dailyQuestsServiceData, *_giftsProvider, *_memesProvider,
        *_missionsProvider, *_sessionTimerProvider, *_inventoryMachine, *_registrationProvider);
    _countersProvider = std::make_unique<CountersProvider>(_saveMachine->countersStorage());
    _breakPauseProvider = std::make_unique<BreakPauseProvider>(game, *data.breakPauseServiceData);
    _advertsProvider =
        std::make_unique<AdvertsProvider>(game, _saveMachine->advertsStorage(), *data.advertsServiceData);
    // Its constructor only stores the references. The config and Firebase analytics services take
    // it below, and Initialize is called on it once they exist.
    _firebaseModule = std::make_unique<FirebaseModule>(game, *_registrationProvider);
    // From the pedestrians and riders data it gets the nested settings object, so that inner
    // pointer must be set as well.
    _configProvider = std::make_unique<ConfigProvider>(
        game, *_firebaseModule, *data.settingsData, *data.advertsServiceData, *data.hamsterServiceData,
        *data.breakPauseServiceData, *data.playerServiceData, *data.pedestriansManagerData->settings,
        *data.ridersManagerData->settings, *data.collectorManagerData, *data.levelingData, *data.miniGameServiceData,
        *data.segmentationSettingsData, *data.rentServiceData, *data.wantedManagerData);
    _abExperimentProvider = std::make_unique<AbExperimentProvider>(*_configProvider);
    // The services travel in a struct with named members, which must be written in the order in
    // which HamsterServices declares them. It also gets the container itself, which is half built
    // at this point, so its constructor can count only on the services made above.
    _hamsterProvider = std::make_unique<HamsterProvider>(HamsterServices{.container = *this,
                                                                         .platformProvider = *_platformProvider,
                                                                         .sessionTimerProvider = *_sessionTimerProvider,
                                                                         .storage = _saveMachine->hamsterStorage(),
                                                                         .countersProvider = *_countersProvider,
                                                                         .advertsProvider = *_advertsProvider,
                                                                         .configProvider = *_configProvider,
                                                                         .saveMachine = *_saveMachine,
                                                                         .eventMachine = *_eventMachine,
                                                                         .giftsProvider = *_giftsProvider},
                                                         *data.hamsterServiceData);
    // The component is looked up from the container's own object and dereferenced at once, so it
    // must be present. The same holds for the Facebook, ad mediation and AppMetrica components
    // below.
    _appsFlyerProvider = std::make_unique<AppsFlyerProvider>(*object().Find<AppsFlyerServiceComponent>(),
                                                             *data.appsFlyerServiceData, *_registrationProvider);
    _appmetricaProvider = std::make_unique<AppmetricaProvider>(game);
    _facebookProvider =
        std::make_unique<FacebookProvider>(*object().Find<FacebookServiceComponent>(), *_timeScaleProvider);
    _adMediationProvider =
        std::make_unique<AdMediationProvider>(*object().Find<AdMediationServiceComponent>(), *_registrationProvider);
    _timerProvider =
        std::make_unique<TimerProvider>(game, _saveMachine->timerStorage(), *data.timerServiceData, *_eventMachine);
    // Takes the ad mediation and therefore follows it. Its Initialize waits until Starting, after
    // the config and the shop.
    _consentProvider = std::make_unique<ConsentProvider>(game.device(), *_adMediationProvider,
                                                         _saveMachine->consentStorage(), *data.consentData);
    _gameServicesProvider = std::make_unique<GameServicesProvider>(game.gameServices());
    _reviewProvider = std::make_unique<ReviewProvider>(game.device());
    // Gets the container rather than single services, so it can reach those built later, but not
    // from its constructor.
    _sceneProvider = std::make_unique<SceneProvider>(*this, *data.sceneData);
    _settingsProvider =
        std::make_unique<SettingsProvider>(game, _saveMachine->settingsStorage(), *data.settingsData, *_advertsProvider,
                                           *_sceneProvider, *_configProvider, *_adMediationProvider);
    _adaptiveDifficultyProvider =
        std::make_unique<AdaptiveDifficultyProvider>(_saveMachine->gameServiceStorage(), *data.adaptiveDifficultyData);
    _screenResolutionProvider =
        std::make_unique<ScreenResolutionProvider>(game.screen(), game.rendering(), *data.screenResolutionData);
    _mediaProvider = std::make_unique<MediaProvider>(game.device(), *data.mediaServiceData);
    _screenShareProvider = std::make_unique<ScreenShareProvider>(game, *data.mediaServiceData);
    _memoryObserverProvider = std::make_unique<MemoryObserverProvider>(game.process());
    _iapProvider = std::make_unique<IAPProvider>(*_saveMachine, *_inventoryMachine, *_eventMachine, *_playerProvider,
                                                 *_inventoryMapperProvider);
    _discountOfferProvider =
        std::make_unique<DiscountOfferProvider>(DiscountOfferServices{.game = game,
                                                                      .storage = _saveMachine->discountOfferStorage(),
                                                                      .inventoryMachine = *_inventoryMachine,
                                                                      .sessionTimerProvider = *_sessionTimerProvider,
                                                                      .eventMachine = *_eventMachine,
                                                                      .playerProvider = *_playerProvider,
                                                                      .saveMachine = *_saveMachine,
                                                                      .shopData = *data.shopData},
                                                *data.discountOfferServiceData);
    // Tied to the purchases here and not through the services struct above. The purchase service
    // is built first and, by the order of the members, destroyed later than the discount offers.
    _discountOfferProvider->FollowPurchases(*_iapProvider);
    // The handler has the config provider fetch a new offer and then initialises the discount
    // service again.
    _discountOfferProvider->OnOverEvent.Add(this, &ProviderContainer::OnDiscountOfferOver);
    _eventActionProvider = std::make_unique<EventActionProvider>(*data.eventActionServiceData);
    // Takes the purchase, timer and discount offer services, which fixes its place after all
    // three.
    _shopProvider = std::make_unique<ShopProvider>(
        game, *_iapProvider, *_advertsProvider, _saveMachine->unlockStorage(), *data.shopData, *_timeScaleProvider,
        *_eventMachine, *_inventoryMachine, *_timerProvider, *_discountOfferProvider);
    _previewProvider =
        std::make_unique<PreviewProvider>(game, *_inventoryMapperProvider, *_playerProvider, *data.previewServiceData);
    // ShopServices is filled by position, so the eight entries must keep the order of its
    // declaration. Anyone who adds a service there has to add it at the same place here.
    _uniteShopProvider = std::make_unique<UniteShopProvider>(
        ShopServices{*_shopProvider, *_playerProvider, *_previewProvider, *_inventoryMachine, *_eventMachine,
                     *_timerProvider, *_countersProvider, *_sessionTimerProvider});
    _discountOfferPopupProvider =
        std::make_unique<DiscountOfferPopupProvider>(*_uniteShopProvider, *_discountOfferProvider, *_playerAttention);
    // Gets the purchase event itself instead of the purchase service, and so needs that service to
    // exist already. The game config and the analytics take the segmentation, which is why it
    // precedes them.
    _segmentationProvider = std::make_unique<SegmentationProvider>(
        game, *_sessionTimerProvider, *_configProvider, *_registrationProvider, _saveMachine->segmentationStorage(),
        *_advertsProvider, _iapProvider->OnProductPurchaseCompleteEvent);
    _gameConfigProvider = std::make_unique<GameConfigProvider>(*_segmentationProvider);
    _analyticsProvider = std::make_unique<AnalyticsProvider>(game, *_registrationProvider, *_abExperimentProvider,
                                                             *_segmentationProvider);
    _voteProvider = std::make_unique<VoteProvider>(game, *_sessionTimerProvider, *data.voteServiceData,
                                                   _saveMachine->voteStorage());
    // Takes both the counters and the daily quests; its listeners are added at the end of this
    // method.
    _counterObserverService = std::make_unique<CounterObserverService>(*_countersProvider, *_dailyQuestsProvider);
    _battlePassProvider = std::make_unique<BpProvider>(BpServices{.game = game,
                                                                  .saveMachine = *_saveMachine,
                                                                  .eventMachine = *_eventMachine,
                                                                  .inventoryMachine = *_inventoryMachine,
                                                                  .giftsProvider = *_giftsProvider,
                                                                  .dailyQuestsProvider = *_dailyQuestsProvider,
                                                                  .registrationProvider = *_registrationProvider,
                                                                  .sessionTimerProvider = *_sessionTimerProvider,
                                                                  .countersProvider = *_countersProvider,
                                                                  .advertsProvider = *_advertsProvider},
                                                       *data.battlePassServiceData);
    _miniGameProvider = std::make_unique<MiniGameProvider>(*data.miniGameServiceData);
    _appMetricaAnalyticsProvider = std::make_unique<AppMetricaAnalyticsProvider>(
        game, *_registrationProvider, *object().Find<AppmeticaServiceComponent>());
    _firebaseAnalyticsProvider = std::make_unique<FirebaseAnalyticsProvider>(game, *_firebaseModule);

    // Second pass. Every service exists now, so one can be handed others that were built after it.
    // The adverts service, for example, is built before the ad mediation, the segmentation and the
    // battle pass, and receives all three only in its Initialize. The discount offers, the battle
    // pass, the consent, the shop screen and some reporting services are left out here; they are
    // initialised in Starting or OnConfigLoaded.
    _firebaseModule->Initialize();
    _appMetricaAnalyticsProvider->Initialize();
    _gameServicesProvider->Initialize();
    _settingsProvider->Initialize(*_timeScaleProvider, *_eventMachine);
    // Must come before AddListeners below, so that the analytics know the services by the time
    // they listen. As with the other structs, the named members have to follow the order of their
    // declaration.
    _analyticsProvider->Initialize({.appMetricaAnalyticsProvider = *_appMetricaAnalyticsProvider,
                                    .firebaseAnalyticsProvider = *_firebaseAnalyticsProvider,
                                    .firebaseModule = *_firebaseModule,
                                    .advertsProvider = *_advertsProvider,
                                    .consentProvider = *_consentProvider,
                                    .shopProvider = *_shopProvider,
                                    .iapProvider = *_iapProvider,
                                    .eventMachine = *_eventMachine,
                                    .inventoryMachine = *_inventoryMachine,
                                    .voteProvider = *_voteProvider,
                                    .hamsterProvider = *_hamsterProvider,
                                    .giftsProvider = *_giftsProvider,
                                    .bpProvider = *_battlePassProvider,
                                    .dailyQuestsProvider = *_dailyQuestsProvider,
                                    .discountOfferProvider = *_discountOfferProvider,
                                    .playerProvider = *_playerProvider,
                                    .sessionTimerProvider = *_sessionTimerProvider});
    _advertsProvider->Initialize(*_adMediationProvider, *_timeScaleProvider, *_registrationProvider, *_inventoryMachine,
                                 *_screenResolutionProvider, *_breakPauseProvider, *_sessionTimerProvider,
                                 *_battlePassProvider, *_discountOfferProvider, *_gameConfigProvider,
                                 *_segmentationProvider, *_playerAttention);
    _memesProvider->Initialize(*_saveMachine, *_advertsProvider, *_eventMachine, *_inventoryMachine);
    _miniGameProvider->Initialize(*_saveMachine, *_advertsProvider);
    // Many services have held a reference to the registration since it was built, but only this
    // call gives it the session timer.
    _registrationProvider->Initialize(*_sessionTimerProvider);
    _playerProvider->Initialize();
    _voteProvider->Initialize(*_advertsProvider);

    // Third pass. Listeners come after the calls above, so that a handler which is called early
    // finds its partners already handed over. Each AddListeners here has its RemoveListeners in
    // WhenDestroyed; a new one needs both.
    _registrationProvider->AddListeners();
    _analyticsProvider->AddListeners();
    // After the reports: what opens because of something is told after it.
    _discountOfferPopupProvider->AddListeners();
    _settingsProvider->AddListeners();
    _memoryObserverProvider->AddListeners();
    _memesProvider->AddListeners();
    _counterObserverService->AddListeners();
    _segmentationProvider->AddListeners();
    // Stays the last line: an exception anywhere above leaves it false, and Starting then shows
    // the failure notice instead of loading a scene.
    _isComplete = true;
}

// The start has to wait for the config and the shop, so it runs as a routine instead of holding up
// this call.
void ProviderContainer::WhenStarted() { StartRoutine(Starting()); }

// Leads from the built services to the first scene. The config comes first because later steps
// depend on it, among them the choice of the scene. After that the shop is awaited, then the
// consent and reporting services are initialised, and a few frames pass before the scene is asked
// for.
Routine ProviderContainer::Starting()
{
    // Initialize broke off or was not called, so the services used below may be null. The failure
    // is logged and shown, and the routine ends without loading a scene.
    if (!_isComplete)
    {
        CrashLogger::LogException(game(), std::make_exception_ptr(std::runtime_error("the game could not be set up")));
        ShowStartFailure();
        co_return;
    }
    // Added before the load begins, so that an update raised during it is not missed.
    _configProvider->OnConfigUpdatedEvent.Add(this, &ProviderContainer::OnConfigLoaded);
    co_await _configProvider->LoadConfig();
    // Starts only when the config load is over, and the services below wait for it in turn.
    co_await _uniteShopProvider->Initialize();
    _consentProvider->Initialize();
    _appsFlyerProvider->Initialize(*_advertsProvider);
    _appmetricaProvider->Initialize(*_advertsProvider, *_registrationProvider, *_segmentationProvider);
    _facebookProvider->Initialize();
    // These two are initialised only now, so their listeners could not be added with the others in
    // Initialize.
    _appsFlyerProvider->AddListeners();
    _appmetricaProvider->AddListeners();
    // Four frames for what the services have begun.
    for (int i = 0; i < 4; ++i)
        co_await NextFrame();

    _screenResolutionProvider->ChangeResolution();
    _analyticsProvider->LogGameStart();
    co_await NextFrame();

    // Beginners go straight into the city. The advertising service starts when there is something to see.
    const auto startAdverts = [this] { _consentProvider->RequireConsent(); };
    // The comparison is strict: if ShowMenuSession were 3, counts of 0 to 2 would lead to the city
    // and 3 or more to the menu. Either way the scene provider gets the same callback for the
    // consent. It captures only the container, so a copy can still be called after this routine
    // has ended.
    if (_registrationProvider->GetSessions() < ConfigProvider::config()->ShowMenuSession)
        _sceneProvider->LoadGameplay(startAdverts);
    else
        _sceneProvider->LoadMainMenu(startAdverts);
    // The load above is not awaited, so this is logged once the scene has been asked for, whether
    // or not it is there yet.
    _analyticsProvider->LogGameLoad();
}

// The notice is optional: if the assets have no template of this name, nothing appears and the
// start still ends. It needs no services, only the game and the container's own object, so it
// works after a set-up that broke off.
void ProviderContainer::ShowStartFailure()
{
    if (const Object* const notice = game().assets().FindTemplate("StartFailure"))
        game().world().Instantiate(*notice, &object());
}

// The handler stays subscribed, so this runs on every config update and not just on the first.
// Initialize of the battle pass and of the discount offers must therefore bear being called again.
void ProviderContainer::OnConfigLoaded()
{
    _analyticsProvider->LogConfigLoad();
    _battlePassProvider->Initialize();
    _discountOfferProvider->Initialize();
    // The adverts were initialised before the config was loaded, so they are told of each update
    // here.
    _advertsProvider->UpdateConfigDependencies();
}

// Runs when the discount service raises its over event. The service is initialised again only from
// the callback, that is, when the fetch reports back. The callback captures this, so the container
// must still exist then.
void ProviderContainer::OnDiscountOfferOver()
{
    _configProvider->FetchDiscountOffer([this] { _discountOfferProvider->Initialize(); });
}

// This goes on after a failed start as well, which is possible because WhenCreated builds the
// timer and not Initialize.
void ProviderContainer::EachFrame() { _sessionTimerProvider->UpdateFrame(); }

// Takes away the listeners first and disposes afterwards, so that services being disposed are no
// longer called through them. The objects themselves live on until the members are destroyed, so
// one service can still reach another while this runs.
void ProviderContainer::WhenDestroyed()
{
    // After a failed start some are missing.
    const auto removeListeners = [](const auto& service) {
        // Being built does not mean being initialised: if Initialize broke off between the passes,
        // a service is here whose AddListeners never ran. RemoveListeners must bear that.
        if (service)
            service->RemoveListeners();
    };
    // The two whose listeners came last, in Starting, lose them first. Those from Initialize
    // follow in the order in which they were added.
    removeListeners(_appsFlyerProvider);
    removeListeners(_appmetricaProvider);
    removeListeners(_registrationProvider);
    removeListeners(_analyticsProvider);
    removeListeners(_discountOfferPopupProvider);
    removeListeners(_settingsProvider);
    removeListeners(_memoryObserverProvider);
    removeListeners(_memesProvider);
    // Initialize calls no AddListeners on the adverts, yet their listeners are removed here along
    // with the rest.
    removeListeners(_advertsProvider);
    removeListeners(_counterObserverService);
    removeListeners(_segmentationProvider);
    // The analytics were handed most of the services disposed below, so they are disposed before
    // them.
    if (_analyticsProvider)
        _analyticsProvider->Dispose();
    if (_dailyQuestsProvider)
        _dailyQuestsProvider->Dispose();
    if (_voteProvider)
        _voteProvider->Dispose();
    if (_consentProvider)
        _consentProvider->Dispose();
    if (_uniteShopProvider)
        _uniteShopProvider->Dispose();
    if (_hamsterProvider)
        _hamsterProvider->Dispose();
    if (_inventoryMachine)
        _inventoryMachine->Dispose();
    if (_battlePassProvider)
        _battlePassProvider->Dispose();
}

// Makes the settings known by name, so that an asset can fill them. ProviderContainer::Initialize
// dereferences every one of these pointers; a new setting needs its member in the header and its
// name here, or it stays null.
REFLECT(ServiceContainerData, Asset)
{
    FIELDS(ServiceContainerData, inventorySettings, eventsSettings, sceneData, settingsData, adaptiveDifficultyData,
           screenResolutionData, advertsServiceData, breakPauseServiceData, timerServiceData, hamsterServiceData,
           appsFlyerServiceData)
    FIELDS(ServiceContainerData, playerServiceData, giftsServiceData, pedestriansManagerData, ridersManagerData,
           eventActionServiceData, collectorManagerData, miniGameServiceData, levelingData, segmentationSettingsData,
           rentServiceData, wantedManagerData, skinServiceData, inventoryMapperServiceData)
    FIELDS(ServiceContainerData, memesData, consentData, mediaServiceData, shopData, previewServiceData,
           discountOfferServiceData, dailyQuestsServiceData, battlePassServiceData, missionsServiceData,
           voteServiceData)
}

// There are no fields to fill: the settings arrive through Initialize.
REFLECT(ProviderContainer, Component) {}

} // namespace game
