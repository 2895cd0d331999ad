#pragma once

#include "platform/sound/mixer.h"
#include "vehicles/vehicle.h"

namespace game
{

class PlayerHandler;
class PlayerMachine;
class PlayerManagerData;
class VehicleCamera;

/// Puts the sounds of the vehicle that the player drives into a group of their own, louder from outside than from the
/// seat.
class PlayerVehicleAudioObserver
{
public:
    static constexpr const char* ExposedVehicleVolume = "VehicleVolume";

    PlayerVehicleAudioObserver(const PlayerManagerData& data, PlayerMachine& playerMachine)
        : _data(data), _playerMachine(playerMachine)
    {
    }
    void Init(PlayerHandler& playerHandler, const Handle<VehicleCamera>& vehicleCamera);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnDriving();
    void OnWalking();
    void OnCameraSwitchEvent(int view);
    void SetGroup(AudioMixerGroup* group) const;

    const PlayerManagerData& _data;
    PlayerMachine& _playerMachine;
    PlayerHandler* _playerHandler = nullptr;
    Handle<VehicleCamera> _vehicleCamera;
    Handle<IEnterableVehicle> _vehicle;
    Subscriptions _listeners;
};

/// Solves the physics of the vehicle that the player drives more carefully than that of others.
class PlayerVehicleQualityObserver
{
public:
    static constexpr SolverSettings Quality{.iterations = 10, .velocityIterations = 10, .pushSpeed = 30};

    explicit PlayerVehicleQualityObserver(PlayerMachine& playerMachine) : _playerMachine(playerMachine) {}
    void Init(PlayerHandler& playerHandler) { _playerHandler = &playerHandler; }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnDriving();
    void OnWalking();

    PlayerMachine& _playerMachine;
    PlayerHandler* _playerHandler = nullptr;
    Handle<IEnterableVehicle> _vehicle;
    Subscriptions _listeners;
};

} // namespace game
