/*
 * Builds the parts that serve the player in a gameplay scene and connects them in two passes.
 * Create finds or makes the parts and hands nearly all of them to Listen; Init then gives them the
 * services and one another. The split lets parts refer to each other in either direction, since
 * they all exist before the first Init. Starting follows for the one part that needs it.
 */
#include "player/player_module.h"

#include "core/start/provider_container.h"
#include "flow/game_manager_data.h"
#include "flow/game_play_bindings.h"
#include "flow/game_play_handler.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/player_handler.h"
#include "flow/scene_objects.h"
#include "jobs/jobs_module.h"
#include "jobs/mini_game_machine.h"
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
#include "shop/shop_module.h"

namespace game
{

// Constructor and destructor are defined here, where the includes complete the types of the parts:
// a unique_ptr needs the complete type to delete what it owns.
PlayerModule::PlayerModule() = default;
PlayerModule::~PlayerModule() = default;

void PlayerModule::Create(GamePlayHandler& root)
{
    const GameManagerData& data = *root.data;
    // The walking camera and the UI manager come from the scene, while the other parts are made
    // here. Both are dereferenced at once, so the scene has to contain them.
    _walkingCamera = SceneObjects::GetSceneObject<PlayerWalkingCamera>(game());
    Listen("PlayerWalkingCamera", *_walkingCamera);
    _uiManager = SceneObjects::GetSceneObject<UIManager>(game());
    Listen("UIManager", *_uiManager);
    _inputObserver = std::make_unique<PlayerInputObserver>();
    Listen("PlayerInputObserver", *_inputObserver);
    _sfxManager = std::make_unique<SFXManager>(fpsSfxBindings, *data.fpsSfxManagerData);
    Listen("SFXManager", *_sfxManager);
    // Gets what it needs in the constructor and has no call in Init.
    _playerFinderModule =
        std::make_unique<PlayerFinderModule>(root, *data.playerDetectorManagerData, root.playerHandler());
    Listen("PlayerFinderModule", *_playerFinderModule);
    // The one part that is not handed to Listen.
    _rigAnimator = std::make_unique<RigAnimator>(root, *data.rigAnimatorSettings);
    _immortalFeature = std::make_unique<PlayerImmortalFeature>(root, *data.playerManagerData->playerImmortalSettings);
    Listen("PlayerImmortalFeature", *_immortalFeature);
    _mapLimiter = std::make_unique<PlayerMapLimiter>(root, root.playerMachine(), playerMapLimiterBindings,
                                                     *data.playerManagerData->playerMapLimiterSettings);
    Listen("PlayerMapLimiter", *_mapLimiter);
    _vehicleSeatControl = std::make_unique<PlayerVehicleSeatControl>();
    Listen("PlayerVehicleSeatControl", *_vehicleSeatControl);
    _weaponObserver = std::make_unique<PlayerWeaponObserver>();
    Listen("PlayerWeaponObserver", *_weaponObserver);
    _killsObserver = std::make_unique<PlayerKillsObserver>();
    Listen("PlayerKillsObserver", *_killsObserver);
    // The provider is passed now because the observer keeps it as a reference, which cannot be set
    // later. Its other sources wait for Init.
    _lifetimeObserver = std::make_unique<PlayerLifetimeObserver>(root.providerContainer().playerProvider());
    Listen("PlayerLifetimeObserver", *_lifetimeObserver);
    _locationObserver = std::make_unique<PlayerLocationObserver>();
    Listen("PlayerLocationObserver", *_locationObserver);
}

void PlayerModule::Init(GamePlayHandler& root)
{
    const ProviderContainer& services = root.providerContainer();
    PlayerHandler& player = root.playerHandler();
    // Dereferenced without a check, so the player's input manager has to exist before this pass.
    InputManager& input = *player.GetPlayerInputManager();
    // The UI manager gets the camera's look here and the camera gets the UI manager below. Neither
    // could be connected while the other was still to be found.
    _uiManager->Init(input, *_walkingCamera->cameraLook, root.playerMachine(), services.inventoryMachine(),
                     services.countersProvider(), services.advertsProvider(), services.eventMachine(),
                     services.configProvider());
    _inputObserver->Init(player, input, services.advertsProvider());
    // The player's controller is likewise required by now.
    _sfxManager->Init(*player.GetPlayerController());
    _walkingCamera->Init(root.playerMachine(), services.eventMachine(), player, *_sfxManager,
                         services.settingsProvider(), *root.bindings->playerBindings.camera, *_uiManager,
                         root.damageHandler(), root.effectsHandler(), *services.inventoryMachine().settings().inventory,
                         services.inventoryMachine().loader(), root.shop().rentProvider(), root.thirdPersonHandler());
    _rigAnimator->Init(root.effectsHandler());
    _immortalFeature->Init(player, services.eventMachine());
    // The collector job shares this module's immortality feature instead of having its own, and
    // receives it once the feature has its player.
    root.jobs().collectorHandler().SetImmortality(*_immortalFeature);
    _mapLimiter->Init(player);
    _vehicleSeatControl->Init(root.playerMachine(), root.jobs().miniGameMachine(), services.eventMachine());
    // The item manager belongs to the walking camera, which therefore has to hold one at this
    // point. The kills observer below takes the same one.
    _weaponObserver->Init(*_walkingCamera->itemManager, services.inventoryMapperProvider(), services.inventoryMachine(),
                          services.advertsProvider());
    _killsObserver->Init(player, root.victimsHandler(), _walkingCamera->itemManager);
    // Last link of a chain: victims go to the kills observer, and its kills go to the lifetime
    // observer. Only the address is stored here; the subscription waits for AddListeners.
    _lifetimeObserver->Init(root.paycheckHandler(), root.playerVehicleStuntsObserver(), *_killsObserver);
    _locationObserver->Init(services.sessionTimerProvider());
}

// Only the weapon observer has work left for this step.
void PlayerModule::Starting(GamePlayHandler& /*root*/) { _weaponObserver->Starting(); }

// Create already passes both bindings on, so they have to be filled before it runs.
REFLECT(PlayerModule, GamePlayModule) { FIELDS(PlayerModule, fpsSfxBindings, playerMapLimiterBindings) }

} // namespace game
