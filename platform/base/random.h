#pragma once

#include "platform/base/math.h"

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <variant>
#include <vector>

namespace platform
{

/// The one random source of a game, seeded by the system at start or by a value. Tests may queue the results of the
/// next draws: every call takes exactly one.
///
///     random.Queue(12.5);
///     random.Queue(3);
///     random.Float(10, 20); // 12.5
///     random.Index(8);      // 3
class Random
{
public:
    using Bytes16 = std::array<std::uint8_t, 16>;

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
    Bytes16 Bytes();
    /// Sixteen bytes as 32 lower-case hexadecimal digits.
    std::string Id();

    /// A call that asks for another kind of result than the next one queued throws std::bad_variant_access.
    void Queue(double number) { _queued.push_back(number); }
    void Queue(Vector2 point) { _queued.push_back(point); }
    void Queue(Vector3 point) { _queued.push_back(point); }
    void Queue(Quaternion rotation) { _queued.push_back(rotation); }
    void Queue(const Bytes16& bytes) { _queued.push_back(bytes); }

private:
    std::uint64_t Next();
    /// In [0, 1).
    double Share() { return double(Next() >> 11) * 0x1p-53; }
    /// In [-1, 1).
    float Signed() { return float(Next() >> 40) * 0x1p-23f - 1; }
    template <class Result>
    std::optional<Result> TakeQueued();

    std::array<std::uint64_t, 4> _state;
    std::vector<std::variant<double, Vector2, Vector3, Quaternion, Bytes16>> _queued;
};

} // namespace platform
