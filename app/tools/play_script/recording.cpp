/*
 * Turns recorded sound into a WAV file or into a text about its loudness. Both read the same row
 * of samples, in which left and right alternate, and leave it unchanged. Loudness sends each
 * channel through an Ear of its own, gathers the energy in parts of 50 ms and makes one pair of
 * figures out of twenty parts.
 */
#include "app/tools/play_script/recording.h"

#include "core/names.h"
#include "platform/base/files.h"
#include "platform/base/math.h"
#include "platform/sound/synthesis.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <cstdio>

namespace game
{

namespace
{

/// Lets the ear's frequencies through, as broadcasters measure loudness (ITU-R BS.1770).
class Ear
{
public:
    // Both filters remember earlier samples, so an Ear must get one channel only, in order and
    // without gaps.
    double Run(double sample) { return _rumble.Run(_head.Run(sample)); }

private:
    struct Filter
    {
        // Weights of the newest and the two earlier inputs; `out` holds those of the two earlier
        // results. Make divides all by `scale`, so the weight of the result itself is 1 and isn't
        // stored.
        std::array<double, 3> in;
        std::array<double, 2> out;
        double first = 0;
        double second = 0;

        double Run(double sample)
        {
            const double result = in[0] * sample + first;
            first = in[1] * sample - out[0] * result + second;
            second = in[2] * sample - out[1] * result;
            return result;
        }
    };
    /// `high`, `middle` and 1 are the gains above, at and below the corner.
    static Filter Make(double corner, double quality, double high, double middle, double low)
    {
        // The tangent makes up for the way this digital form bends frequencies, so that the corner
        // lies where it was asked for.
        const double k = std::tan(std::numbers::pi * corner / SampleRate);
        const double scale = 1 + k / quality + k * k;
        return {{(high + middle * k / quality + low * k * k) / scale, 2 * (low * k * k - high) / scale,
                 (high - middle * k / quality + low * k * k) / scale},
                {2 * (k * k - 1) / scale, (1 - k / quality + k * k) / scale}};
    }

    // Raises what lies above the corner by about 4 dB, as 20 * log10(1.5849) = 4, and leaves the
    // low tones alone.
    Filter _head = Make(1681.97, 0.7072, 1.5849, 1.2587, 1);
    // Gains of 1, 0 and 0 let only what lies above the corner through.
    Filter _rumble = Make(38.135, 0.5003, 1, 0, 0);
};

// Lowest byte first, as WAV wants it, whatever the machine's own order: 258 in two bytes becomes
// 2, 1.
void AddNumber(std::string& text, std::uint32_t number, int bytes)
{
    for (int i = 0; i < bytes; ++i)
        text += char(number >> (8 * i) & 255);
}

} // namespace

bool Recording::Write(const std::filesystem::path& file) const
{
    constexpr std::uint32_t Channels = 2;
    constexpr std::uint32_t SampleSize = 2;
    const auto size = std::uint32_t(_samples.size()) * SampleSize;
    std::string wave = "RIFF";
    // The size leaves out the first 8 bytes: 4 for WAVE, 24 for the format and 8 for the head of
    // the data make 36.
    AddNumber(wave, 36 + size, 4);
    wave += "WAVEfmt ";
    AddNumber(wave, 16, 4);
    // Format 1 is plain uncompressed samples.
    AddNumber(wave, 1, 2);
    AddNumber(wave, Channels, 2);
    AddNumber(wave, SampleRate, 4);
    AddNumber(wave, SampleRate * Channels * SampleSize, 4);
    AddNumber(wave, Channels * SampleSize, 2);
    AddNumber(wave, SampleSize * 8, 2);
    wave += "data";
    AddNumber(wave, size, 4);
    // A sample of 1.5 is cut to 32767; uncut, its two lower bytes would read as a negative number.
    // Negative samples keep their sign, since the lower bytes are the same in two's complement.
    for (const float sample : _samples)
        AddNumber(wave, std::uint32_t(std::lround(Clamp(sample, -1, 1) * 32767)), SampleSize);
    return WriteFileSafely(file, wave);
}

std::string Recording::Loudness() const
{
    constexpr std::size_t Short = SampleRate / 20;
    constexpr std::size_t ShortsInSecond = 20;
    constexpr std::size_t SecondsInLine = 10;
    // The tiny addend keeps silence from the logarithm of zero; it comes out as -99.
    const auto loudness = [](double energy) { return std::max(-0.691 + 10 * std::log10(energy + 1e-10), -99.0); };
    std::array<Ear, 2> ears;
    std::string text;
    double peak = 0;
    double loudest = 0;
    double second = 0;
    // Sound at the end that doesn't fill 50 ms is left out.
    for (std::size_t part = 0; (part + 1) * Short * 2 <= _samples.size(); ++part)
    {
        double energy = 0;
        for (std::size_t i = part * Short * 2; i < (part + 1) * Short * 2; ++i)
        {
            const double heard = ears[i % 2].Run(double(_samples[i]));
            // Gives the mean square of each channel, and the sum of both.
            energy += heard * heard / Short;
            peak = std::max(peak, std::fabs(double(_samples[i])));
        }
        loudest = std::max(loudest, energy);
        second += energy / ShortsInSecond;
        // A last second that isn't full gets no figures, though its full parts still count for the
        // peak.
        if ((part + 1) % ShortsInSecond != 0)
            continue;
        std::array<char, 40> one;
        const std::size_t number = part / ShortsInSecond;
        if (number % SecondsInLine == 0)
        {
            std::snprintf(one.data(), one.size(), "\n  %3d s:", int(number));
            text += one.data();
        }
        std::snprintf(one.data(), one.size(), " %4.0f/%.0f", loudness(second), loudness(loudest));
        text += one.data();
        // The ears and the peak go on across seconds; fresh filters would disturb the start of
        // each one.
        loudest = second = 0;
    }
    // Measured before the filters: a peak of 0.5 gives -6 dB, silence -200.
    return "peak " + std::to_string(int(std::lround(20 * std::log10(peak + 1e-10)))) + " dB" + text;
}

} // namespace game
