/*
 * Builds the jobs and ties them together. Create makes the shared handlers, the state machine, the
 * service bundle and then the handlers of the single jobs, and registers them and the screens with
 * Listen. Init then hands the finished objects to the screens and to those handlers that need more
 * than their constructors got. Starting and Leaving pass the beginning and the end of play on to
 * the handlers that need them.
 */
#include "jobs/jobs_module.h"

#include "core/saving/save_machine.h"
#include "core/start/provider_container.h"
#include "flow/game_play_handler.h"
#include "flow/player_handler.h"
#include "flow/scene_objects.h"
#include "jobs/ambulance/ambulance_screen.h"
#include "jobs/ambulance/ambulance_settings.h"
#include "jobs/collector/collector_manager_data.h"
#include "jobs/collector/collector_screen.h"
#include "jobs/kitchen/kitchen_screen.h"
#include "jobs/levels/mini_game_handler.h"
#include "jobs/mini_game_machine.h"
#include "jobs/orders/orders_screen.h"
#include "jobs/police/hunter_screen.h"
#include "jobs/police/hunter_settings.h"
#include "jobs/taxi/taxi_screen.h"
#include "jobs/taxi/taxi_settings.h"
#include "navigation/map/mini_map_module.h"
#include "player/interaction/grabber.h"
#include "world/paths/path_handler.h"

namespace game
{

JobsModule::JobsModule() = default;
JobsModule::~JobsModule() = default;

void JobsModule::Create(GamePlayHandler& root)
{
    const ProviderContainer& services = root.providerContainer();
    // The order of creation follows the dependencies: the mini game handler takes the mastering
    // handler, the bundle takes both and the machine, and the handlers of the jobs take the
    // bundle. Moving a line up would dereference an empty pointer.
    _masteringHandler = std::make_unique<MasteringHandler>(services.playerProvider());
    _miniGameHandler = std::make_unique<MiniGameHandler>(services.miniGameProvider(), *_masteringHandler);
    // The machine gets a function and not a vehicle, so it learns which one the player has at the
    // moment of asking. The captured player handler must live as long as the machine. The settings
    // come from the manager data, which must be set before Create.
    _miniGameMachine = std::make_unique<MiniGameMachine>(
        *this, root.playerMachine(), [&player = root.playerHandler()] { return player.GetCurrentVehicle(); },
        *taxiManagerData->settings, *ambulanceManagerData->settings, *prisonersManagerData->settings);
    Listen("MiniGameMachine", *_miniGameMachine);
    // The arguments follow the order of the members in JobServices. The module itself is the host
    // that runs the routines. OrderMaker keeps a reference to this bundle, so it must stay alive
    // while orders are made.
    _services = std::make_unique<JobServices>(
        *this, *_miniGameMachine, *_miniGameHandler, *_masteringHandler, services.eventMachine(), root.playerHandler(),
        root.miniMapModule().navigator(), *SceneObjects::GetSceneObject<PathHandler>(root.game()),
        root.effectsHandler(), root.rigAnimator(), root.spawnManager(), services.adaptiveDifficultyProvider());
    _taxiPassengersHandler = std::make_unique<TaxiPassengersHandler>(*_services, taxiBindings, *taxiManagerData);
    Listen("TaxiPassengersHandler", *_taxiPassengersHandler);
    _ambulancePatientsHandler =
        std::make_unique<AmbulancePatientsHandler>(*_services, ambulanceBindings, *ambulanceManagerData);
    Listen("AmbulancePatientsHandler", *_ambulancePatientsHandler);
    _prisonersHandler = std::make_unique<PrisonersHandler>(*_services, root.dynamicWorldUIHandler(), prisonersBindings,
                                                           *prisonersManagerData);
    Listen("PrisonersHandler", *_prisonersHandler);
    _kitchenHandler = std::make_unique<KitchenHandler>(*_services, kitchenBindings, *kitchenManagerData,
                                                       *SceneObjects::GetSceneObject<Grabber>(root.game()));
    Listen("KitchenHandler", *_kitchenHandler);
    _collectorHandler = std::make_unique<CollectorHandler>(*_services, collectorBindings, *collectorManagerData);
    Listen("CollectorHandler", *_collectorHandler);
    Listen("MiniGameHandler", *_miniGameHandler);
    // The screens share one name, while the handlers above are each registered under their own.
    Listen(Screens, *ordersScreen);
    Listen(Screens, *taxiScreen);
    Listen(Screens, *ambulanceScreen);
    Listen(Screens, *hunterScreen);
    Listen(Screens, *kitchenScreen);
    Listen(Screens, *collectorScreen);
}

void JobsModule::Init(GamePlayHandler& root)
{
    // Create must have run, since the screens take the states and handlers made there.
    const ProviderContainer& services = root.providerContainer();
    EventMachine& events = services.eventMachine();
    ordersScreen->Init(*_miniGameMachine, events);
    taxiScreen->Init(_miniGameMachine->taxiState(), events, root.paycheckHandler(), *_masteringHandler);
    ambulanceScreen->Init(*_miniGameMachine, events, root.paycheckHandler(), *_masteringHandler,
                          services.advertsProvider());
    hunterScreen->Init(*_miniGameMachine, events, root.paycheckHandler(), *_masteringHandler,
                       services.advertsProvider());
    // The kitchen screen reads its cooking info from the handler, and the handler is not passed on
    // itself.
    kitchenScreen->Init(_miniGameMachine->kitchenState(), events, _kitchenHandler->GetCookingInfo(),
                        *_masteringHandler);
    // The collector handler is set up before its screen receives it.
    _collectorHandler->Init(root);
    collectorScreen->Init(*_collectorHandler, _miniGameMachine->collectorState(), events);
    // These could not go to the constructor: the machine is made after this handler. Until this
    // call it knows only its provider and the mastering handler.
    _miniGameHandler->Init({*_miniGameMachine, root.playerMachine(), root.playerHandler(), events,
                            services.inventoryMachine(), root.paycheckHandler(), root.staticSpawners(),
                            root.manualSpawnerController(), root.spawnManager(), services.timeScaleProvider()});
}

void JobsModule::Starting(GamePlayHandler&)
{
    // Only the three jobs with a vehicle have something to do at the start; the kitchen and the
    // collector are not called here.
    _taxiPassengersHandler->Starting();
    _ambulancePatientsHandler->Starting();
    _prisonersHandler->Starting();
}

void JobsModule::Leaving(GamePlayHandler&)
{
    // The collector handler leaves first, while the machine has not yet been told to leave.
    _collectorHandler->Leaving();
    _miniGameMachine->Leaving();
}

REFLECT(JobsModule, GamePlayModule)
{
    // Create and Init dereference these without a check, so each must be assigned in the scene
    // data.
    FIELDS(JobsModule, taxiManagerData, ambulanceManagerData, prisonersManagerData, ordersScreen, taxiBindings,
           taxiScreen, ambulanceBindings, ambulanceScreen, prisonersBindings, hunterScreen, kitchenManagerData,
           kitchenBindings, kitchenScreen, collectorManagerData, collectorBindings, collectorScreen)
}

} // namespace game
