#include "platform/sound/mixer.h"

#include <algorithm>
#include <cmath>

namespace platform
{

float AudioMixer::Get(std::string_view parameter) const
{
    const auto found = std::ranges::find(_parameters, parameter, &MixerParameter::name);
    return found == _parameters.end() ? 0 : found->value;
}

bool AudioMixer::Set(std::string_view parameter, float value)
{
    const auto found = std::ranges::find(_parameters, parameter, &MixerParameter::name);
    if (found == _parameters.end())
        return false;
    found->value = value;
    Apply();
    return true;
}

void AudioMixer::Apply()
{
    for (AudioMixerGroup* const group : groups)
    {
        group->_loudness = group->_pitch = 1;
        for (const MixerParameter& parameter : _parameters)
        {
            if (parameter.group && parameter.group != group)
                continue;
            if (parameter.control == MixerControl::Volume)
                group->_loudness *= std::pow(10.0f, parameter.value / 20);
            else
                group->_pitch *= std::max(parameter.value, 0.0f);
        }
    }
}

REFLECT(AudioMixerGroup, Asset) {}

REFLECT(MixerParameter)
{
    FIELDS(MixerParameter, name, control, value)
    type.Field("group", &MixerParameter::group).Optional();
}

REFLECT(AudioMixer, Asset)
{
    FIELDS(AudioMixer, groups)
    type.Field("parameters", &AudioMixer::_parameters);
}

} // namespace platform
