#include "vehicles/radio/vehicle_music_player.h"

#include "flow/machines/player_machine.h"
#include "jobs/mini_game_machine.h"
#include "platform/game.h"
#include "world/sounds_catalog.h"

namespace game
{

VehicleMusicPlayer::VehicleMusicPlayer(Component& host, const VehicleMusicPlayerData& data,
                                       Storage<VehicleMusicPlayerStorage>& storage,
                                       const VehicleMusicPlayerBindings& bindings)
    : _host(host), _data(data), _storage(storage), _bindings(bindings), _worker(host, *data.playerWorker)
{
}

void VehicleMusicPlayer::Init(PlayerMachine& playerMachine, MiniGameMachine& miniGameMachine,
                              const Handle<IVehicleInput>& vehicleInput)
{
    _playerMachine = &playerMachine;
    _miniGameMachine = &miniGameMachine;
    _vehicleInput = vehicleInput;
    _worker.SetProcessCallback([this] { return PlayTrack(); });
    if (_data.playlist->HasSounds())
        _trackIndex = std::size_t(_host.game().random().Index(int(_data.playlist->sounds.size())));
}

void VehicleMusicPlayer::AddListeners()
{
    ExplorationState& exploration = _playerMachine->explorationState();
    _listeners.Add(exploration.OnDrivingEvent, this, &VehicleMusicPlayer::StartPlayback);
    _listeners.Add(exploration.OnWalkingEvent, this, &VehicleMusicPlayer::StopPlayback);
    _listeners.Add(exploration.OnExitStateEvent, this, &VehicleMusicPlayer::StopPlayback);
    _listeners.Add(_vehicleInput->ToggleMusic(), this, &VehicleMusicPlayer::Toggle);

    // A job's voices and jingles are heard over the music.
    const auto mute = [this](auto& begin, auto& end) {
        _listeners.Add(begin.Subscribe([this](const auto&) { Mute(); }));
        _listeners.Add(end.Subscribe([this](const auto&) { Unmute(); }));
    };
    const auto muteAfterOrders = [this](auto& job) {
        _listeners.Add(job.OnCompleteOrderEvent.Subscribe(
            [this](const auto&) { _host.StartRoutine(MuteFor(_data.missionCompleteMuteDuration)); }));
        _listeners.Add(job.OnCancelOrderEvent.Subscribe(
            [this](const auto&) { _host.StartRoutine(MuteFor(_data.missionFailMuteDuration)); }));
    };
    HunterState& police = _miniGameMachine->hunterState();
    AmbulanceState& ambulance = _miniGameMachine->ambulanceState();
    mute(police.OnEnterWaitingAcceptanceEvent, police.OnExitWaitingAcceptanceEvent);
    mute(ambulance.OnEnterWaitingAcceptanceEvent, ambulance.OnExitWaitingAcceptanceEvent);
    muteAfterOrders(police);
    muteAfterOrders(ambulance);
    muteAfterOrders(_miniGameMachine->taxiState());
}

void VehicleMusicPlayer::StartPlayback()
{
    if (IsMusicOn() && !_bindings.source->playing())
        Play();
}

void VehicleMusicPlayer::Play()
{
    if (!_data.playlist->HasSounds())
        return;
    _bindings.source->volume = 0;
    _worker.Start();
    Fade(_data.maxVolume, _data.playDelay, {});
}

void VehicleMusicPlayer::Fade(float volume, float delay, std::function<void()> onComplete)
{
    TweenSettings settings;
    settings.duration = _data.fadeDuration;
    settings.delay = delay;
    settings.ease = Ease::Linear;
    settings.onComplete = std::move(onComplete);
    _volumeTween = _host.game().tweens().Volume(_bindings.source, volume, std::move(settings));
}

Routine VehicleMusicPlayer::PlayTrack()
{
    const SoundInfo& track = *_data.playlist->sounds[_trackIndex];
    _bindings.source->clip = track.audioClip;
    _bindings.source->SetTime(_trackStopTime);
    _bindings.source->Play();
    _trackStartTime = _host.game().clock().time();
    co_await Seconds(track.length - _trackStopTime);
    _trackStartTime = 0;
    NextTrack();
}

void VehicleMusicPlayer::NextTrack()
{
    _trackStopTime = 0;
    if (_data.playlist->HasSounds())
        _trackIndex = (_trackIndex + 1) % _data.playlist->sounds.size();
}

void VehicleMusicPlayer::StopPlayback()
{
    if (!IsMusicOn())
        return;
    // Also in the pause before a track, which would begin on the pavement.
    if (const float since = std::exchange(_trackStartTime, 0.0f); since > 0)
        _trackStopTime += _host.game().clock().time() - since;
    _volumeTween.Stop();
    _bindings.source->volume = 0;
    _bindings.source->Stop();
    _worker.Stop();
}

void VehicleMusicPlayer::Toggle()
{
    if (IsMusicOn())
        SwitchOff();
    else
        SwitchOn();
}

void VehicleMusicPlayer::Keep(bool isOn)
{
    _storage.GetData()->isOn = isOn;
    _storage.Save();
    // What still fades ends now, and the stop that may hang on it.
    if (_volumeTween.running())
        _volumeTween.Finish();
}

void VehicleMusicPlayer::SetVolume(float volume)
{
    if (!IsMusicOn() || !_bindings.source->playing())
        return;
    // A fade that still runs would undo it.
    _volumeTween.Stop();
    _bindings.source->volume = volume;
}

Routine VehicleMusicPlayer::MuteFor(float seconds)
{
    Mute();
    co_await Seconds(seconds);
    Unmute();
}

void VehicleMusicPlayer::SwitchOff()
{
    Keep(false);
    Fade(0, 0, [this] {
        _bindings.source->Stop();
        _worker.Stop();
    });
    OnMusicStateChanged.Raise(false);
}

void VehicleMusicPlayer::SwitchOn()
{
    Keep(true);
    _trackStartTime = 0;
    NextTrack();
    Play();
    OnMusicStateChanged.Raise(true);
}

REFLECT(VehicleMusicPlayerData, Asset)
{
    FIELDS(VehicleMusicPlayerData, playlist, maxVolume, mutedVolume, playerWorker, fadeDuration, playDelay,
           missionCompleteMuteDuration, missionFailMuteDuration)
}

REFLECT_FIELDS(VehicleMusicPlayerBindings, source)

} // namespace game
