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

using Root = GamePlayHandler;

std::span<const GamePlayComposition::Step> GamePlayComposition::Creation()
{
    static constexpr Step Steps[] = {
        {"DialogueController",
         [](Root& root) { root._dialogueController = std::make_unique<DialogueController>(root); }},
        {"SpawnManager", [](Root& root) { root._spawnManager = std::make_unique<SpawnManager>(root.game()); }},
        {"RidersHandler",
         [](Root& root) {
             root._ridersHandler = std::make_unique<RidersHandler>(root, *root._container->data().ridersManagerData);
         }},
        {"PedestriansHandler",
         [](Root& root) {
             root._pedestriansHandler =
                 std::make_unique<PedestriansHandler>(root, *root._container->data().pedestriansManagerData);
         }},
        {"ZombieHandler",
         [](Root& root) {
             root._zombieHandler =
                 std::make_unique<ZombieHandler>(root._spawnManager->Npc, root._spawnManager->Car,
                                                 *root._pedestriansHandler, *root.data->zombieHandlerData);
         }},
        {"VictimsHandler", [](Root& root) { root._victimsHandler = std::make_unique<VictimsHandler>(); }},
        {"WantedHandler",
         [](Root& root) {
             root._wantedHandler = std::make_unique<WantedHandler>(root, root.bindings->wantedBindings,
                                                                   *root._container->data().wantedManagerData);
         }},
        {"CameraManualUpdater",
         [](Root& root) { root._cameraManualUpdater = std::make_unique<CameraManualUpdater>(root.mainCamera); }},
        {"EffectsHandler",
         [](Root& root) {
             root._effectsHandler = std::make_unique<EffectsHandler>(root.object(), *root.data->effectsManagerData);
         }},
        {"PhysicsHandler", [](Root& root) { root._physicsHandler = std::make_unique<PhysicsHandler>(); }},
        {"CullingHandler",
         [](Root& root) {
             root._cullingHandler = std::make_unique<CullingHandler>(root, *root.data->autoCullingData);
         }},
        {"NpcOptimizationHandler",
         [](Root& root) {
             root._npcOptimizationHandler =
                 std::make_unique<NpcOptimizationHandler>(root, *root.data->npcOptimizationManagerData);
         }},
        {"GamePlayScenarioHandler",
         [](Root& root) {
             root._gamePlayScenarioHandler = std::make_unique<GamePlayScenarioHandler>(root.bindings->scenarioBindings);
         }},
        {"UIGameHandler",
         [](Root& root) { root._uiGameHandler = std::make_unique<UIGameHandler>(root.bindings->uiGameBindings); }},
        {"SFXManager",
         [](Root& root) {
             root._sfxManager =
                 std::make_unique<SFXManager>(root.bindings->fpsSfxBindings, *root.data->fpsSfxManagerData);
         }},
        {"PlayerHandler",
         [](Root& root) {
             root._playerHandler = std::make_unique<PlayerHandler>(
                 root.game(), root.bindings->playerBindings, *root.data->playerManagerData, root.data->IsMobile());
         }},
        {"PlayerFinderModule",
         [](Root& root) {
             root._playerFinderModule = std::make_unique<PlayerFinderModule>(
                 root, *root.data->playerDetectorManagerData, *root._playerHandler);
         }},
        {"AiObjectPoolController",
         [](Root& root) {
             root._aiObjectPoolController =
                 std::make_unique<AiObjectPoolController>(root, *root.data->aiObjectPoolManagerData);
         }},
        {"PaycheckHandler",
         [](Root& root) {
             root._paycheckHandler = std::make_unique<PaycheckHandler>(
                 root, *root._machine, root._container->inventoryMachine(), root._container->eventMachine(),
                 root._container->advertsProvider(), *root.data->paycheckManagerData);
         }},
        {"VictimBonusHandler",
         [](Root& root) {
             root._victimBonusHandler =
                 std::make_unique<VictimBonusHandler>(root, *root._playerHandler, *root.data->victimBonusManagerData);
         }},
        {"PlayerImmortalFeature",
         [](Root& root) {
             root._playerImmortalFeature =
                 std::make_unique<PlayerImmortalFeature>(root, *root.data->playerManagerData->playerImmortalSettings);
         }},
        {"PlayerMapLimiter",
         [](Root& root) {
             root._playerMapLimiter =
                 std::make_unique<PlayerMapLimiter>(root, *root._playerMachine, root.bindings->playerMapLimiterBindings,
                                                    *root.data->playerManagerData->playerMapLimiterSettings);
         }},
        {"MiniMapModule",
         [](Root& root) {
             root._miniMapModule =
                 std::make_unique<MiniMapModule>(root, root.bindings->miniMapBindings, *root.data->miniMapManagerData);
         }},
        {"MissionArrowModule",
         [](Root& root) { root._missionArrowModule = std::make_unique<MissionArrowModule>(*root._miniMapModule); }},
        {"DayNightCycleHandler",
         [](Root& root) {
             root._dayNightCycleHandler = std::make_unique<DayNightCycleHandler>(
                 root, root.bindings->dayNightCycleBindings, *root.data->dayNightCycleManagerData);
         }},
        {"AmbienceHandler",
         [](Root& root) {
             root._ambienceHandler = std::make_unique<AmbienceHandler>(root, root.bindings->ambienceBindings,
                                                                       *root.data->ambienceManagerData);
         }},
        {"DynamicWorldUIHandler",
         [](Root& root) {
             root._dynamicWorldUIHandler = std::make_unique<DynamicWorldUIHandler>(
                 root, root._container->eventMachine(), root.bindings->dynamicWorldUIBindings);
         }},
        {"RigAnimator",
         [](Root& root) { root._rigAnimator = std::make_unique<RigAnimator>(root, *root.data->rigAnimatorSettings); }},
        {"SkinCustomizationHandler",
         [](Root& root) {
             root._skinCustomizationHandler =
                 std::make_unique<SkinCustomizationHandler>(root, *root.data->skinCustomizationManagerData);
         }},
        {"PlayerVehicleSeatControl",
         [](Root& root) { root._playerVehicleSeatControl = std::make_unique<PlayerVehicleSeatControl>(); }},
        {"VehicleMusicPlayer",
         [](Root& root) {
             root._vehicleMusicPlayer = std::make_unique<VehicleMusicPlayer>(root, *root.data->vehicleMusicPlayerData,
                                                                             root.saveMachine().vehicleMusicStorage(),
                                                                             root.bindings->vehicleMusicPlayerBindings);
         }},
        {"PlayerVehicleObserver",
         [](Root& root) { root._playerVehicleObserver = std::make_unique<PlayerVehicleObserver>(); }},
        {"PlayerVehicleStuntsObserver",
         [](Root& root) {
             root._playerVehicleStuntsObserver =
                 std::make_unique<PlayerVehicleStuntsObserver>(root, *root._playerMachine, *root._playerHandler);
         }},
        {"PlayerKillsObserver",
         [](Root& root) { root._playerKillsObserver = std::make_unique<PlayerKillsObserver>(); }},
        {"PlayerLifetimeObserver",
         [](Root& root) {
             root._playerLifetimeObserver = std::make_unique<PlayerLifetimeObserver>(root._container->playerProvider());
         }},
        {"PlayerLocationObserver",
         [](Root& root) { root._playerLocationObserver = std::make_unique<PlayerLocationObserver>(); }},
        {"PlayerWeaponObserver",
         [](Root& root) { root._playerWeaponObserver = std::make_unique<PlayerWeaponObserver>(); }},
        {"WeaponSavingHandler",
         [](Root& root) {
             root._weaponSavingHandler = std::make_unique<WeaponSavingHandler>(
                 *root._playerWeaponObserver, root._container->inventoryMachine(), root.saveMachine(), root);
         }},
        {"CityScannerScenario",
         [](Root& root) {
             root._cityScannerScenario =
                 std::make_unique<CityScannerScenario>(root.bindings->cityScannerScenarioBindings);
         }},
        {"IntroStoryScenario",
         [](Root& root) {
             root._introStoryScenario =
                 std::make_unique<IntroStoryScenario>(root, root.saveMachine().cinematicStorage(),
                                                      root.bindings->introStoryBindings, *root.data->introStoryData);
         }},
        {"OutroStoryScenario",
         [](Root& root) {
             root._outroStoryScenario = std::make_unique<OutroStoryScenario>(
                 root, root.saveMachine().cinematicStorage(), root.bindings->outroStoryBindings, *root.data->outroStoryData);
         }},
        {"ManualSpawnerController",
         [](Root& root) {
             root._manualSpawnerController =
                 std::make_unique<ManualSpawnerController>(root, *root.data->manualSpawnerManagerData);
         }},
        {"WorldModule",
         [](Root& root) { root._worldModule = std::make_unique<WorldModule>(root.game(), *root.data->worldSettings); }},
        {"PerformanceHandler", [](Root& root) { root._performanceHandler = std::make_unique<PerformanceHandler>(); }},
        {"PlayerWalkingCamera",
         [](Root& root) {
             root._playerWalkingCamera = SceneObjects::GetSceneObject<PlayerWalkingCamera>(root.game());
         }},
        {"PathHandler", [](Root& root) { root._pathHandler = SceneObjects::GetSceneObject<PathHandler>(root.game()); }},
        {"UIManager", [](Root& root) { root._uiManager = SceneObjects::GetSceneObject<UIManager>(root.game()); }},
        {"ThirdPersonHandler",
         [](Root& root) {
             ProviderContainer& services = *root._container;
             root._thirdPersonHandler = std::make_unique<ThirdPersonHandler>(
                 *root._playerWalkingCamera, *root._playerHandler, *root._playerMachine, services.configProvider(),
                 services.settingsProvider(), services.eventMachine());
         }},
        {"GarageLoader",
         [](Root& root) { root._garageLoader = std::make_unique<GarageLoader>(root.saveMachine().garageStorage()); }},
        {"SpawnLoader",
         [](Root& root) {
             root._spawnLoader =
                 std::make_unique<SpawnLoader>(root.saveMachine().spawnStorage(), *root.data->saveSettings);
         }},
        {"PlayerLoader",
         [](Root& root) { root._playerLoader = std::make_unique<PlayerLoader>(root.saveMachine().playerStorage()); }},
        {"CountersHandler",
         [](Root& root) {
             root._countersHandler = std::make_unique<CountersHandler>(root._container->countersProvider());
         }},
        {"TimerController",
         [](Root& root) {
             root._timerController = std::make_unique<TimerController>(root, root._container->timerProvider());
         }},
        {"EventActionHandler",
         [](Root& root) {
             root._eventActionHandler = std::make_unique<EventActionHandler>(root._container->eventActionProvider(),
                                                                             root.bindings->eventActionSceneBindings);
         }},
        {"Modules",
         [](Root& root) {
             for (const Handle<GamePlayModule>& module : root._modules)
                 module->Create(root);
         }},
        {"DamageHandler",
         [](Root& root) {
             root._damageHandler = std::make_unique<DamageHandler>(root.game(), *root.data->damageManagerData,
                                                                   *root._jobs->taxiManagerData->settings,
                                                                   *root._jobs->ambulanceManagerData->settings);
         }},
        {"AdvertsGameplayController",
         [](Root& root) {
             ProviderContainer& services = *root._container;
             root._advertsGameplayController = std::make_unique<AdvertsGameplayController>(
                 root.game(), services.advertsProvider(), root._progression->giftsController(),
                 services.breakPauseProvider(),
                 [&offers = root._shop->offerImpressionProvider()] { offers.ShowInterstitialOffer(); },
                 services.eventMachine());
         }},
    };
    return Steps;
}

std::span<const GamePlayComposition::Step> GamePlayComposition::Initialisation()
{
    static constexpr Step Steps[] = {
        {"UIManager",
         [](Root& root) {
             ProviderContainer& services = *root._container;
             root._uiManager->Init(*root._playerHandler->GetPlayerInputManager(),
                                   *root._playerWalkingCamera->cameraLook, *root._playerMachine,
                                   services.inventoryMachine(), services.countersProvider(), services.advertsProvider(),
                                   services.eventMachine(), services.configProvider());
         }},
        {"PlayerHandler",
         [](Root& root) {
             root._playerHandler->Init(*root._machine, *root._playerMachine, root._container->eventMachine(),
                                       *root._playerLoader, root.GetRespawnPoints(), *root._playerMapLimiter,
                                       *root._playerVehicleSeatControl, *root._damageHandler,
                                       *root._uiManager->joystick, *root._effectsHandler,
                                       root._container->playerProvider(), root._container->skinProvider(),
                                       root._playerWalkingCamera->itemManager);
         }},
        {"SFXManager", [](Root& root) { root._sfxManager->Init(*root._playerHandler->GetPlayerController()); }},
        {"PlayerWalkingCamera",
         [](Root& root) {
             ProviderContainer& services = *root._container;
             root._playerWalkingCamera->Init(
                 *root._playerMachine, services.eventMachine(), *root._playerHandler, *root._sfxManager,
                 services.settingsProvider(), *root.bindings->playerBindings.camera, *root._uiManager,
                 *root._damageHandler, *root._effectsHandler, *services.inventoryMachine().settings().inventory,
                 services.inventoryMachine().loader(), root._shop->rentProvider(), *root._thirdPersonHandler);
         }},
        {"PlayerWeaponObserver",
         [](Root& root) {
             ProviderContainer& services = *root._container;
             root._playerWeaponObserver->Init(*root._playerWalkingCamera->itemManager,
                                              services.inventoryMapperProvider(), services.inventoryMachine(),
                                              services.advertsProvider());
         }},
        {"EffectsHandler", [](Root& root) { root._effectsHandler->Init(); }},
        {"RigAnimator", [](Root& root) { root._rigAnimator->Init(*root._effectsHandler); }},
        {"SkinCustomizationHandler",
         [](Root& root) {
             ProviderContainer& services = *root._container;
             root._skinCustomizationHandler->Init(
                 {*root._playerMachine, services.inventoryMachine(), services.eventMachine(), services.playerProvider(),
                  services.skinProvider(), *root._playerHandler->GetPlayerInputManager(), *root._playerHandler,
                  *root._paycheckHandler, *root._gamePlayScenarioHandler, services.advertsProvider()});
         }},
        {"DamageHandler",
         [](Root& root) {
             root._damageHandler->Init(*root._physicsHandler, *root._playerHandler, *root._zombieHandler,
                                       root._jobs->miniGameMachine());
         }},
        {"UIGameHandler", [](Root& root) { root._uiGameHandler->Init(root.game(), *root._playerMachine); }},
        {"FadeScreen", [](Root& root) { root.bindings->uiGameBindings.fadeScreen->Init(); }},
        {"EffectsScreen",
         [](Root& root) {
             root.bindings->uiGameBindings.effectsScreen->Init(
                 *root._machine, *root._playerMachine, root.saveMachine(), root._container->eventMachine(),
                 root._missions->missionsHandler(), *root._paycheckHandler);
         }},
        {"RespawnScreen",
         [](Root& root) {
             root.bindings->uiGameBindings.respawnScreen->Init(*root._paycheckHandler, *root._playerMachine,
                                                               root._container->eventMachine(), *root._playerHandler);
         }},
        {"CashEffectsScreen",
         [](Root& root) {
             root.bindings->uiGameBindings.cashEffectsScreen->Init(root._container->inventoryMachine());
         }},
        {"PrisonScreen",
         [](Root& root) {
             const ProviderContainer& services = *root._container;
             root.bindings->uiGameBindings.prisonScreen->Init(*root._playerMachine, services.inventoryMachine(),
                                                              *root._paycheckHandler, services.uniteShopProvider(),
                                                              services.eventMachine());
         }},
        {"HospitalScreen",
         [](Root& root) {
             const ProviderContainer& services = *root._container;
             root.bindings->uiGameBindings.hospitalScreen->Init(*root._playerMachine, services.inventoryMachine(),
                                                                *root._paycheckHandler, services.uniteShopProvider(),
                                                                services.eventMachine());
         }},
        {"WantedScreen", [](Root& root) { root.bindings->uiGameBindings.wantedScreen->Init(*root._machine); }},
        {"GamePlayScreen",
         [](Root& root) {
             root.bindings->uiGameBindings.gamePlayScreen->Init(
                 root._container->inventoryMachine(), *root._playerMachine, root._container->eventMachine(),
                 *root._miniMapModule, *root._playerHandler, *root._playerMapLimiter, *root._playerImmortalFeature,
                 root._missions->missionsHandler());
         }},
        {"StuntsScreen",
         [](Root& root) {
             root.bindings->uiGameBindings.stuntsScreen->Init(*root._playerVehicleStuntsObserver,
                                                              *root._paycheckHandler);
         }},
        {"VehicleScreen",
         [](Root& root) {
             root.bindings->uiGameBindings.vehicleScreen->Init(*root._vehicleMusicPlayer, *root._playerVehicleObserver,
                                                               root.saveMachine(), root._container->eventMachine());
         }},
        {"DialogueScreen",
         [](Root& root) {
             root.bindings->uiGameBindings.dialogueScreen->Init(*root._playerMachine, *root._dialogueController);
         }},
        {"PropertyOverviewScreen",
         [](Root& root) { root.bindings->uiGameBindings.propertyOverviewScreen->Init(*root._playerMachine); }},
        {"ReceiveItemScreen",
         [](Root& root) {
             const ProviderContainer& services = *root._container;
             root.bindings->uiGameBindings.receiveItemScreen->Init(services.inventoryMachine(), services.eventMachine(),
                                                                   services.timeScaleProvider(),
                                                                   services.advertsProvider());
         }},
        {"PlayerImmortalFeature",
         [](Root& root) {
             root._playerImmortalFeature->Init(*root._playerHandler, root._container->eventMachine());
             root._jobs->collectorHandler().SetImmortality(*root._playerImmortalFeature);
         }},
        {"PlayerMapLimiter", [](Root& root) { root._playerMapLimiter->Init(*root._playerHandler); }},
        {"MiniMapModule",
         [](Root& root) {
             root._miniMapModule->Init(*root._playerMachine, *root._playerHandler, *root._pathHandler,
                                       root._container->advertsProvider(), *root._thirdPersonHandler);
         }},
        {"StandingTime",
         [](Root& root) {
             root._standingTime->Init(*root._playerMachine, *root._miniMapModule, root._container->timeScaleProvider(),
                                      root._container->sceneProvider());
         }},
        {"PathHandler", [](Root& root) { root._pathHandler->Init(); }},
        {"PedestriansHandler",
         [](Root& root) {
             root._pedestriansHandler->Init(*root._playerHandler, *root._pathHandler, root._spawnManager->Npc,
                                            *root._dayNightCycleHandler);
         }},
        {"VictimsHandler",
         [](Root& root) { root._victimsHandler->Init(root._spawnManager->Npc, root._spawnManager->Car); }},
        {"WantedHandler",
         [](Root& root) {
             root._wantedHandler->Init({*root._machine, *root._playerHandler, *root._victimsHandler,
                                        *root._paycheckHandler, *root._pathHandler, *root._spawnManager,
                                        root._container->configProvider(),
                                        [&root] { return root._jobs->miniGameMachine().hunterState().IsOrder(); }});
         }},
        {"VictimBonusHandler", [](Root& root) { root._victimBonusHandler->Init(*root._victimsHandler); }},
        {"RidersHandler",
         [](Root& root) {
             root._ridersHandler->Init(*root._playerHandler, *root._pathHandler, *root._pedestriansHandler,
                                       *root._spawnManager);
         }},
        {"ManualSpawnerController",
         [](Root& root) {
             root._manualSpawnerController->Init(root._container->eventMachine(), *root._playerHandler,
                                                 *root._pathHandler, root._spawnManager->Car);
         }},
        {"CullingHandler",
         [](Root& root) {
             ProviderContainer& services = *root._container;
             root._cullingHandler->Init(*root._playerHandler, *root._dayNightCycleHandler, services.settingsProvider(),
                                        services.screenResolutionProvider(), root.GetAutoCullingItems(),
                                        root.GetCameras());
         }},
        {"NpcOptimizationHandler",
         [](Root& root) {
             root._npcOptimizationHandler->Init(*root._playerHandler, root._spawnManager->Npc,
                                                root._playerWalkingCamera->cameraRayCast->rayRange());
         }},
        {"AiObjectPoolController", [](Root& root) { root._aiObjectPoolController->Init(*root._playerHandler); }},
        {"DayNightCycleHandler", [](Root& root) { root._dayNightCycleHandler->Init(); }},
        {"AmbienceHandler",
         [](Root& root) {
             root._ambienceHandler->Init(*root._playerMachine, *root._playerHandler, *root._dayNightCycleHandler);
         }},
        {"GamePlayScenarioHandler",
         [](Root& root) {
             UIGameHandler& ui = *root._uiGameHandler;
             root._gamePlayScenarioHandler->Init(*root._machine, *root._playerMachine, root._container->eventMachine(),
                                                 *root._playerHandler, *root._dialogueController, *root._worldModule,
                                                 ui.effectsScreen(), ui.fadeScreen(), ui.respawnScreen());
         }},
        {"PlayerVehicleSeatControl",
         [](Root& root) {
             root._playerVehicleSeatControl->Init(*root._playerMachine, root._jobs->miniGameMachine(),
                                                  root._container->eventMachine());
         }},
        {"PlayerLocationObserver",
         [](Root& root) { root._playerLocationObserver->Init(root._container->sessionTimerProvider()); }},
        {"PlayerKillsObserver",
         [](Root& root) {
             root._playerKillsObserver->Init(*root._playerHandler, *root._victimsHandler,
                                             root._playerWalkingCamera->itemManager);
         }},
        {"PlayerLifetimeObserver",
         [](Root& root) {
             root._playerLifetimeObserver->Init(*root._paycheckHandler, *root._playerVehicleStuntsObserver,
                                                *root._playerKillsObserver);
         }},
        {"CityScannerScenario",
         [](Root& root) { root._cityScannerScenario->Init(*root._playerMachine, *root._gamePlayScenarioHandler); }},
        {"IntroStoryScenario",
         [](Root& root) {
             root._introStoryScenario->Init(*root._playerMachine, *root._playerHandler, *root._worldModule,
                                            *root._gamePlayScenarioHandler, root._container->registrationProvider(),
                                            root._container->eventMachine());
         }},
        {"OutroStoryScenario",
         [](Root& root) {
             root._outroStoryScenario->Init(*root._playerMachine, *root._playerHandler,
                                            root._missions->missionsHandler(), *root._gamePlayScenarioHandler);
         }},
        {"PlayerVehicleObserver",
         [](Root& root) {
             root._playerVehicleObserver->Init(*root._playerMachine, *root._playerHandler, *root._damageHandler,
                                               *root._effectsHandler);
         }},
        {"VehicleMusicPlayer",
         [](Root& root) {
             root._vehicleMusicPlayer->Init(*root._playerMachine, root._jobs->miniGameMachine(),
                                            root._playerHandler->GetVehicleInput());
         }},
        {"WorldModule",
         [](Root& root) {
             root._worldModule->Init(*root._playerHandler, root._container->memoryObserverProvider(),
                                     root._container->loadingPriorityProvider());
         }},
        {"PerformanceHandler",
         [](Root& root) {
             root._performanceHandler->Init(*root._playerMachine, *root._worldModule,
                                            root._container->loadingPriorityProvider());
         }},
        {"CountersHandler",
         [](Root& root) {
             root._countersHandler->Init(root._container->eventMachine(), root._progression->dailyQuestsController(),
                                         root._missions->missionsHandler());
         }},
        {"TimerController", [](Root& root) { root._timerController->Init(); }},
        {"SpawnLoader",
         [](Root& root) {
             root._spawnLoader->Init(*root._playerHandler, *root._worldModule, root.GetRespawnPoints());
         }},
        {"StaticSpawners",
         [](Root& root) {
             const Handle<StaticSpawnersBindings> places =
                 SceneObjects::GetSceneObject<StaticSpawnersBindings>(root.game());
             if (!places)
                 return;
             ProviderContainer& services = *root._container;
             root._staticSpawners = std::make_unique<StaticSpawners>(
                 *places, *root._spawnManager,
                 SpawnerServices{root, *root._playerHandler, *root._dayNightCycleHandler,
                                 services.saveMachine().spawnStorage(), services.configProvider(),
                                 services.segmentationProvider(), [&services](const UnitSettings& unit) {
                                     const ItemObject* const item =
                                         services.inventoryMapperProvider().GetItemObjectByUnitSettings(unit);
                                     return item && services.inventoryMachine().HasPersistentItem(*item);
                                 }});
         }},
        {"SmartphoneModule",
         [](Root& root) {
             ProviderContainer& services = *root._container;
             AppDebug::Bind(*root.bindings->uiGameBindings.phoneScreen, root.bindings->uiGameBindings.debugPanel);
             root._smartphoneModule = std::make_unique<SmartphoneModule>(
                 *root.bindings->uiGameBindings.phoneScreen, *root.data->appsSettings,
                 SmartphoneServices{
                     .host = root,
                     .playerHandler = *root._playerHandler,
                     .playerMachine = *root._playerMachine,
                     .input = *root._playerHandler->GetPlayerInputManager(),
                     .itemManager = root._playerWalkingCamera->itemManager,
                     .dayNightCycleHandler = *root._dayNightCycleHandler,
                     .paycheckHandler = *root._paycheckHandler,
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
                         [&root](UnitSettings& unit) {
                             return root._manualSpawnerController->TrySpawnVehicle(unit) != nullptr;
                         },
                 });
         }},
        {"GarageHandler",
         [](Root& root) {
             if (!root._staticSpawners)
                 return;
             root._garageHandler =
                 std::make_unique<GarageHandler>(root, root._staticSpawners->garageVehicles(),
                                                 *root.data->garageManagerData, root.saveMachine().garageStorage());
             root._garageLoader->Init(*root._garageHandler);
         }},
        {"StartupNotificationsHandler",
         [](Root& root) {
             ProviderContainer& services = *root._container;
             root._startupNotificationsHandler->Init(services.battlePassProvider(), services.dailyQuestsProvider(),
                                                    root._progression->dailyQuestsController(), services.eventMachine(),
                                                    services.playerAttention());
         }},
        {"PlayerInputObserver",
         [](Root& root) {
             root._playerInputObserver->Init(*root._playerHandler, *root._playerHandler->GetPlayerInputManager(),
                                             root._container->advertsProvider());
         }},
        {"DialogueController", [](Root& root) { root._dialogueController->Init(*root._playerMachine); }},
        {"BreakPauseProvider", [](Root& root) { root._container->breakPauseProvider().SetMode(BreakMode::Rewarded); }},
        {"Modules",
         [](Root& root) {
             for (const Handle<GamePlayModule>& module : root._modules)
                 module->Init(root);
         }},
    };
    return Steps;
}

namespace
{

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
