#include "flow/game_play_composition.h"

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
#include "flow/game_play_handler.h"
#include "flow/game_play_module.h"
#include "flow/garage_handler.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/paycheck_handler.h"
#include "flow/scenarios/dialogue_controller.h"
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
#include "player/controls/player_input_observer.h"
#include "player/controls/player_vehicle_seat_control.h"
#include "player/controls/ui_manager.h"
#include "player/detectors/player_finder_module.h"
#include "player/figures/rig_animator.h"
#include "player/health/player_immortal_feature.h"
#include "player/observers/player_kills_observer.h"
#include "player/observers/player_lifetime_observer.h"
#include "player/observers/player_location_observer.h"
#include "player/view/player_walking_camera.h"
#include "player/weapons/item_manager.h"
#include "player/weapons/player_weapon_observer.h"
#include "progression/progression_module.h"
#include "shop/offers/offer_impression_provider.h"
#include "shop/products/inventory_mapper_provider.h"
#include "shop/shop_module.h"
#include "ui/phone/app_debug.h"
#include "ui/phone/smartphone_module.h"
#include "vehicles/observers/player_vehicle_observer.h"
#include "vehicles/stunts/player_vehicle_stunts_observer.h"
#include "world/atmosphere/ambience_handler.h"
#include "world/atmosphere/day_night_cycle_handler.h"
#include "world/groups/static_spawners.h"
#include "world/npc/ai_object_pool_controller.h"
#include "world/paths/path_handler.h"
#include "world/streaming/culling_handler.h"
#include "world/streaming/npc_optimization_handler.h"
#include "world/streaming/performance_handler.h"
#include "world/streaming/world_module.h"
#include "world/streets/manual_spawner_controller.h"
#include "world/streets/pedestrians_handler.h"
#include "world/streets/riders_handler.h"
#include "world/units/spawn_manager.h"
#include "world/wanted/victim_bonus_handler.h"
#include "world/wanted/victims_handler.h"
#include "world/wanted/zombie_handler.h"

namespace game
{

void GamePlayHandler::Create()
{
    const ProviderContainer& services = *_container;
    _dialogueController = std::make_unique<DialogueController>(*this);
    _spawnManager = std::make_unique<SpawnManager>(game());
    _ridersHandler = std::make_unique<RidersHandler>(*this, *services.data().ridersManagerData);
    _pedestriansHandler = std::make_unique<PedestriansHandler>(*this, *services.data().pedestriansManagerData);
    _zombieHandler = std::make_unique<ZombieHandler>(_spawnManager->Npc, _spawnManager->Car, *_pedestriansHandler,
                                                     *data->zombieHandlerData);
    _victimsHandler = std::make_unique<VictimsHandler>();
    _wantedHandler =
        std::make_unique<WantedHandler>(*this, bindings->wantedBindings, *services.data().wantedManagerData);
    _cameraManualUpdater = std::make_unique<CameraManualUpdater>(mainCamera);
    _effectsHandler = std::make_unique<EffectsHandler>(object(), *data->effectsManagerData);
    _physicsHandler = std::make_unique<PhysicsHandler>();
    _cullingHandler = std::make_unique<CullingHandler>(*this, *data->autoCullingData);
    _npcOptimizationHandler = std::make_unique<NpcOptimizationHandler>(*this, *data->npcOptimizationManagerData);
    _gamePlayScenarioHandler = std::make_unique<GamePlayScenarioHandler>(bindings->scenarioBindings);
    _uiGameHandler = std::make_unique<UIGameHandler>(bindings->uiGameBindings);
    _sfxManager = std::make_unique<SFXManager>(bindings->fpsSfxBindings, *data->fpsSfxManagerData);
    _playerHandler =
        std::make_unique<PlayerHandler>(game(), bindings->playerBindings, *data->playerManagerData, data->IsMobile());
    _playerFinderModule =
        std::make_unique<PlayerFinderModule>(*this, *data->playerDetectorManagerData, *_playerHandler);
    _aiObjectPoolController = std::make_unique<AiObjectPoolController>(*this, *data->aiObjectPoolManagerData);
    _paycheckHandler =
        std::make_unique<PaycheckHandler>(*this, *_machine, services.inventoryMachine(), services.eventMachine(),
                                          services.advertsProvider(), *data->paycheckManagerData);
    _victimBonusHandler = std::make_unique<VictimBonusHandler>(*this, *_playerHandler, *data->victimBonusManagerData);
    _playerImmortalFeature =
        std::make_unique<PlayerImmortalFeature>(*this, *data->playerManagerData->playerImmortalSettings);
    _playerMapLimiter = std::make_unique<PlayerMapLimiter>(*this, *_playerMachine, bindings->playerMapLimiterBindings,
                                                           *data->playerManagerData->playerMapLimiterSettings);
    _miniMapModule = std::make_unique<MiniMapModule>(*this, bindings->miniMapBindings, *data->miniMapManagerData);
    _missionArrowModule = std::make_unique<MissionArrowModule>(*_miniMapModule);
    _dayNightCycleHandler =
        std::make_unique<DayNightCycleHandler>(*this, bindings->dayNightCycleBindings, *data->dayNightCycleManagerData);
    _ambienceHandler = std::make_unique<AmbienceHandler>(*this, bindings->ambienceBindings, *data->ambienceManagerData);
    _dynamicWorldUIHandler =
        std::make_unique<DynamicWorldUIHandler>(*this, services.eventMachine(), bindings->dynamicWorldUIBindings);
    _rigAnimator = std::make_unique<RigAnimator>(*this, *data->rigAnimatorSettings);
    _skinCustomizationHandler = std::make_unique<SkinCustomizationHandler>(*this, *data->skinCustomizationManagerData);
    _playerVehicleSeatControl = std::make_unique<PlayerVehicleSeatControl>();
    _vehicleMusicPlayer =
        std::make_unique<VehicleMusicPlayer>(*this, *data->vehicleMusicPlayerData, saveMachine().vehicleMusicStorage(),
                                             bindings->vehicleMusicPlayerBindings);
    _playerVehicleObserver = std::make_unique<PlayerVehicleObserver>();
    _playerVehicleStuntsObserver =
        std::make_unique<PlayerVehicleStuntsObserver>(*this, *_playerMachine, *_playerHandler);
    _playerKillsObserver = std::make_unique<PlayerKillsObserver>();
    _playerLifetimeObserver = std::make_unique<PlayerLifetimeObserver>(services.playerProvider());
    _playerLocationObserver = std::make_unique<PlayerLocationObserver>();
    _playerWeaponObserver = std::make_unique<PlayerWeaponObserver>();
    _weaponSavingHandler = std::make_unique<WeaponSavingHandler>(*_playerWeaponObserver, services.inventoryMachine(),
                                                                 saveMachine(), *this);
    _cityScannerScenario = std::make_unique<CityScannerScenario>(bindings->cityScannerScenarioBindings);
    _introStoryScenario = std::make_unique<IntroStoryScenario>(*this, saveMachine().cinematicStorage(),
                                                               bindings->introStoryBindings, *data->introStoryData);
    _outroStoryScenario = std::make_unique<OutroStoryScenario>(*this, saveMachine().cinematicStorage(),
                                                               bindings->outroStoryBindings, *data->outroStoryData);
    _manualSpawnerController = std::make_unique<ManualSpawnerController>(*this, *data->manualSpawnerManagerData);
    _worldModule = std::make_unique<WorldModule>(game(), *data->worldSettings);
    _performanceHandler = std::make_unique<PerformanceHandler>();
    _playerWalkingCamera = SceneObjects::GetSceneObject<PlayerWalkingCamera>(game());
    _pathHandler = SceneObjects::GetSceneObject<PathHandler>(game());
    _uiManager = SceneObjects::GetSceneObject<UIManager>(game());
    _thirdPersonHandler = std::make_unique<ThirdPersonHandler>(*_playerWalkingCamera, *_playerHandler, *_playerMachine,
                                                               services.configProvider(), services.settingsProvider(),
                                                               services.eventMachine());
    _garageLoader = std::make_unique<GarageLoader>(saveMachine().garageStorage());
    _spawnLoader = std::make_unique<SpawnLoader>(saveMachine().spawnStorage(), *data->saveSettings);
    _playerLoader = std::make_unique<PlayerLoader>(saveMachine().playerStorage());
    _countersHandler = std::make_unique<CountersHandler>(services.countersProvider());
    _timerController = std::make_unique<TimerController>(*this, services.timerProvider());
    _eventActionHandler =
        std::make_unique<EventActionHandler>(services.eventActionProvider(), bindings->eventActionSceneBindings);
    for (const Handle<GamePlayModule>& module : _modules)
        module->Create(*this);
    _damageHandler = std::make_unique<DamageHandler>(
        game(), *data->damageManagerData, *_jobs->taxiManagerData->settings, *_jobs->ambulanceManagerData->settings);
    _advertsGameplayController = std::make_unique<AdvertsGameplayController>(
        game(), services.advertsProvider(), _progression->giftsController(), services.breakPauseProvider(),
        [&offers = _shop->offerImpressionProvider()] { offers.ShowInterstitialOffer(); }, services.eventMachine());
}

void GamePlayHandler::Init()
{
    const ProviderContainer& services = *_container;
    const UIGameBindings& screens = bindings->uiGameBindings;
    _uiManager->Init(*_playerHandler->GetPlayerInputManager(), *_playerWalkingCamera->cameraLook, *_playerMachine,
                     services.inventoryMachine(), services.countersProvider(), services.advertsProvider(),
                     services.eventMachine(), services.configProvider());
    _playerHandler->Init(*_machine, *_playerMachine, services.eventMachine(), *_playerLoader, GetRespawnPoints(),
                         *_playerMapLimiter, *_playerVehicleSeatControl, *_damageHandler, *_uiManager->joystick,
                         *_effectsHandler, services.playerProvider(), services.skinProvider(),
                         _playerWalkingCamera->itemManager);
    _sfxManager->Init(*_playerHandler->GetPlayerController());
    _playerWalkingCamera->Init(*_playerMachine, services.eventMachine(), *_playerHandler, *_sfxManager,
                               services.settingsProvider(), *bindings->playerBindings.camera, *_uiManager,
                               *_damageHandler, *_effectsHandler, *services.inventoryMachine().settings().inventory,
                               services.inventoryMachine().loader(), _shop->rentProvider(), *_thirdPersonHandler);
    _playerWeaponObserver->Init(*_playerWalkingCamera->itemManager, services.inventoryMapperProvider(),
                                services.inventoryMachine(), services.advertsProvider());
    _effectsHandler->Init();
    _rigAnimator->Init(*_effectsHandler);
    _skinCustomizationHandler->Init({*_playerMachine, services.inventoryMachine(), services.eventMachine(),
                                     services.playerProvider(), services.skinProvider(),
                                     *_playerHandler->GetPlayerInputManager(), *_playerHandler, *_paycheckHandler,
                                     *_gamePlayScenarioHandler, services.advertsProvider()});
    _damageHandler->Init(*_physicsHandler, *_playerHandler, *_zombieHandler, _jobs->miniGameMachine());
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
    screens.gamePlayScreen->Init(services.inventoryMachine(), *_playerMachine, services.eventMachine(), *_miniMapModule,
                                 *_playerHandler, *_playerMapLimiter, *_playerImmortalFeature,
                                 _missions->missionsHandler());
    screens.stuntsScreen->Init(*_playerVehicleStuntsObserver, *_paycheckHandler);
    screens.vehicleScreen->Init(*_vehicleMusicPlayer, *_playerVehicleObserver, saveMachine(), services.eventMachine());
    screens.dialogueScreen->Init(*_playerMachine, *_dialogueController);
    screens.propertyOverviewScreen->Init(*_playerMachine);
    screens.receiveItemScreen->Init(services.inventoryMachine(), services.eventMachine(), services.timeScaleProvider(),
                                    services.advertsProvider());
    _playerImmortalFeature->Init(*_playerHandler, services.eventMachine());
    _jobs->collectorHandler().SetImmortality(*_playerImmortalFeature);
    _playerMapLimiter->Init(*_playerHandler);
    _miniMapModule->Init(*_playerMachine, *_playerHandler, *_pathHandler, services.advertsProvider(),
                         *_thirdPersonHandler);
    _standingTime->Init(*_playerMachine, *_miniMapModule, services.timeScaleProvider(), services.sceneProvider());
    _pathHandler->Init();
    _pedestriansHandler->Init(*_playerHandler, *_pathHandler, _spawnManager->Npc, *_dayNightCycleHandler);
    _victimsHandler->Init(_spawnManager->Npc, _spawnManager->Car);
    _wantedHandler->Init({*_machine, *_playerHandler, *_victimsHandler, *_paycheckHandler, *_pathHandler,
                          *_spawnManager, services.configProvider(),
                          [this] { return _jobs->miniGameMachine().hunterState().IsOrder(); }});
    _victimBonusHandler->Init(*_victimsHandler);
    _ridersHandler->Init(*_playerHandler, *_pathHandler, *_pedestriansHandler, *_spawnManager);
    _manualSpawnerController->Init(services.eventMachine(), *_playerHandler, *_pathHandler, _spawnManager->Car);
    _cullingHandler->Init(*_playerHandler, *_dayNightCycleHandler, services.settingsProvider(),
                          services.screenResolutionProvider(), GetAutoCullingItems(), GetCameras());
    _npcOptimizationHandler->Init(*_playerHandler, _spawnManager->Npc, _playerWalkingCamera->cameraRayCast->rayRange());
    _aiObjectPoolController->Init(*_playerHandler);
    _dayNightCycleHandler->Init();
    _ambienceHandler->Init(*_playerMachine, *_playerHandler, *_dayNightCycleHandler);
    _gamePlayScenarioHandler->Init(*_machine, *_playerMachine, services.eventMachine(), *_playerHandler,
                                   *_dialogueController, *_worldModule, _uiGameHandler->effectsScreen(),
                                   _uiGameHandler->fadeScreen(), _uiGameHandler->respawnScreen());
    _playerVehicleSeatControl->Init(*_playerMachine, _jobs->miniGameMachine(), services.eventMachine());
    _playerLocationObserver->Init(services.sessionTimerProvider());
    _playerKillsObserver->Init(*_playerHandler, *_victimsHandler, _playerWalkingCamera->itemManager);
    _playerLifetimeObserver->Init(*_paycheckHandler, *_playerVehicleStuntsObserver, *_playerKillsObserver);
    _cityScannerScenario->Init(*_playerMachine, *_gamePlayScenarioHandler);
    _introStoryScenario->Init(*_playerMachine, *_playerHandler, *_worldModule, *_gamePlayScenarioHandler,
                              services.registrationProvider(), services.eventMachine());
    _outroStoryScenario->Init(*_playerMachine, *_playerHandler, _missions->missionsHandler(),
                              *_gamePlayScenarioHandler);
    _playerVehicleObserver->Init(*_playerMachine, *_playerHandler, *_damageHandler, *_effectsHandler);
    _vehicleMusicPlayer->Init(*_playerMachine, _jobs->miniGameMachine(), _playerHandler->GetVehicleInput());
    _worldModule->Init(*_playerHandler, services.memoryObserverProvider(), services.loadingPriorityProvider());
    _performanceHandler->Init(*_playerMachine, *_worldModule, services.loadingPriorityProvider());
    _countersHandler->Init(services.eventMachine(), _progression->dailyQuestsController(),
                           _missions->missionsHandler());
    _timerController->Init();
    _spawnLoader->Init(*_playerHandler, *_worldModule, GetRespawnPoints());
    if (const Handle<StaticSpawnersBindings> places = SceneObjects::GetSceneObject<StaticSpawnersBindings>(game()))
    {
        _staticSpawners = std::make_unique<StaticSpawners>(
            *places, *_spawnManager,
            SpawnerServices{
                *this, *_playerHandler, *_dayNightCycleHandler, services.saveMachine().spawnStorage(),
                services.configProvider(), services.segmentationProvider(), [&services](const UnitSettings& unit) {
                    const ItemObject* const item = services.inventoryMapperProvider().GetItemObjectByUnitSettings(unit);
                    return item && services.inventoryMachine().HasPersistentItem(*item);
                }});
        _garageHandler = std::make_unique<GarageHandler>(*this, _staticSpawners->garageVehicles(),
                                                         *data->garageManagerData, saveMachine().garageStorage());
        _garageLoader->Init(*_garageHandler);
    }
    AppDebug::Bind(*screens.phoneScreen, screens.debugPanel);
    _smartphoneModule = std::make_unique<SmartphoneModule>(
        *screens.phoneScreen, *data->appsSettings,
        SmartphoneServices{
            .host = *this,
            .playerHandler = *_playerHandler,
            .playerMachine = *_playerMachine,
            .input = *_playerHandler->GetPlayerInputManager(),
            .itemManager = _playerWalkingCamera->itemManager,
            .dayNightCycleHandler = *_dayNightCycleHandler,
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
                [this](UnitSettings& unit) { return _manualSpawnerController->TrySpawnVehicle(unit) != nullptr; },
        });
    _startupNotificationsHandler->Init(services.battlePassProvider(), services.dailyQuestsProvider(),
                                       _progression->dailyQuestsController(), services.eventMachine(),
                                       services.playerAttention());
    _playerInputObserver->Init(*_playerHandler, *_playerHandler->GetPlayerInputManager(), services.advertsProvider());
    _dialogueController->Init(*_playerMachine);
    services.breakPauseProvider().SetMode(BreakMode::Rewarded);
    for (const Handle<GamePlayModule>& module : _modules)
        module->Init(*this);
}

namespace
{

using Root = GamePlayHandler;

/// A handler or component of the root. A component may end before its scene.
template <auto Handler>
constexpr GamePlayComposition::Listening Owned(std::string_view name)
{
    if constexpr (requires(Root& root) { (root.*Handler).AddListeners(); })
        return {name, [](Root& root) { (root.*Handler).AddListeners(); },
                [](Root& root) { (root.*Handler).RemoveListeners(); }};
    else
        return {name, [](Root& root) { (root.*Handler)->AddListeners(); },
                [](Root& root) {
                    if (root.*Handler)
                        (root.*Handler)->RemoveListeners();
                }};
}

template <auto Screen>
constexpr GamePlayComposition::Listening OnScreen(std::string_view name)
{
    return {name, [](Root& root) { (root.bindings->uiGameBindings.*Screen)->AddListeners(); },
            [](Root& root) {
                if (root.bindings && root.bindings->uiGameBindings.*Screen)
                    (root.bindings->uiGameBindings.*Screen)->RemoveListeners();
            }};
}

} // namespace

std::span<const GamePlayComposition::Listening> GamePlayComposition::Listeners()
{
    static constexpr Listening Steps[] = {
        {"MiniGameMachine"},
        Owned<&Root::_dialogueController>("DialogueController"),
        Owned<&Root::_playerMachine>("PlayerMachine"),
        Owned<&Root::_playerInputObserver>("PlayerInputObserver"),
        Owned<&Root::_startupNotificationsHandler>("StartupNotificationsHandler"),
        Owned<&Root::_effectsHandler>("EffectsHandler"),
        Owned<&Root::_gamePlayScenarioHandler>("GamePlayScenarioHandler"),
        Owned<&Root::_playerHandler>("PlayerHandler"),
        Owned<&Root::_miniMapModule>("MiniMapModule"),
        Owned<&Root::_standingTime>("StandingTime"),
        Owned<&Root::_uiGameHandler>("UIGameHandler"),
        OnScreen<&UIGameBindings::gamePlayScreen>("GamePlayScreen"),
        OnScreen<&UIGameBindings::stuntsScreen>("StuntsScreen"),
        OnScreen<&UIGameBindings::vehicleScreen>("VehicleScreen"),
        OnScreen<&UIGameBindings::dialogueScreen>("DialogueScreen"),
        OnScreen<&UIGameBindings::propertyOverviewScreen>("PropertyOverviewScreen"),
        OnScreen<&UIGameBindings::wantedScreen>("WantedScreen"),
        OnScreen<&UIGameBindings::receiveItemScreen>("ReceiveItemScreen"),
        {"Screens"},
        Owned<&Root::_victimsHandler>("VictimsHandler"),
        Owned<&Root::_wantedHandler>("WantedHandler"),
        {"UIManager", [](Root& root) { root._uiManager->Subscribe(); },
         [](Root& root) {
             if (root._uiManager)
                 root._uiManager->Unsubscribe();
         }},
        {"SFXManager", [](Root& root) { root._sfxManager->Subscribe(); },
         [](Root& root) { root._sfxManager->Unsubscribe(); }},
        Owned<&Root::_playerWalkingCamera>("PlayerWalkingCamera"),
        Owned<&Root::_thirdPersonHandler>("ThirdPersonHandler"),
        Owned<&Root::_paycheckHandler>("PaycheckHandler"),
        Owned<&Root::_victimBonusHandler>("VictimBonusHandler"),
        Owned<&Root::_ambienceHandler>("AmbienceHandler"),
        {"TaxiPassengersHandler"},
        {"PrisonersHandler"},
        {"KitchenHandler"},
        {"CollectorHandler"},
        {"AmbulancePatientsHandler"},
        Owned<&Root::_dynamicWorldUIHandler>("DynamicWorldUIHandler"),
        Owned<&Root::_playerVehicleStuntsObserver>("PlayerVehicleStuntsObserver"),
        Owned<&Root::_playerKillsObserver>("PlayerKillsObserver"),
        Owned<&Root::_playerLifetimeObserver>("PlayerLifetimeObserver"),
        Owned<&Root::_playerWeaponObserver>("PlayerWeaponObserver"),
        Owned<&Root::_playerFinderModule>("PlayerFinderModule"),
        Owned<&Root::_aiObjectPoolController>("AiObjectPoolController"),
        Owned<&Root::_playerImmortalFeature>("PlayerImmortalFeature"),
        Owned<&Root::_playerMapLimiter>("PlayerMapLimiter"),
        Owned<&Root::_playerLocationObserver>("PlayerLocationObserver"),
        Owned<&Root::_playerVehicleSeatControl>("PlayerVehicleSeatControl"),
        {"MemesHintController"},
        Owned<&Root::_vehicleMusicPlayer>("VehicleMusicPlayer"),
        Owned<&Root::_playerVehicleObserver>("PlayerVehicleObserver"),
        Owned<&Root::_cullingHandler>("CullingHandler"),
        {"MissionsHandler"},
        Owned<&Root::_cityScannerScenario>("CityScannerScenario"),
        Owned<&Root::_introStoryScenario>("IntroStoryScenario"),
        Owned<&Root::_outroStoryScenario>("OutroStoryScenario"),
        Owned<&Root::_skinCustomizationHandler>("SkinCustomizationHandler"),
        Owned<&Root::_smartphoneModule>("SmartphoneModule"),
        Owned<&Root::_performanceHandler>("PerformanceHandler"),
        Owned<&Root::_worldModule>("WorldModule"),
        {"GiftsController"},
        Owned<&Root::_countersHandler>("CountersHandler"),
        {"OfferImpressionProvider"},
        {"RentSpawnProvider"},
        {"HamsterActionsController"},
        {"StaticSpawners",
         [](Root& root) {
             if (root._staticSpawners)
                 root._staticSpawners->AddListeners();
         },
         [](Root& root) {
             if (root._staticSpawners)
                 root._staticSpawners->RemoveListeners();
         }},
        {"AchievementsTracker"},
        {"UniteShopHandler"},
        {"BpHandler"},
        {"MiniGameHandler"},
        {"AnalyticsHandler"},
        Owned<&Root::_garageLoader>("GarageLoader"),
        Owned<&Root::_spawnLoader>("SpawnLoader"),
        Owned<&Root::_playerLoader>("PlayerLoader"),
        Owned<&Root::_advertsGameplayController>("AdvertsGameplayController"),
    };
    return Steps;
}

} // namespace game
