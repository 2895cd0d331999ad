#pragma once

#include "platform/math.h"

#include <array>
#include <cstdint>
#include <deque>
#include <optional>
#include <random>
#include <string>

namespace platform
{

/// The one random source of a game, seeded by the system at start or by a value. Tests may queue the results of
/// the next draws; every call takes exactly one.
class Random
{
public:
    explicit Random(std::optional<std::uint64_t> seed = std::nullopt);

    /// Both ends are possible.
    float Float(float from, float to);
    /// In [0, count); 0 for an empty range.
    int Index(int count);
    /// Both ends are possible.
    int Int(int from, int to);
    /// In the disc of radius 1.
    Vector2 InDisc();
    /// In the ball of radius 1.
    Vector3 InBall();
    Quaternion Rotation();
    std::array<std::uint8_t, 16> Bytes();
    /// Sixteen bytes as 32 lower-case hexadecimal digits.
    std::string Id();

    /// The share of its range, 0 to 1, that one of the next calls gives.
    void Queue(double share) { _queued.push_back(share); }

private:
    /// In [0, 1].
    double Share();

    std::mt19937_64 _source;
    std::deque<double> _queued;
};

} // namespace platform
