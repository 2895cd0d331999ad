#pragma once

#include "platform/data/assets.h"

#include <string>
#include <string_view>
#include <vector>

namespace platform
{

class AudioMixer;

/// Sources that are made louder and faster together. A source names its group and may change it while it plays.
class AudioMixerGroup : public Asset
{
    REFLECTED(AudioMixerGroup)
public:
    /// Factors.
    float loudness() const { return _loudness; }
    float pitch() const { return _pitch; }

private:
    friend AudioMixer;
    float _loudness = 1;
    float _pitch = 1;
};

ENUMERATION(MixerControl,
            /// Decibels; above 0 they amplify.
            Volume,
            /// Factor on speed and tone; 0 holds the sounds.
            Pitch)

/// A value of a mixer that the game turns, by its name.
struct MixerParameter
{
    REFLECTED(MixerParameter)
    std::string name;
    MixerControl control = MixerControl::Volume;
    /// Of all groups without one.
    AudioMixerGroup* group = nullptr;
    float value = 0;
};

class AudioMixer : public Asset
{
    REFLECTED(AudioMixer)
public:
    std::vector<AudioMixerGroup*> groups;

    /// 0 for a name that it does not have.
    float Get(std::string_view parameter) const;
    /// False for a name that it does not have.
    bool Set(std::string_view parameter, float value);
    void WhenLoaded(Game&) override { Apply(); }

private:
    void Apply();

    std::vector<MixerParameter> _parameters;
};

} // namespace platform
