#include "vehicles/observers/player_vehicle_adapters.h"

#include "flow/player_handler.h"
#include "platform/sound/audio.h"
#include "vehicles/camera/vehicle_camera.h"

namespace game
{

// ---- Sounds

namespace
{

constexpr const char* ExposedAmbienceVolume = "AmbienceVolume";
/// Decibels by which the city's hum gives way to the engine.
constexpr float AmbienceWhileDriving = -4;

} // namespace

void PlayerVehicleAudioObserver::Init(PlayerHandler& playerHandler, const Handle<VehicleCamera>& vehicleCamera)
{
    _playerHandler = &playerHandler;
    _vehicleCamera = vehicleCamera;
}

void PlayerVehicleAudioObserver::AddListeners()
{
    if (_vehicleCamera)
        _listeners.Add(_vehicleCamera->OnCameraSwitchEvent, this, &PlayerVehicleAudioObserver::OnCameraSwitchEvent);
    _listeners.Add(_playerMachine.explorationState().OnDrivingEvent, this, &PlayerVehicleAudioObserver::OnDriving);
    _listeners.Add(_playerMachine.explorationState().OnWalkingEvent, this, &PlayerVehicleAudioObserver::OnWalking);
}

void PlayerVehicleAudioObserver::SetGroup(AudioMixerGroup* group) const
{
    if (!_vehicle)
        return;
    for (const Handle<AudioSource>& source : _vehicle->GetVehicleGo().FindAllDown<AudioSource>())
        source->group = group;
}

void PlayerVehicleAudioObserver::OnDriving()
{
    // From one vehicle straight into another.
    OnWalking();
    _vehicle = _playerHandler->GetCurrentVehicle();
    SetGroup(_data.playerVehicleAudioChannel);
    _data.audioMixer->Set(ExposedAmbienceVolume, AmbienceWhileDriving);
}

void PlayerVehicleAudioObserver::OnWalking()
{
    SetGroup(_data.generalVehicleAudioChannel);
    _data.audioMixer->Set(ExposedAmbienceVolume, 0);
}

void PlayerVehicleAudioObserver::OnCameraSwitchEvent(int view)
{
    const bool isOutside = view == VehicleCamera::OutdoorCameraIndex;
    _data.audioMixer->Set(ExposedVehicleVolume, isOutside ? _data.vehicleOutdoorVolume : _data.vehicleIndoorVolume);
}

// ---- Physics

void PlayerVehicleQualityObserver::AddListeners()
{
    _listeners.Add(_playerMachine.explorationState().OnDrivingEvent, this, &PlayerVehicleQualityObserver::OnDriving);
    _listeners.Add(_playerMachine.explorationState().OnWalkingEvent, this, &PlayerVehicleQualityObserver::OnWalking);
}

void PlayerVehicleQualityObserver::OnDriving()
{
    OnWalking();
    _vehicle = _playerHandler->GetCurrentVehicle();
    if (!_vehicle)
        return;
    _vehicle->DeactivateOptimization();
    if (const Handle<Body> body = _vehicle->GetVehicleGo().Find<Body>())
        body->SetSolver(Quality);
}

void PlayerVehicleQualityObserver::OnWalking()
{
    if (!_vehicle)
        return;
    _vehicle->ActivateOptimization();
    if (const Handle<Body> body = _vehicle->GetVehicleGo().Find<Body>())
        body->SetSolver({});
}

} // namespace game
