/*
 * Owns the music player and observers for the player's vehicle and hands them out by reference,
 * which is valid only once Create has run.
 */
#pragma once

#include "flow/game_play_module.h"
#include "vehicles/radio/vehicle_music_player.h"

#include <memory>

namespace game
{

// Declared only, so that users of the module don't include the observers' headers.
class PlayerVehicleObserver;
class PlayerVehicleStuntsObserver;

/// What happens while the player drives.
class VehiclesModule : public GamePlayModule
{
    REFLECTED(VehiclesModule)
public:
    VehiclesModule();
    ~VehiclesModule() override;

    VehicleMusicPlayerBindings vehicleMusicPlayerBindings;

    void Create(GamePlayHandler& root) override;
    void Init(GamePlayHandler& root) override;

    VehicleMusicPlayer& musicPlayer() const { return *_musicPlayer; }
    PlayerVehicleObserver& playerVehicleObserver() const { return *_playerVehicleObserver; }
    PlayerVehicleStuntsObserver& stuntsObserver() const { return *_stuntsObserver; }

private:
    // Destroyed in reverse order, the stunts observer first and the music player last.
    std::unique_ptr<VehicleMusicPlayer> _musicPlayer;
    std::unique_ptr<PlayerVehicleObserver> _playerVehicleObserver;
    std::unique_ptr<PlayerVehicleStuntsObserver> _stuntsObserver;
};

} // namespace game
