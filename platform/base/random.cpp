/*
 * Draws numbers, points, rotations and ids from 256 bits of state, which Next moves on. A public
 * draw first looks into the queue and returns an entry as it stands, neither fitted to the asked
 * range nor moving the state. Otherwise it scales Share or Signed, or takes whole words from Next.
 */
#include "platform/base/random.h"

#include <bit>
#include <cmath>
#include <random>
#include <utility>

namespace platform
{

Random::Random(std::optional<std::uint64_t> seed)
{
    std::random_device device;
    for (std::uint64_t& word : _state)
    {
        if (!seed)
        {
            word = std::uint64_t(device()) << 32 | device();
            continue;
        }
        // Neighbouring seeds must not give like states, and the state must not be all zeros.
        *seed += 0x9E3779B97F4A7C15;
        // Each step can be undone, so the four different counter values give four different words,
        // and at most one of them is zero.
        word = (*seed ^ *seed >> 30) * 0xBF58476D1CE4E5B9;
        word = (word ^ word >> 27) * 0x94D049BB133111EB;
        word ^= word >> 31;
    }
}

/// The generator xoshiro256**: four words of state, so that ids made on many machines do not meet.
std::uint64_t Random::Next()
{
    auto& [a, b, c, d] = _state;
    // Taken from the state before it moves. The lines below depend on their order, as each uses
    // words already changed.
    const std::uint64_t result = std::rotl(b * 5, 7) * 9;
    const std::uint64_t shifted = b << 17;
    c ^= a;
    d ^= b;
    b ^= c;
    a ^= d;
    c ^= shifted;
    d = std::rotl(d, 45);
    return result;
}

template <class Result>
std::optional<Result> Random::TakeQueued()
{
    if (_queued.empty())
        return std::nullopt;
    // Throws before the erase when the kind is wrong, so the entry stays at the front.
    const Result result = std::get<Result>(_queued.front());
    _queued.erase(_queued.begin());
    return result;
}

float Random::Float(float from, float to)
{
    if (const auto queued = TakeQueued<double>())
        return float(*queued);
    // The largest value of Share; dividing by it stretches the range to 1 inclusive, which makes
    // `to` reachable.
    constexpr double Last = 1 - 0x1p-53;
    return float(std::lerp(double(from), double(to), Share() / Last));
}

int Random::Index(int count)
{
    if (const auto queued = TakeQueued<double>())
        return int(*queued);
    return count > 0 ? int(Share() * count) : 0;
}

int Random::Int(int from, int to)
{
    if (const auto queued = TakeQueued<double>())
        return int(*queued);
    if (to < from)
        std::swap(from, to);
    // For 1 to 6 the factor is 6, so a share of 0.99 gives 1 + 5 = 6. Double and 64 bits keep the
    // full range of int from overflowing.
    return int(from + std::int64_t(Share() * (double(to) - from + 1)));
}

// The points are drawn from the box around until one lies within.

Vector2 Random::InDisc()
{
    if (const auto queued = TakeQueued<Vector2>())
        return *queued;
    Vector2 point;
    do
        point = {Signed(), Signed()};
    while (LengthSquared(point) > 1);
    return point;
}

Vector3 Random::InBall()
{
    if (const auto queued = TakeQueued<Vector3>())
        return *queued;
    Vector3 point;
    do
        point = {Signed(), Signed(), Signed()};
    while (LengthSquared(point) > 1);
    return point;
}

Quaternion Random::Rotation()
{
    if (const auto queued = TakeQueued<Quaternion>())
        return *queued;
    Quaternion rotation;
    // Corners of the box would favour some directions; without them, scaling to length 1 leaves
    // all rotations equally likely.
    do
        rotation = {Signed(), Signed(), Signed(), Signed()};
    while (Dot(rotation, rotation) > 1);
    return Normalized(rotation);
}

Random::Bytes16 Random::Bytes()
{
    if (const auto queued = TakeQueued<Bytes16>())
        return *queued;
    return std::bit_cast<Bytes16>(std::array{Next(), Next()});
}

std::string Random::Id()
{
    constexpr const char* Digits = "0123456789abcdef";
    std::string id;
    for (const std::uint8_t byte : Bytes())
    {
        id += Digits[byte >> 4];
        id += Digits[byte & 15];
    }
    return id;
}

} // namespace platform
