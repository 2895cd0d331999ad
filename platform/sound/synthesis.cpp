#include "platform/sound/synthesis.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <random>

namespace platform
{
namespace
{

constexpr float Step = 1.0f / SampleRate;
constexpr float Endless = std::numeric_limits<float>::infinity();

/// Lets a share of the frequencies through; stays stable while the cutoff slides.
class Filter
{
public:
    void Set(float cutoff, float sharpness)
    {
        _gain = std::tan(Pi * Clamp(cutoff * Step, 0, 0.45f));
        _damping = 1 / std::max(sharpness, 0.1f);
        _scale = 1 / (1 + _gain * (_gain + _damping));
    }
    float Run(SoundFilter kind, float sample)
    {
        const float high = (sample - (_gain + _damping) * _band - _low) * _scale;
        const float band = _gain * high + _band;
        const float low = _gain * band + _low;
        _band = _gain * high + band;
        _low = _gain * band + low;
        switch (kind)
        {
        case SoundFilter::LowPass: return low;
        case SoundFilter::BandPass: return band * _damping;
        case SoundFilter::None: break;
        }
        return sample;
    }

private:
    float _gain = 0;
    float _damping = 0;
    float _scale = 0;
    float _band = 0;
    float _low = 0;
};

using Chance = std::minstd_rand;

/// -1..1.
float Draw(Chance& chance) { return float(chance()) * (2.0f / float(Chance::max())) - 1; }

/// The strength of a layer that beats.
class Beats
{
public:
    /// `left` are the seconds until the layer begins again, or infinity: the last beat of a loop ends with it.
    float Run(const SoundLayer& layer, float left, Chance& chance)
    {
        if (layer.beats <= 0)
            return 1;
        _left -= Step;
        if (_left <= 0)
            Begin(layer, left, chance);
        const float passed = 1 - _left / _length;
        if (passed < layer.rise)
            return _strength * passed / layer.rise;
        const float rest = (1 - passed) / (1 - layer.rise);
        return _strength * rest * rest;
    }

private:
    void Begin(const SoundLayer& layer, float left, Chance& chance)
    {
        _length = (1 + 0.8f * layer.scatter * Draw(chance)) / layer.beats;
        if (left < _length + 0.5f / layer.beats)
        {
            _length = left;
            _left = 0;
        }
        _left += _length;
        _strength = 1 - 0.5f * layer.scatter * (1 + Draw(chance));
        if (layer.rests <= 0)
            return;
        if (_phrase-- == 0)
        {
            constexpr float LongestPhrase = 20;
            _isResting = !_isResting;
            const float share = _isResting ? layer.rests : 1 - layer.rests;
            _phrase = int(LongestPhrase * share * (0.75f + 0.25f * Draw(chance)));
        }
        if (_isResting)
            _strength = 0;
    }

    float _left = 0;
    float _length = 1;
    float _strength = 1;
    int _phrase = 0;
    bool _isResting = true;
};

float Sample(Wave wave, float phase, Chance& chance)
{
    switch (wave)
    {
    case Wave::Sine: return std::sin(2 * Pi * phase);
    case Wave::Saw: return 2 * phase - 1;
    case Wave::Noise: break;
    }
    return Draw(chance);
}

float Strength(const SoundLayer& layer, float time)
{
    const float risen = time - layer.delay;
    if (risen < layer.attack)
        return risen > 0 ? risen / layer.attack : 0;
    const float faded = risen - layer.attack - layer.hold;
    if (faded <= 0)
        return 1;
    // Things ring out fast at first, then slowly.
    const float rest = std::max(1 - faded / layer.fade, 0.0f);
    return rest * rest * rest;
}

/// Slides sound even when they multiply, not when they add.
float Slide(float from, float to, float share) { return to > 0 ? from * std::pow(to / from, share) : from; }

void AddLayer(SoundLayer layer, bool loops, unsigned seed, std::vector<float>& samples)
{
    const float length = float(samples.size()) * Step;
    if (loops)
    {
        // Whole cycles and beats meet at the ends.
        layer.frequency = std::max(std::round(layer.frequency * length), 1.0f) / length;
        layer.beats = std::round(layer.beats * length) / length;
        layer.frequencyEnd = layer.cutoffEnd = 0;
    }
    const std::size_t first = loops ? 0 : std::size_t(layer.delay * SampleRate);
    const std::size_t end = loops ? samples.size() : std::min(samples.size(), std::size_t(layer.length() * SampleRate));
    Filter filter;
    double phase = 0;
    // The filter of a loop still rings from its end when it begins: the second round is the one to keep.
    for (int round = loops ? 0 : 1; round < 2; ++round)
    {
        Chance chance(seed);
        Beats beats;
        float frequency = layer.frequency;
        for (std::size_t i = first; i < end; ++i)
        {
            constexpr std::size_t SamplesBetweenSettings = 32;
            if ((i - first) % SamplesBetweenSettings == 0)
            {
                const float share = float(i - first) / float(end - first);
                frequency = Slide(layer.frequency, layer.frequencyEnd, share);
                filter.Set(Slide(layer.cutoff, layer.cutoffEnd, share), layer.sharpness);
            }
            const float raw = Sample(layer.wave, float(phase), chance) *
                              beats.Run(layer, loops ? float(end - i) * Step : Endless, chance);
            const float sample = filter.Run(layer.filter, raw) * layer.volume;
            if (round == 1)
                samples[i] += loops ? sample : sample * Strength(layer, float(i) * Step);
            phase += double(frequency) / SampleRate;
            phase -= std::floor(phase);
        }
    }
}

} // namespace

std::vector<float> Synthesise(const std::vector<SoundLayer>& layers, float length, bool loops, float peak,
                              unsigned seed)
{
    std::vector<float> samples(std::size_t(std::ceil(length * SampleRate)));
    for (const SoundLayer& layer : layers)
        AddLayer(layer, loops, ++seed, samples);

    float loudest = 0;
    for (const float sample : samples)
        loudest = std::max(loudest, std::fabs(sample));
    for (float& sample : samples)
        sample *= loudest > 0 ? peak / loudest : 0;
    return samples;
}

REFLECT_FIELDS(SoundLayer, wave, volume, delay, attack, hold, fade, frequency, frequencyEnd, filter, cutoff, cutoffEnd,
               sharpness, beats, scatter, rise, rests)

} // namespace platform
