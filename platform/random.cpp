#include "platform/random.h"

#include <algorithm>

namespace platform
{

Random::Random(std::optional<std::uint64_t> seed)
{
    if (seed)
    {
        _source.seed(*seed);
        return;
    }
    std::random_device device;
    std::seed_seq entropy{device(), device(), device(), device(), device(), device(), device(), device()};
    _source.seed(entropy);
}

double Random::Share()
{
    if (!_queued.empty())
    {
        const double share = _queued.front();
        _queued.pop_front();
        return share;
    }
    return double(_source() >> 11) / double((std::uint64_t(1) << 53) - 1);
}

float Random::Float(float from, float to)
{
    return std::clamp(float(double(from) + (double(to) - double(from)) * Share()), std::min(from, to),
                      std::max(from, to));
}

int Random::Index(int count)
{
    const double share = Share();
    return count > 0 ? std::min(int(share * count), count - 1) : 0;
}

int Random::Int(int from, int to)
{
    const std::int64_t count = std::int64_t(to) - from + 1;
    return int(from + std::min(std::int64_t(Share() * double(count)), count - 1));
}

Vector2 Random::InDisc()
{
    const float radius = std::sqrt(float(Share()));
    const float angle = float(double(_source() >> 11) * 0x1p-53) * 2 * Pi;
    return {radius * std::cos(angle), radius * std::sin(angle)};
}

Vector3 Random::InBall()
{
    return Rotation() * Vector3{0, 0, std::cbrt(float(double(_source() >> 11) * 0x1p-53))};
}

Quaternion Random::Rotation()
{
    // Uniform over all rotations.
    const float u = float(Share());
    const float v = float(double(_source() >> 11) * 0x1p-53) * 2 * Pi;
    const float w = float(double(_source() >> 11) * 0x1p-53) * 2 * Pi;
    const float a = std::sqrt(1 - u);
    const float b = std::sqrt(u);
    return {a * std::sin(v), a * std::cos(v), b * std::sin(w), b * std::cos(w)};
}

std::array<std::uint8_t, 16> Random::Bytes()
{
    std::array<std::uint8_t, 16> bytes;
    for (std::uint8_t& byte : bytes)
        byte = std::uint8_t(_source() >> 56);
    return bytes;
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
