#include "flow/game_play_handler.h"

#include "core/adverts/adverts_gameplay_controller.h"
#include "core/adverts/break_pause_provider.h"
#include "core/saving/garage_loader.h"
#include "core/saving/player_loader.h"
#include "core/saving/save_machine.h"
#include "core/saving/spawn_loader.h"
#include "core/services/counters_handler.h"
#include "core/start/provider_container.h"
#include "core/time/timer_provider.h"
#include "flow/camera_manual_updater.h"
#include "flow/damage/damage_handler.h"
#include "flow/damage/effects_handler.h"
#include "flow/damage/physics_handler.h"
#include "flow/game_manager_data.h"
#include "flow/game_play_bindings.h"
#include "flow/game_play_module.h"
#include "flow/garage_handler.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/machines/game_machine.h"
#include "flow/paycheck_handler.h"
#include "flow/scenarios/dialogue_controller.h"
#include "flow/scenarios/timeline_handler.h"
#include "flow/scene_objects.h"
#include "flow/skin_customization_handler.h"
#include "flow/standing_time.h"
#include "flow/startup_notifications_handler.h"
#include "flow/third_person_handler.h"
#include "flow/weapon_saving_handler.h"
#include "jobs/ambulance/ambulance_settings.h"
#include "jobs/jobs_module.h"
#include "jobs/mini_game_machine.h"
#include "jobs/taxi/taxi_settings.h"
#include "missions/chain/missions_handler.h"
#include "missions/missions_module.h"
#include "player/controls/ui_manager.h"
#include "player/player_module.h"
#include "player/view/player_walking_camera.h"
#include "progression/progression_module.h"
#include "shop/offers/offer_impression_provider.h"
#include "shop/shop_module.h"
#include "ui/phone/app_debug.h"
#include "ui/phone/smartphone_module.h"
#include "vehicles/vehicles_module.h"
#include "world/city_module.h"
#include "world/groups/static_spawners.h"
#include "world/streets/manual_spawner_controller.h"

namespace game
{

void GamePlayHandler::Create()
{
    const ProviderContainer& services = *_container;
    _machine = std::make_unique<GameMachine>(game());
    _playerMachine = std::make_unique<PlayerMachine>(game());
    _listeners.Add("PlayerMachine", *_playerMachine);
    _timelineHandler = std::make_unique<TimelineHandler>();
    _startupNotificationsHandler = std::make_unique<StartupNotificationsHandler>();
    _listeners.Add("StartupNotificationsHandler", *_startupNotificationsHandler);
    _standingTime = std::make_unique<StandingTime>();
    _listeners.Add("StandingTime", *_standingTime);
    _dialogueController = std::make_unique<DialogueController>(*this);
    _listeners.Add("DialogueController", *_dialogueController);
    _cameraManualUpdater = std::make_unique<CameraManualUpdater>(mainCamera);
    _effectsHandler = std::make_unique<EffectsHandler>(object(), *data->effectsManagerData);
    _listeners.Add("EffectsHandler", *_effectsHandler);
    _physicsHandler = std::make_unique<PhysicsHandler>();
    _gamePlayScenarioHandler = std::make_unique<GamePlayScenarioHandler>(bindings->scenarioBindings);
    _listeners.Add("GamePlayScenarioHandler", *_gamePlayScenarioHandler);
    _uiGameHandler = std::make_unique<UIGameHandler>(bindings->uiGameBindings);
    _listeners.Add("UIGameHandler", *_uiGameHandler);
    _playerHandler =
        std::make_unique<PlayerHandler>(game(), bindings->playerBindings, *data->playerManagerData, data->IsMobile());
    _listeners.Add("PlayerHandler", *_playerHandler);
    _paycheckHandler =
        std::make_unique<PaycheckHandler>(*this, *_machine, services.inventoryMachine(), services.eventMachine(),
                                          services.advertsProvider(), *data->paycheckManagerData);
    _listeners.Add("PaycheckHandler", *_paycheckHandler);
    _dynamicWorldUIHandler =
        std::make_unique<DynamicWorldUIHandler>(*this, services.eventMachine(), bindings->dynamicWorldUIBindings);
    _listeners.Add("DynamicWorldUIHandler", *_dynamicWorldUIHandler);
    _skinCustomizationHandler = std::make_unique<SkinCustomizationHandler>(*this, *data->skinCustomizationManagerData);
    _listeners.Add("SkinCustomizationHandler", *_skinCustomizationHandler);
    _cityScannerScenario = std::make_unique<CityScannerScenario>(bindings->cityScannerScenarioBindings);
    _listeners.Add("CityScannerScenario", *_cityScannerScenario);
    _introStoryScenario = std::make_unique<IntroStoryScenario>(*this, saveMachine().cinematicStorage(),
                                                               bindings->introStoryBindings, *data->introStoryData);
    _listeners.Add("IntroStoryScenario", *_introStoryScenario);
    _outroStoryScenario = std::make_unique<OutroStoryScenario>(*this, saveMachine().cinematicStorage(),
                                                               bindings->outroStoryBindings, *data->outroStoryData);
    _listeners.Add("OutroStoryScenario", *_outroStoryScenario);
    _garageLoader = std::make_unique<GarageLoader>(saveMachine().garageStorage());
    _listeners.Add("GarageLoader", *_garageLoader);
    _spawnLoader = std::make_unique<SpawnLoader>(saveMachine().spawnStorage(), *data->saveSettings);
    _listeners.Add("SpawnLoader", *_spawnLoader);
    _playerLoader = std::make_unique<PlayerLoader>(saveMachine().playerStorage());
    _listeners.Add("PlayerLoader", *_playerLoader);
    _countersHandler = std::make_unique<CountersHandler>(services.countersProvider());
    _listeners.Add("CountersHandler", *_countersHandler);
    _timerController = std::make_unique<TimerController>(*this, services.timerProvider());
    _eventActionHandler =
        std::make_unique<EventActionHandler>(services.eventActionProvider(), bindings->eventActionSceneBindings);
    const UIGameBindings& screens = bindings->uiGameBindings;
    _listeners.Add(GamePlayListeners::Screens, *screens.gamePlayScreen);
    _listeners.Add(GamePlayListeners::Screens, *screens.stuntsScreen);
    _listeners.Add(GamePlayListeners::Screens, *screens.vehicleScreen);
    _listeners.Add(GamePlayListeners::Screens, *screens.dialogueScreen);
    _listeners.Add(GamePlayListeners::Screens, *screens.propertyOverviewScreen);
    _listeners.Add(GamePlayListeners::Screens, *screens.wantedScreen);
    _listeners.Add(GamePlayListeners::Screens, *screens.receiveItemScreen);
    for (const Handle<GamePlayModule>& module : _modules)
        module->Create(*this);
    _thirdPersonHandler = std::make_unique<ThirdPersonHandler>(_player->walkingCamera(), *_playerHandler,
                                                               *_playerMachine, services.configProvider(),
                                                               services.settingsProvider(), services.eventMachine());
    _listeners.Add("ThirdPersonHandler", *_thirdPersonHandler);
    _weaponSavingHandler = std::make_unique<WeaponSavingHandler>(_player->weaponObserver(), services.inventoryMachine(),
                                                                 saveMachine(), *this);
    _damageHandler = std::make_unique<DamageHandler>(
        game(), *data->damageManagerData, *_jobs->taxiManagerData->settings, *_jobs->ambulanceManagerData->settings);
    _advertsGameplayController = std::make_unique<AdvertsGameplayController>(
        game(), services.advertsProvider(), _progression->giftsController(), services.breakPauseProvider(),
        [&offers = _shop->offerImpressionProvider()] { offers.ShowInterstitialOffer(); }, services.eventMachine());
    _listeners.Add("AdvertsGameplayController", *_advertsGameplayController);
}

void GamePlayHandler::Init()
{
    const ProviderContainer& services = *_container;
    const UIGameBindings& screens = bindings->uiGameBindings;
    _playerHandler->Init(*_machine, *_playerMachine, services.eventMachine(), *_playerLoader, GetRespawnPoints(),
                         _player->mapLimiter(), _player->vehicleSeatControl(), *_damageHandler, *uiManager().joystick,
                         *_effectsHandler, services.playerProvider(), services.skinProvider(),
                         _player->walkingCamera().itemManager);
    _effectsHandler->Init();
    _skinCustomizationHandler->Init({*_playerMachine, services.inventoryMachine(), services.eventMachine(),
                                     services.playerProvider(), services.skinProvider(),
                                     *_playerHandler->GetPlayerInputManager(), *_playerHandler, *_paycheckHandler,
                                     *_gamePlayScenarioHandler, services.advertsProvider()});
    _damageHandler->Init(*_physicsHandler, *_playerHandler, _city->zombieHandler(), _jobs->miniGameMachine());
    _uiGameHandler->Init(game(), *_playerMachine);
    screens.fadeScreen->Init();
    screens.effectsScreen->Init(*_machine, *_playerMachine, saveMachine(), services.eventMachine(),
                                _missions->missionsHandler(), *_paycheckHandler);
    screens.respawnScreen->Init(*_paycheckHandler, *_playerMachine, services.eventMachine(), *_playerHandler);
    screens.cashEffectsScreen->Init(services.inventoryMachine());
    screens.prisonScreen->Init(*_playerMachine, services.inventoryMachine(), *_paycheckHandler,
                               services.uniteShopProvider(), services.eventMachine());
    screens.hospitalScreen->Init(*_playerMachine, services.inventoryMachine(), *_paycheckHandler,
                                 services.uniteShopProvider(), services.eventMachine());
    screens.wantedScreen->Init(*_machine);
    screens.gamePlayScreen->Init(services.inventoryMachine(), *_playerMachine, services.eventMachine(), miniMapModule(),
                                 *_playerHandler, _player->mapLimiter(), _player->immortalFeature(),
                                 _missions->missionsHandler());
    screens.stuntsScreen->Init(playerVehicleStuntsObserver(), *_paycheckHandler);
    screens.vehicleScreen->Init(_vehicles->musicPlayer(), _vehicles->playerVehicleObserver(), saveMachine(),
                                services.eventMachine());
    screens.dialogueScreen->Init(*_playerMachine, *_dialogueController);
    screens.propertyOverviewScreen->Init(*_playerMachine);
    screens.receiveItemScreen->Init(services.inventoryMachine(), services.eventMachine(), services.timeScaleProvider(),
                                    services.advertsProvider());
    _standingTime->Init(*_playerMachine, miniMapModule(), services.timeScaleProvider(), services.sceneProvider());
    _gamePlayScenarioHandler->Init(*_machine, *_playerMachine, services.eventMachine(), *_playerHandler,
                                   *_dialogueController, worldModule(), _uiGameHandler->effectsScreen(),
                                   _uiGameHandler->fadeScreen(), _uiGameHandler->respawnScreen());
    _cityScannerScenario->Init(*_playerMachine, *_gamePlayScenarioHandler);
    _introStoryScenario->Init(*_playerMachine, *_playerHandler, worldModule(), *_gamePlayScenarioHandler,
                              services.registrationProvider(), services.eventMachine());
    _outroStoryScenario->Init(*_playerMachine, *_playerHandler, _missions->missionsHandler(),
                              *_gamePlayScenarioHandler);
    _countersHandler->Init(services.eventMachine(), _progression->dailyQuestsController(),
                           _missions->missionsHandler());
    _timerController->Init();
    _spawnLoader->Init(*_playerHandler, worldModule(), GetRespawnPoints());
    AppDebug::Bind(*screens.phoneScreen, screens.debugPanel);
    _smartphoneModule = std::make_unique<SmartphoneModule>(
        *screens.phoneScreen, *data->appsSettings,
        SmartphoneServices{
            .host = *this,
            .playerHandler = *_playerHandler,
            .playerMachine = *_playerMachine,
            .input = *_playerHandler->GetPlayerInputManager(),
            .itemManager = _player->walkingCamera().itemManager,
            .dayNightCycleHandler = dayNightCycleHandler(),
            .paycheckHandler = *_paycheckHandler,
            .inventoryMachine = services.inventoryMachine(),
            .inventoryMapper = services.inventoryMapperProvider(),
            .mediaProvider = services.mediaProvider(),
            .screenShareProvider = services.screenShareProvider(),
            .shopProvider = services.uniteShopProvider(),
            .eventMachine = services.eventMachine(),
            .countersProvider = services.countersProvider(),
            .advertsProvider = services.advertsProvider(),
            .memesProvider = services.memesProvider(),
            .bringVehicle =
                [this](UnitSettings& unit) { return manualSpawnerController().TrySpawnVehicle(unit) != nullptr; },
        });
    _listeners.Add("SmartphoneModule", *_smartphoneModule);
    _startupNotificationsHandler->Init(services.battlePassProvider(), services.dailyQuestsProvider(),
                                       _progression->dailyQuestsController(), services.eventMachine(),
                                       services.playerAttention());
    _dialogueController->Init(*_playerMachine);
    services.breakPauseProvider().SetMode(BreakMode::Rewarded);
    for (const Handle<GamePlayModule>& module : _modules)
        module->Init(*this);
    if (StaticSpawners* const spawners = staticSpawners())
    {
        _garageHandler = std::make_unique<GarageHandler>(*this, spawners->garageVehicles(), *data->garageManagerData,
                                                         saveMachine().garageStorage());
        _garageLoader->Init(*_garageHandler);
    }
}

} // namespace game
