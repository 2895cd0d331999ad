#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/sound/audio.h"

namespace game
{

/// The switch of a car's light bar.
class ExtraLights : public Component
{
    REFLECTED(ExtraLights)
public:
    bool State = false;
    Event<bool> OnStateChanged;

    void Toggle();
};

/// Flashes red and blue, with a siren, while the light bar is on.
class PoliceLights : public Component
{
    REFLECTED(PoliceLights)
public:
    /// Steps of the pattern a second.
    float time = 20;
    Handle<AudioSource> policeAudioSource;
    std::vector<AudioClip*> policeAudioClips;
    std::vector<Handle<Object>> RedLights;
    std::vector<Handle<Object>> BlueLights;

    void WhenCreated() override { _extraLights = object().FindUp<ExtraLights>(); }
    void WhenEnabled() override;
    void WhenDisabled() override;
    void EachFrame() override;

private:
    void OnStateChanged(bool on);

    Handle<ExtraLights> _extraLights;
    Subscriptions _listeners;
    float _timer = 0;
    int _lightNum = 0;
};

} // namespace game
