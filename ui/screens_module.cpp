/*
 * Hands the screens of the game their services and builds the phone. Create lists the screens that
 * listen to events, Init gives each screen the machines and handlers it works with and then
 * creates the phone, and Starting passes the start on to two screens. The screens belong to the
 * bindings of the root, while the phone module is owned here. A screen such as the wanted screen
 * stores in its Init what its AddListeners reads, so listeners may be added only after Init has
 * run.
 */
#include "ui/screens_module.h"

#include "core/start/provider_container.h"
#include "flow/game_manager_data.h"
#include "flow/game_play_bindings.h"
#include "flow/game_play_handler.h"
#include "flow/inventory/inventory_machine.h"
#include "missions/missions_module.h"
#include "player/player_module.h"
#include "player/view/player_walking_camera.h"
#include "ui/phone/app_debug.h"
#include "ui/phone/smartphone_module.h"
#include "vehicles/vehicles_module.h"
#include "world/streets/manual_spawner_controller.h"

namespace game
{

// Both are defined here because the header only declares SmartphoneModule, and the unique_ptr
// needs the complete type to delete it.
ScreensModule::ScreensModule() = default;
ScreensModule::~ScreensModule() = default;

void ScreensModule::Create(GamePlayHandler& root)
{
    // The fade, effects, respawn, cash effects, prison and hospital screens get an Init below but
    // are not listed here.
    const UIGameBindings& screens = root.bindings->uiGameBindings;
    Listen(Screens, *screens.gamePlayScreen);
    Listen(Screens, *screens.stuntsScreen);
    Listen(Screens, *screens.vehicleScreen);
    Listen(Screens, *screens.dialogueScreen);
    Listen(Screens, *screens.propertyOverviewScreen);
    Listen(Screens, *screens.wantedScreen);
    Listen(Screens, *screens.receiveItemScreen);
}

void ScreensModule::Init(GamePlayHandler& root)
{
    const ProviderContainer& services = root.providerContainer();
    EventMachine& events = services.eventMachine();
    InventoryMachine& inventory = services.inventoryMachine();
    PlayerMachine& player = root.playerMachine();
    PaycheckHandler& paychecks = root.paycheckHandler();
    const UIGameBindings& screens = root.bindings->uiGameBindings;
    screens.fadeScreen->Init();
    screens.effectsScreen->Init(root.machine(), player, root.saveMachine(), events, root.missions().missionsHandler(),
                                paychecks);
    screens.respawnScreen->Init(paychecks, player, events, root.playerHandler());
    screens.cashEffectsScreen->Init(inventory);
    screens.prisonScreen->Init(player, inventory, paychecks, services.uniteShopProvider(), events);
    screens.hospitalScreen->Init(player, inventory, paychecks, services.uniteShopProvider(), events);
    screens.wantedScreen->Init(root.machine());
    screens.gamePlayScreen->Init(inventory, player, events, root.miniMapModule(), root.playerHandler(),
                                 root.player().mapLimiter(), root.player().immortalFeature(),
                                 root.missions().missionsHandler());
    screens.stuntsScreen->Init(root.playerVehicleStuntsObserver(), paychecks);
    screens.vehicleScreen->Init(root.vehicles().musicPlayer(), root.vehicles().playerVehicleObserver(),
                                root.saveMachine(), events);
    screens.dialogueScreen->Init(player, root.dialogueController());
    screens.propertyOverviewScreen->Init(player);
    screens.receiveItemScreen->Init(inventory, events, services.timeScaleProvider(), services.advertsProvider());
    CreatePhone(root);
}

void ScreensModule::CreatePhone(GamePlayHandler& root)
{
    const ProviderContainer& services = root.providerContainer();
    const UIGameBindings& screens = root.bindings->uiGameBindings;
    // Bound before the module is built on the same phone screen.
    AppDebug::Bind(*screens.phoneScreen, screens.debugPanel);
    // The designated initializers must keep the order in which SmartphoneServices declares its
    // members. The input manager is dereferenced, so the player handler must have one by now.
    // bringVehicle keeps a reference to the spawner controller, which therefore has to outlive the
    // phone, and it returns true only when a vehicle was really spawned.
    _smartphoneModule = std::make_unique<SmartphoneModule>(
        *screens.phoneScreen, *root.data->appsSettings,
        SmartphoneServices{
            .host = root,
            .playerHandler = root.playerHandler(),
            .playerMachine = root.playerMachine(),
            .input = *root.playerHandler().GetPlayerInputManager(),
            .itemManager = root.player().walkingCamera().itemManager,
            .dayNightCycleHandler = root.dayNightCycleHandler(),
            .paycheckHandler = root.paycheckHandler(),
            .inventoryMachine = services.inventoryMachine(),
            .inventoryMapper = services.inventoryMapperProvider(),
            .mediaProvider = services.mediaProvider(),
            .screenShareProvider = services.screenShareProvider(),
            .shopProvider = services.uniteShopProvider(),
            .eventMachine = services.eventMachine(),
            .countersProvider = services.countersProvider(),
            .advertsProvider = services.advertsProvider(),
            .memesProvider = services.memesProvider(),
            .bringVehicle = [&vehicles = root.manualSpawnerController()](
                                UnitSettings& unit) { return vehicles.TrySpawnVehicle(unit) != nullptr; },
        });
    // The phone is listed here and not in Create, as it does not exist before this point, and it
    // goes under a name of its own instead of Screens.
    Listen("SmartphoneModule", *_smartphoneModule);
}

void ScreensModule::Starting(GamePlayHandler& root)
{
    root.bindings->uiGameBindings.fadeScreen->Starting();
    root.bindings->uiGameBindings.gamePlayScreen->Starting();
}

// There are no fields to register: the screens come from the root, and the phone is built in code.
REFLECT(ScreensModule, GamePlayModule) {}

} // namespace game
