#include "vehicles/cars/extra_lights.h"

#include "platform/game.h"

namespace game
{

namespace
{

void Switch(const std::vector<Handle<Object>>& lights, bool on)
{
    for (const Handle<Object>& light : lights)
    {
        if (light)
            light->SetActive(on);
    }
}

/// Each colour flashes twice, then both rest.
constexpr int PatternLength = 12;

} // namespace

void ExtraLights::Toggle()
{
    State = !State;
    OnStateChanged.Raise(State);
}

void PoliceLights::WhenEnabled()
{
    if (_extraLights)
        _listeners.Add(_extraLights->OnStateChanged, this, &PoliceLights::OnStateChanged);
    Switch(RedLights, false);
    Switch(BlueLights, false);
}

void PoliceLights::WhenDisabled()
{
    _listeners.Clear();
    if (_extraLights)
        _extraLights->State = false;
    OnStateChanged(false);
}

void PoliceLights::OnStateChanged(bool on)
{
    if (!policeAudioSource)
        return;
    policeAudioSource->mute = !on;
    if (on)
    {
        if (!policeAudioClips.empty())
            policeAudioSource->clip =
                policeAudioClips[std::size_t(game().random().Index(int(policeAudioClips.size())))];
        policeAudioSource->Play();
        return;
    }
    policeAudioSource->Stop();
    Switch(RedLights, false);
    Switch(BlueLights, false);
}

void PoliceLights::EachFrame()
{
    if (!_extraLights || !_extraLights->State)
        return;
    _timer = MoveTowards(_timer, 0, game().clock().frameTime() * time);
    if (_timer > 0)
        return;
    _timer = 1;
    _lightNum = _lightNum % PatternLength + 1;
    if (_lightNum > 8)
        return;
    Switch(RedLights, _lightNum == 1 || _lightNum == 3);
    Switch(BlueLights, _lightNum == 5 || _lightNum == 7);
}

REFLECT(ExtraLights, Component) { FIELDS(ExtraLights, State) }
REFLECT(PoliceLights, Component)
{
    FIELDS(PoliceLights, time, policeAudioClips, RedLights, BlueLights)
    type.Field("policeAudioSource", &PoliceLights::policeAudioSource).Optional();
}

} // namespace game
