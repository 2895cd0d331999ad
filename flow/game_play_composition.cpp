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
#include "flow/game_manager_data.h"
#include "flow/game_play_handler.h"
#include "flow/scene_objects.h"
#include "missions/missions_handler.h"
#include "player/controls/player_vehicle_seat_control.h"
#include "player/controls/ui_manager.h"
#include "player/view/player_walking_camera.h"
#include "progression/daily_quests_controller.h"
#include "progression/gifts_controller.h"
#include "shop/offer_impression_provider.h"
#include "world/atmosphere/ambience_handler.h"
#include "world/atmosphere/day_night_cycle_handler.h"
#include "world/paths/path_handler.h"
#include "world/streaming/culling_handler.h"
#include "world/streaming/performance_handler.h"
#include "world/streaming/world_module.h"

namespace game
{

using Root = GamePlayHandler;

std::span<const GamePlayComposition::Step> GamePlayComposition::Creation()
{
    static constexpr Step Steps[] = {
        {"CameraManualUpdater",
         [](Root& root) { root._cameraManualUpdater = std::make_unique<CameraManualUpdater>(root.mainCamera); }},
        {"CullingHandler",
         [](Root& root) {
             root._cullingHandler = std::make_unique<CullingHandler>(root, *root.data->autoCullingData);
         }},
        {"UIGameHandler",
         [](Root& root) { root._uiGameHandler = std::make_unique<UIGameHandler>(root.uiGameBindings); }},
        {"SFXManager",
         [](Root& root) {
             root._sfxManager = std::make_unique<SFXManager>(root.fpsSfxBindings, *root.data->fpsSfxManagerData);
         }},
        {"PlayerHandler",
         [](Root& root) {
             root._playerHandler = std::make_unique<PlayerHandler>(
                 root.game(), root.playerBindings, *root.data->playerManagerData, root.data->IsMobile());
         }},
        {"MiniMapModule",
         [](Root& root) {
             root._miniMapModule =
                 std::make_unique<MiniMapModule>(root, root.miniMapBindings, *root.data->miniMapManagerData);
         }},
        {"MissionArrowModule",
         [](Root& root) { root._missionArrowModule = std::make_unique<MissionArrowModule>(*root._miniMapModule); }},
        {"DayNightCycleHandler",
         [](Root& root) {
             root._dayNightCycleHandler = std::make_unique<DayNightCycleHandler>(root, root.dayNightCycleBindings,
                                                                                 *root.data->dayNightCycleManagerData);
         }},
        {"AmbienceHandler",
         [](Root& root) {
             root._ambienceHandler =
                 std::make_unique<AmbienceHandler>(root, root.ambienceBindings, *root.data->ambienceManagerData);
         }},
        {"PlayerVehicleSeatControl",
         [](Root& root) { root._playerVehicleSeatControl = std::make_unique<PlayerVehicleSeatControl>(); }},
        {"MissionsHandler", [](Root& root) { root._missionsHandler = std::make_unique<MissionsHandler>(); }},
        {"WorldModule",
         [](Root& root) { root._worldModule = std::make_unique<WorldModule>(root.game(), *root.data->worldSettings); }},
        {"PerformanceHandler", [](Root& root) { root._performanceHandler = std::make_unique<PerformanceHandler>(); }},
        {"PlayerWalkingCamera",
         [](Root& root) {
             root._playerWalkingCamera = SceneObjects::GetSceneObject<PlayerWalkingCamera>(root.game());
         }},
        {"PathHandler", [](Root& root) { root._pathHandler = SceneObjects::GetSceneObject<PathHandler>(root.game()); }},
        {"UIManager", [](Root& root) { root._uiManager = SceneObjects::GetSceneObject<UIManager>(root.game()); }},
        {"GarageLoader",
         [](Root& root) { root._garageLoader = std::make_unique<GarageLoader>(root.saveMachine().garageStorage()); }},
        {"SpawnLoader",
         [](Root& root) {
             root._spawnLoader =
                 std::make_unique<SpawnLoader>(root.saveMachine().spawnStorage(), *root.data->saveSettings);
         }},
        {"PlayerLoader",
         [](Root& root) { root._playerLoader = std::make_unique<PlayerLoader>(root.saveMachine().playerStorage()); }},
        {"GiftsController",
         [](Root& root) {
             root._giftsController = std::make_unique<GiftsController>(root.game(), root._container->giftsProvider());
         }},
        {"DailyQuestsController",
         [](Root& root) { root._dailyQuestsController = std::make_unique<DailyQuestsController>(); }},
        {"CountersHandler",
         [](Root& root) {
             root._countersHandler = std::make_unique<CountersHandler>(root._container->countersProvider());
         }},
        {"OfferImpressionProvider",
         [](Root& root) { root._offerImpressionProvider = std::make_unique<OfferImpressionProvider>(); }},
        {"TimerController",
         [](Root& root) {
             root._timerController = std::make_unique<TimerController>(root, root._container->timerProvider());
         }},
        {"AdvertsGameplayController",
         [](Root& root) {
             ProviderContainer& services = *root._container;
             root._advertsGameplayController = std::make_unique<AdvertsGameplayController>(
                 root.game(), services.advertsProvider(), *root._giftsController, services.breakPauseProvider(),
                 *root._offerImpressionProvider, services.eventMachine());
         }},
    };
    return Steps;
}

std::span<const GamePlayComposition::Step> GamePlayComposition::Initialisation()
{
    static constexpr Step Steps[] = {
        {"UIManager",
         [](Root& root) {
             root._uiManager->Init(*root._playerHandler->GetPlayerInputManager(),
                                   *root._playerWalkingCamera->cameraLook, root._container->inventoryMachine());
         }},
        {"PlayerHandler",
         [](Root& root) {
             root._playerHandler->Init(*root._machine, *root._playerMachine, root._container->eventMachine(),
                                       *root._playerLoader, root.GetRespawnPoints(), *root._playerVehicleSeatControl,
                                       *root._uiManager->joystick, root._container->playerProvider());
         }},
        {"SFXManager", [](Root& root) { root._sfxManager->Init(*root._playerHandler->GetPlayerController()); }},
        {"PlayerWalkingCamera",
         [](Root& root) {
             root._playerWalkingCamera->Init(*root._playerMachine, root._container->eventMachine(),
                                             *root._playerHandler, *root._sfxManager,
                                             root._container->settingsProvider());
         }},
        {"UIGameHandler",
         [](Root& root) {
             ProviderContainer& services = *root._container;
             root._uiGameHandler->Init(services.inventoryMachine(), services.eventMachine(),
                                       services.timeScaleProvider(), services.advertsProvider());
         }},
        {"MiniMapModule",
         [](Root& root) {
             root._miniMapModule->Init(*root._playerMachine, *root._playerHandler, *root._pathHandler,
                                       root._container->advertsProvider(), root._thirdPersonHandler);
         }},
        {"PathHandler", [](Root& root) { root._pathHandler->Init(); }},
        {"CullingHandler",
         [](Root& root) {
             ProviderContainer& services = *root._container;
             root._cullingHandler->Init(*root._playerHandler, *root._dayNightCycleHandler, services.settingsProvider(),
                                        services.screenResolutionProvider(), root.GetAutoCullingItems(),
                                        root.GetCameras());
         }},
        {"DayNightCycleHandler", [](Root& root) { root._dayNightCycleHandler->Init(); }},
        {"AmbienceHandler",
         [](Root& root) {
             root._ambienceHandler->Init(*root._playerMachine, *root._playerHandler, *root._dayNightCycleHandler);
         }},
        {"PlayerVehicleSeatControl", [](Root& root) { root._playerVehicleSeatControl->Init(*root._playerMachine); }},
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
        {"GiftsController", [](Root& root) { root._giftsController->Init(root.saveMachine()); }},
        {"CountersHandler",
         [](Root& root) {
             root._countersHandler->Init(root._container->eventMachine(), *root._dailyQuestsController,
                                         *root._missionsHandler);
         }},
        {"TimerController", [](Root& root) { root._timerController->Init(); }},
        {"SpawnLoader",
         [](Root& root) {
             root._spawnLoader->Init(*root._playerHandler, *root._worldModule, root.GetRespawnPoints());
         }},
        {"StartupNotificationsHandler",
         [](Root& root) {
             ProviderContainer& services = *root._container;
             root._startupNotificationsHandler.Init(services.bpProvider(), services.dailyQuestsProvider(),
                                                    *root._dailyQuestsController, services.eventMachine());
         }},
        {"PlayerInputObserver",
         [](Root& root) {
             root._playerInputObserver.Init(*root._playerHandler, *root._playerHandler->GetPlayerInputManager(),
                                            root._container->advertsProvider());
         }},
        {"BreakPauseProvider", [](Root& root) { root._container->breakPauseProvider().SetMode(BreakMode::Rewarded); }},
    };
    return Steps;
}

std::span<const GamePlayComposition::Listening> GamePlayComposition::Listeners()
{
    static constexpr Listening Steps[] = {
        {"PlayerMachine", [](Root& root) { root._playerMachine->AddListeners(); },
         [](Root& root) { root._playerMachine->RemoveListeners(); }},
        {"PlayerInputObserver", [](Root& root) { root._playerInputObserver.AddListeners(); },
         [](Root& root) { root._playerInputObserver.RemoveListeners(); }},
        {"StartupNotificationsHandler", [](Root& root) { root._startupNotificationsHandler.AddListeners(); },
         [](Root& root) { root._startupNotificationsHandler.RemoveListeners(); }},
        {"PlayerHandler", [](Root& root) { root._playerHandler->AddListeners(); },
         [](Root& root) { root._playerHandler->RemoveListeners(); }},
        {"MiniMapModule", [](Root& root) { root._miniMapModule->AddListeners(); },
         [](Root& root) { root._miniMapModule->RemoveListeners(); }},
        {"UIGameHandler", [](Root& root) { root._uiGameHandler->AddListeners(); },
         [](Root& root) { root._uiGameHandler->RemoveListeners(); }},
        {"UIManager", [](Root& root) { root._uiManager->Subscribe(); },
         [](Root& root) {
             if (root._uiManager)
                 root._uiManager->Unsubscribe();
         }},
        {"SFXManager", [](Root& root) { root._sfxManager->Subscribe(); },
         [](Root& root) { root._sfxManager->Unsubscribe(); }},
        {"PlayerWalkingCamera", [](Root& root) { root._playerWalkingCamera->AddListeners(); },
         [](Root& root) {
             if (root._playerWalkingCamera)
                 root._playerWalkingCamera->RemoveListeners();
         }},
        {"AmbienceHandler", [](Root& root) { root._ambienceHandler->AddListeners(); },
         [](Root& root) { root._ambienceHandler->RemoveListeners(); }},
        {"PlayerVehicleSeatControl", [](Root& root) { root._playerVehicleSeatControl->AddListeners(); },
         [](Root& root) { root._playerVehicleSeatControl->RemoveListeners(); }},
        {"CullingHandler", [](Root& root) { root._cullingHandler->AddListeners(); },
         [](Root& root) { root._cullingHandler->RemoveListeners(); }},
        {"PerformanceHandler", [](Root& root) { root._performanceHandler->AddListeners(); },
         [](Root& root) { root._performanceHandler->RemoveListeners(); }},
        {"WorldModule", [](Root& root) { root._worldModule->AddListeners(); },
         [](Root& root) { root._worldModule->RemoveListeners(); }},
        {"CountersHandler", [](Root& root) { root._countersHandler->AddListeners(); },
         [](Root& root) { root._countersHandler->RemoveListeners(); }},
        {"GarageLoader", [](Root& root) { root._garageLoader->AddListeners(); },
         [](Root& root) { root._garageLoader->RemoveListeners(); }},
        {"SpawnLoader", [](Root& root) { root._spawnLoader->AddListeners(); },
         [](Root& root) { root._spawnLoader->RemoveListeners(); }},
        {"PlayerLoader", [](Root& root) { root._playerLoader->AddListeners(); },
         [](Root& root) { root._playerLoader->RemoveListeners(); }},
        {"AdvertsGameplayController", [](Root& root) { root._advertsGameplayController->AddListeners(); },
         [](Root& root) { root._advertsGameplayController->RemoveListeners(); }},
    };
    return Steps;
}

} // namespace game
