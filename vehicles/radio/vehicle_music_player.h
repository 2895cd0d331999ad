#pragma once

#include "core/saving/storage.h"
#include "core/time/worker.h"
#include "platform/base/tweens.h"
#include "platform/sound/audio.h"
#include "vehicles/records.h"
#include "vehicles/vehicle.h"

namespace game
{

class MiniGameMachine;
class PlayerMachine;
class SoundsCatalog;

class VehicleMusicPlayerData : public Asset
{
    REFLECTED(VehicleMusicPlayerData)
public:
    SoundsCatalog* playlist = nullptr;
    float maxVolume = 0.14f;
    /// While a job wants the player's ear.
    float mutedVolume = 0.03f;
    /// Its rate is the pause before each track.
    WorkerSettings* playerWorker = nullptr;
    // Seconds.
    float fadeDuration = 3;
    float playDelay = 1;
    float missionCompleteMuteDuration = 3;
    float missionFailMuteDuration = 3;
};

struct VehicleMusicPlayerBindings
{
    REFLECTED(VehicleMusicPlayerBindings)
    Handle<AudioSource> source;
};

/// The radio of whatever the player drives: track after track, and on from where it was when he comes back. Whether it is
/// on is saved.
class VehicleMusicPlayer
{
public:
    VehicleMusicPlayer(Component& host, const VehicleMusicPlayerData& data, Storage<VehicleMusicPlayerStorage>& storage,
                       const VehicleMusicPlayerBindings& bindings);
    void Init(PlayerMachine& playerMachine, MiniGameMachine& miniGameMachine,
              const Handle<IVehicleInput>& vehicleInput);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    bool IsMusicOn() const { return _storage.GetData()->isOn; }

    Event<bool> OnMusicStateChanged;

private:
    void StartPlayback();
    void StopPlayback();
    void Toggle();
    void SwitchOn();
    void SwitchOff();
    void Play();
    Routine PlayTrack();
    void NextTrack();
    void Keep(bool isOn);
    void Mute() { SetVolume(_data.mutedVolume); }
    void Unmute() { SetVolume(_data.maxVolume); }
    Routine MuteFor(float seconds);
    void SetVolume(float volume);
    void Fade(float volume, float delay, std::function<void()> onComplete);

    Component& _host;
    const VehicleMusicPlayerData& _data;
    Storage<VehicleMusicPlayerStorage>& _storage;
    const VehicleMusicPlayerBindings& _bindings;
    Worker _worker;
    PlayerMachine* _playerMachine = nullptr;
    MiniGameMachine* _miniGameMachine = nullptr;
    Handle<IVehicleInput> _vehicleInput;
    Subscriptions _listeners;
    std::size_t _trackIndex = 0;
    /// Game time at which the track began to play; 0 while none does.
    float _trackStartTime = 0;
    /// Seconds of the track that were played in earlier rides.
    float _trackStopTime = 0;
    Tween _volumeTween;
};

} // namespace game
