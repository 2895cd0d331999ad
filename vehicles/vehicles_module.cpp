/*
 * Builds the music player and the two observers that follow the player's driving, registers them
 * with the module and connects them to the rest of the game. Create must run before Init, which
 * uses the objects made there. The stunts observer gets all it needs in its constructor and has no
 * part in Init.
 */
#include "vehicles/vehicles_module.h"

#include "core/saving/save_machine.h"
#include "core/start/provider_container.h"
#include "flow/game_manager_data.h"
#include "flow/game_play_handler.h"
#include "flow/player_handler.h"
#include "jobs/jobs_module.h"
#include "vehicles/observers/player_vehicle_observer.h"
#include "vehicles/stunts/player_vehicle_stunts_observer.h"

namespace game
{

// Defined here, where both observer types are complete, as destroying their unique pointers
// requires.
VehiclesModule::VehiclesModule() = default;
VehiclesModule::~VehiclesModule() = default;

void VehiclesModule::Create(GamePlayHandler& root)
{
    _musicPlayer = std::make_unique<VehicleMusicPlayer>(
        root, *root.data->vehicleMusicPlayerData, root.saveMachine().vehicleMusicStorage(), vehicleMusicPlayerBindings);
    // Listen gets a reference; ownership stays with the module.
    Listen("VehicleMusicPlayer", *_musicPlayer);
    _playerVehicleObserver = std::make_unique<PlayerVehicleObserver>();
    Listen("PlayerVehicleObserver", *_playerVehicleObserver);
    _stuntsObserver = std::make_unique<PlayerVehicleStuntsObserver>(root, root.playerMachine(), root.playerHandler());
    Listen("PlayerVehicleStuntsObserver", *_stuntsObserver);
}

void VehiclesModule::Init(GamePlayHandler& root)
{
    _musicPlayer->Init(root.playerMachine(), root.jobs().miniGameMachine(), root.playerHandler().GetVehicleInput());
    _playerVehicleObserver->Init(root.playerMachine(), root.playerHandler(), root.damageHandler(),
                                 root.effectsHandler());
}

REFLECT(VehiclesModule, GamePlayModule) { FIELDS(VehiclesModule, vehicleMusicPlayerBindings) }

} // namespace game
