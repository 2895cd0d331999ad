/*
 * Builds the handlers of the gameplay scene and then connects them, in two passes. Create makes
 * them in an order where a constructor gets only what already stands, lets the modules create
 * their own parts, and then makes the few handlers that need those modules. Init runs later and
 * hands the handlers to each other, which allows links in both directions, as between the player
 * and the damage handler. Handlers that listen are also entered in _listeners by name, and
 * GamePlayHandler switches the listening on after Init.
 */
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
#include "flow/player_attention.h"
#include "flow/scenarios/dialogue_controller.h"
#include "flow/scenarios/timeline_handler.h"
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
#include "player/health/health_manager.h"
#include "player/player_module.h"
#include "player/view/player_walking_camera.h"
#include "progression/progression_module.h"
#include "shop/offers/offer_impression_provider.h"
#include "shop/shop_module.h"
#include "vehicles/vehicles_module.h"
#include "world/city_module.h"
#include "world/groups/static_spawners.h"

namespace game
{

// Both are defaulted here and not in the header, because deleting through the unique_ptr members
// needs the full handler types, which the header only declares by name. The constructor needs them
// too, since it must be able to destroy members already built if a later one throws.
GamePlayHandler::GamePlayHandler() = default;
GamePlayHandler::~GamePlayHandler() = default;

// Expects WhenCreated to have set the container and the module handles, and the scene to have
// filled data and bindings: all of them are dereferenced straight away.
void GamePlayHandler::Create()
{
    const ProviderContainer& services = *_container;
    SaveMachine& records = saveMachine();

    // Must come before the PaycheckHandler, which takes a reference to it. WhenDestroyed also
    // reads a null _machine as the sign that this root never got as far as Create.
    _machine = std::make_unique<GameMachine>(game());
    _playerMachine = std::make_unique<PlayerMachine>(game());
    // The entries of GamePlayComposition carry such names too, so a name changed here has to
    // change there. Adding starts no listening yet: StartSequence calls AddListeners once Init is
    // done.
    _listeners.Add("PlayerMachine", *_playerMachine);
    _playerHandler =
        std::make_unique<PlayerHandler>(game(), bindings->playerBindings, *data->playerManagerData, data->IsMobile());
    _listeners.Add("PlayerHandler", *_playerHandler);
    _paycheckHandler =
        std::make_unique<PaycheckHandler>(*this, *_machine, services.inventoryMachine(), services.eventMachine(),
                                          services.advertsProvider(), *data->paycheckManagerData);
    _listeners.Add("PaycheckHandler", *_paycheckHandler);
    _skinCustomizationHandler = std::make_unique<SkinCustomizationHandler>(*this, *data->skinCustomizationManagerData);
    _listeners.Add("SkinCustomizationHandler", *_skinCustomizationHandler);
    _effectsHandler = std::make_unique<EffectsHandler>(object(), *data->effectsManagerData);
    _listeners.Add("EffectsHandler", *_effectsHandler);
    _physicsHandler = std::make_unique<PhysicsHandler>();

    // Not a listener: FillUpdateLists puts it among the late updaters, behind the walking camera.
    _cameraManualUpdater = std::make_unique<CameraManualUpdater>(mainCamera);
    _uiGameHandler = std::make_unique<UIGameHandler>(bindings->uiGameBindings);
    _listeners.Add("UIGameHandler", *_uiGameHandler);
    _dynamicWorldUIHandler =
        std::make_unique<DynamicWorldUIHandler>(*this, services.eventMachine(), bindings->dynamicWorldUIBindings);
    _listeners.Add("DynamicWorldUIHandler", *_dynamicWorldUIHandler);
    _standingTime = std::make_unique<StandingTime>();
    _listeners.Add("StandingTime", *_standingTime);

    _timelineHandler = std::make_unique<TimelineHandler>();
    _dialogueController = std::make_unique<DialogueController>(*this);
    _listeners.Add("DialogueController", *_dialogueController);
    _gamePlayScenarioHandler = std::make_unique<GamePlayScenarioHandler>(bindings->scenarioBindings);
    _listeners.Add("GamePlayScenarioHandler", *_gamePlayScenarioHandler);
    _cityScannerScenario = std::make_unique<CityScannerScenario>(bindings->cityScannerScenarioBindings);
    _listeners.Add("CityScannerScenario", *_cityScannerScenario);
    // The intro and the outro share one cinematic storage.
    _introStoryScenario = std::make_unique<IntroStoryScenario>(*this, records.cinematicStorage(),
                                                               bindings->introStoryBindings, *data->introStoryData);
    _listeners.Add("IntroStoryScenario", *_introStoryScenario);
    _outroStoryScenario = std::make_unique<OutroStoryScenario>(*this, records.cinematicStorage(),
                                                               bindings->outroStoryBindings, *data->outroStoryData);
    _listeners.Add("OutroStoryScenario", *_outroStoryScenario);

    // The loaders get only their storage and settings here. What they act on in the scene comes in
    // Init: the player, world and respawn points for the SpawnLoader, and the garage handler for
    // the GarageLoader.
    _garageLoader = std::make_unique<GarageLoader>(records.garageStorage());
    _listeners.Add("GarageLoader", *_garageLoader);
    _spawnLoader = std::make_unique<SpawnLoader>(records.spawnStorage(), *data->saveSettings);
    _listeners.Add("SpawnLoader", *_spawnLoader);
    _playerLoader = std::make_unique<PlayerLoader>(records.playerStorage());
    _listeners.Add("PlayerLoader", *_playerLoader);
    _countersHandler = std::make_unique<CountersHandler>(services.countersProvider());
    _listeners.Add("CountersHandler", *_countersHandler);
    _timerController = std::make_unique<TimerController>(*this, services.timerProvider());
    _eventActionHandler =
        std::make_unique<EventActionHandler>(services.eventActionProvider(), bindings->eventActionSceneBindings);
    _startupNotificationsHandler = std::make_unique<StartupNotificationsHandler>();
    _listeners.Add("StartupNotificationsHandler", *_startupNotificationsHandler);

    // By now the handlers above exist, so a module may reach them through the root it is given.
    // The damage and third person handlers are made after this loop, so their accessors must not
    // be used in a module's Create.
    for (const Handle<GamePlayModule>& module : _modules)
        module->Create(*this);

    // What builds on the modules.
    _damageHandler = std::make_unique<DamageHandler>(
        game(), *data->damageManagerData, *_jobs->taxiManagerData->settings, *_jobs->ambulanceManagerData->settings);
    // The walking camera belongs to the player module, as the weapon observer below does, so
    // neither handler can move above the loop.
    _thirdPersonHandler = std::make_unique<ThirdPersonHandler>(_player->walkingCamera(), *_playerHandler,
                                                               *_playerMachine, services.configProvider(),
                                                               services.settingsProvider(), services.eventMachine());
    _listeners.Add("ThirdPersonHandler", *_thirdPersonHandler);
    _weaponSavingHandler =
        std::make_unique<WeaponSavingHandler>(_player->weaponObserver(), services.inventoryMachine(), records, *this);
    // The lambda binds offers to the provider object itself, not to the _shop handle or to this
    // root. The provider must therefore live for as long as the controller may call the lambda.
    _advertsGameplayController = std::make_unique<AdvertsGameplayController>(
        game(), services.advertsProvider(), _progression->giftsController(), services.breakPauseProvider(),
        [&offers = _shop->offerImpressionProvider()] { offers.ShowInterstitialOffer(); }, services.eventMachine());
    _listeners.Add("AdvertsGameplayController", *_advertsGameplayController);
}

// The first step of StartSequence. A handler may receive others here whose own Init is still to
// come, so an Init can keep such references but should not count on their being set up.
void GamePlayHandler::Init()
{
    const ProviderContainer& services = *_container;
    EventMachine& events = services.eventMachine();
    PlayerHandler& player = *_playerHandler;
    WorldModule& world = _city->worldModule();

    // The player goes first, as its input manager and health manager are fetched and dereferenced
    // further down. It already gets the damage and effects handlers, although their Init follows
    // later.
    player.Init(*_machine, *_playerMachine, events, *_playerLoader, GetRespawnPoints(), _player->mapLimiter(),
                _player->vehicleSeatControl(), *_damageHandler, *uiManager().joystick, *_effectsHandler,
                services.playerProvider(), services.skinProvider(), _player->walkingCamera().itemManager);
    _skinCustomizationHandler->Init({*_playerMachine, services.inventoryMachine(), events, services.playerProvider(),
                                     services.skinProvider(), *player.GetPlayerInputManager(), player,
                                     *_paycheckHandler, *_gamePlayScenarioHandler, services.advertsProvider()});
    _effectsHandler->Init();
    // The physics handler has no Init of its own and is complete once constructed.
    _damageHandler->Init(*_physicsHandler, player, _city->zombieHandler(), _jobs->miniGameMachine());

    _uiGameHandler->Init(game(), *_playerMachine);
    _standingTime->Init(*_playerMachine, miniMapModule(), services.timeScaleProvider(), services.sceneProvider());

    _dialogueController->Init(*_playerMachine);
    // Takes its three screens from the UI handler after that one's Init, and the dialogue
    // controller after its Init as well. The scenarios below receive this handler in turn, so they
    // follow it.
    _gamePlayScenarioHandler->Init(*_machine, *_playerMachine, events, player, *_dialogueController, world,
                                   _uiGameHandler->effectsScreen(), _uiGameHandler->fadeScreen(),
                                   _uiGameHandler->respawnScreen());
    _cityScannerScenario->Init(*_playerMachine, *_gamePlayScenarioHandler);
    _introStoryScenario->Init(*_playerMachine, player, world, *_gamePlayScenarioHandler,
                              services.registrationProvider(), events);
    _outroStoryScenario->Init(*_playerMachine, player, _missions->missionsHandler(), *_gamePlayScenarioHandler);

    // Respawn points are looked up a second time here, so this list is separate from the one the
    // player got.
    _spawnLoader->Init(player, world, GetRespawnPoints());
    _countersHandler->Init(events, _progression->dailyQuestsController(), _missions->missionsHandler());
    _timerController->Init();
    _startupNotificationsHandler->Init(services.battlePassProvider(), services.dailyQuestsProvider(),
                                       _progression->dailyQuestsController(), events, services.playerAttention());
    services.playerAttention().Follow(*_player->walkingCamera().itemManager, *player.GetHealthManager());
    services.breakPauseProvider().SetMode(BreakMode::Rewarded);

    // Modules come after the handlers' Init calls above, so they find those handlers connected.
    // The garage handler does not exist yet at this point.
    for (const Handle<GamePlayModule>& module : _modules)
        module->Init(*this);

    // Without static spawners there are no garage vehicles to manage: _garageHandler stays null
    // and the loader gets no Init.
    if (StaticSpawners* const spawners = staticSpawners())
    {
        // Works on the same garage storage that the GarageLoader got in Create and that
        // SaveVehicle writes to.
        _garageHandler = std::make_unique<GarageHandler>(*this, spawners->garageVehicles(), *data->garageManagerData,
                                                         saveMachine().garageStorage());
        _garageLoader->Init(*_garageHandler);
    }
}

} // namespace game
