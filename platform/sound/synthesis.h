#pragma once

#include "platform/data/reflection.h"

#include <vector>

namespace platform
{

ENUMERATION(Wave, Sine, Saw, Noise)

ENUMERATION(SoundFilter, None, LowPass, BandPass)

/// A tone or noise that makes up a sound together with others. Times are in seconds, frequencies in hertz;
/// where a second frequency is given, the layer slides there over its whole time.
struct SoundLayer
{
    REFLECTED(SoundLayer)
    Wave wave = Wave::Noise;
    float volume = 1;

    // Silence, rise, full strength, fading.
    float delay = 0;
    float attack = 0.002f;
    float hold = 0;
    float fade = 0.1f;

    /// Of a tone.
    float frequency = 440;
    float frequencyEnd = 0;

    SoundFilter filter = SoundFilter::None;
    float cutoff = 1000;
    float cutoffEnd = 0;
    /// 0.7 is even; higher values let the cutoff ring.
    float sharpness = 0.7f;

    /// Breaks the layer into so many beats a second: the strokes of an engine, the grains of gravel.
    float beats = 0;
    /// 0..1: how uneven they are in time and strength.
    float scatter = 0;
    /// Share of each beat in which it grows, as the swell of the sea does.
    float rise = 0;
    /// Share of the beats that stay away, some at a time, as crickets fall silent.
    float rests = 0;

    float length() const { return delay + attack + hold + fade; }
};

inline constexpr int SampleRate = 44100;

/// The layers as one channel of samples, the loudest of which reaches `peak`. A loop sounds steadily, without
/// the layers' times and slides, and its end runs into its beginning. The seed varies the noise.
std::vector<float> Synthesise(const std::vector<SoundLayer>& layers, float length, bool loops, float peak,
                              unsigned seed);

} // namespace platform
