#include "vehicles/cars/car_effects.h"

namespace game
{

void AudioProxy::SetVolume(float volume)
{
    if (std::fabs(volume - _volume) <= Threshold)
        return;
    _volume = volume;
    if (_source)
        _source->volume = volume;
}

void AudioProxy::SetPitch(float pitch)
{
    if (std::fabs(pitch - _pitch) <= Threshold)
        return;
    _pitch = pitch;
    if (_source)
        _source->pitch = pitch;
}

void AudioProxy::Play()
{
    if (std::exchange(_playing, true) || !_source)
        return;
    _source->Play();
}

void AudioProxy::Stop()
{
    if (!std::exchange(_playing, false) || !_source)
        return;
    _source->Stop();
}

void CarLightProxy::SetState(bool on)
{
    if (_state == on)
        return;
    _state = on;
    if (_light)
        _light->SetEnabled(on);
}

void CarLightProxy::SetIntensity(float intensity)
{
    if (std::fabs(intensity - _intensity) < Threshold)
        return;
    _intensity = intensity;
    if (_light)
        _light->intensity = intensity;
}

WheelEffect::WheelEffect(const Handle<ParticleSystem>& particles, const Handle<AudioSource>& audio)
    : _particles(particles), _audio(audio), _sound(audio)
{
    if (_particles)
    {
        _particles->emits = false;
        _particles->Play();
    }
}

void WheelEffect::SetSound(AudioClip* clip)
{
    if (!_audio || _audio->clip == clip)
        return;
    _sound.Stop();
    _audio->clip = clip;
}

void WheelEffect::SetColor(Color color)
{
    if (_particles)
        _particles->firstColor = color;
}

void WheelEffect::SetEmission(bool on)
{
    if (_emissionState == on)
        return;
    _emissionState = on;
    if (_particles)
        _particles->emits = on;
}

void NitroEffect::Update(float volume, float volumeRate, float emission, float emissionRate, float most,
                         float frameTime)
{
    _sound.SetVolume(MoveTowards(_sound.volume(), std::min(volume, most), frameTime * volumeRate));
    if (volume > 0)
        _sound.Play();
    else if (_sound.volume() <= 0)
        _sound.Stop();
    _emission = Lerp(_emission, emission, frameTime * emissionRate);
    if (std::fabs(_emission - _lastEmission) < Threshold)
        return;
    _lastEmission = _emission;
    for (const Handle<ParticleSystem>& flame : _particlesSystems)
    {
        if (flame)
            flame->rate = _emission;
    }
}

} // namespace game
