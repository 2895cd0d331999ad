#pragma once

#include "core/names.h"
#include "platform/effects/particles.h"
#include "platform/picture/light.h"
#include "platform/sound/audio.h"

#include <vector>

namespace game
{

/// Sound sources, lights and smoke of a car are asked for something in every step. These remember what they were told
/// last and pass on only what differs.

class AudioProxy
{
public:
    explicit AudioProxy(const Handle<AudioSource>& source = {}) : _source(source), _volume(source ? source->volume : 0)
    {
    }

    void SetVolume(float volume);
    void SetPitch(float pitch);
    void LerpVolume(float target, float share) { SetVolume(Lerp(_volume, target, share)); }
    void Play();
    void Stop();
    float volume() const { return _volume; }

private:
    static constexpr float Threshold = 0.0001f;

    Handle<AudioSource> _source;
    float _volume = 0;
    float _pitch = 1;
    bool _playing = false;
};

/// The engine at three speeds.
struct EngineEffects
{
    AudioProxy Idle;
    AudioProxy Low;
    AudioProxy High;
};

class CarLightProxy
{
public:
    explicit CarLightProxy(const Handle<Light>& light)
        : _light(light), _intensity(light->intensity), _state(light->enabled())
    {
    }
    void SetState(bool on);
    void SetIntensity(float intensity);
    float intensity() const { return _intensity; }

private:
    static constexpr float Threshold = 0.001f;

    Handle<Light> _light;
    float _intensity;
    bool _state;
};

struct CarLightsProxies
{
    std::vector<CarLightProxy> Brake;
    std::vector<CarLightProxy> Reverse;
};

/// Smoke and noise of a wheel that slides.
class WheelEffect
{
public:
    WheelEffect() = default;
    WheelEffect(const Handle<ParticleSystem>& particles, const Handle<AudioSource>& audio);

    void SetSound(AudioClip* clip);
    void SetColor(Color color);
    void SetSoundVolume(float volume) { _sound.SetVolume(volume); }
    float volume() const { return _sound.volume(); }
    void SetEmission(bool on);
    void PlaySound() { _sound.Play(); }
    void StopSound() { _sound.Stop(); }

private:
    Handle<ParticleSystem> _particles;
    Handle<AudioSource> _audio;
    AudioProxy _sound;
    bool _emissionState = false;
};

/// Flames and roar of the boost.
class NitroEffect
{
public:
    NitroEffect() = default;
    NitroEffect(const Handle<AudioSource>& source, std::vector<Handle<ParticleSystem>> flames)
        : _sound(source), _particlesSystems(std::move(flames))
    {
    }
    /// Moves towards the volume and the rate of particles, each at its own pace.
    void Update(float volume, float volumeRate, float emission, float emissionRate, float most, float frameTime);

private:
    static constexpr float Threshold = 0.001f;

    AudioProxy _sound;
    std::vector<Handle<ParticleSystem>> _particlesSystems;
    float _emission = 0;
    float _lastEmission = -1;
};

} // namespace game
