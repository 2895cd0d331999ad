#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace game
{

/// What was heard, as pairs of samples, left and right.
class Recording
{
public:
    void Add(const std::vector<float>& samples) { _samples.insert(_samples.end(), samples.begin(), samples.end()); }
    /// As a WAV file; false when it could not be written.
    bool Write(const std::filesystem::path& file) const;
    /// Loudness of each second and of its loudest 50 ms, in LUFS, and the highest peak.
    std::string Loudness() const;

private:
    std::vector<float> _samples;
};

} // namespace game
