#include "platform/base/curve.h"

#include <algorithm>

namespace platform
{
namespace
{

/// The slope at a key between two stretches: flat on a peak, else nearer to the gentler side.
float SmoothSlope(float before, float after) { return before * after > 0 ? 2 * before * after / (before + after) : 0; }

/// Between a key and the next; `read` takes a number from a key.
template <class Key, class Read>
float Between(const std::vector<Key>& keys, std::size_t at, float time, Read read)
{
    const auto slope = [&](std::size_t i) {
        const float length = keys[i + 1].time - keys[i].time;
        return length > 0 ? (read(keys[i + 1]) - read(keys[i])) / length : 0;
    };
    const Key& from = keys[at];
    const Key& to = keys[at + 1];
    const float own = slope(at);
    float leaving = own;
    if (from.out == KeyShape::Smooth)
        leaving = at > 0 ? SmoothSlope(slope(at - 1), own) : 0;
    float reaching = own;
    if (to.in == KeyShape::Smooth)
        reaching = at + 2 < keys.size() ? SmoothSlope(own, slope(at + 1)) : 0;

    const float length = to.time - from.time;
    const float share = (time - from.time) / length;
    const float rest = 1 - share;
    return read(from) * (1 + 2 * share) * rest * rest + read(to) * (3 - 2 * share) * share * share +
           length * share * rest * (leaving * rest - reaching * share);
}

/// The last key at or before the time, or the number of keys when the time lies outside of them.
template <class Key>
std::size_t Before(const std::vector<Key>& keys, float time)
{
    const auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
    return next == keys.begin() || next == keys.end() ? keys.size() : std::size_t(next - keys.begin()) - 1;
}

template <class Key>
auto Outside(const std::vector<Key>& keys, float time)
{
    if (keys.empty())
        return decltype(Key::value)();
    return time < keys.front().time ? keys.front().value : keys.back().value;
}

} // namespace

float Evaluate(const std::vector<CurveKey>& keys, float time)
{
    const std::size_t at = Before(keys, time);
    return at < keys.size() ? Between(
                                  keys, at, time, [](const CurveKey& key) { return key.value; })
                            : Outside(keys, time);
}

Vector3 Evaluate(const std::vector<VectorKey>& keys, float time)
{
    const std::size_t at = Before(keys, time);
    if (at == keys.size())
        return Outside(keys, time);
    return {Between(keys, at, time, [](const VectorKey& key) { return key.value.x; }),
            Between(keys, at, time, [](const VectorKey& key) { return key.value.y; }),
            Between(keys, at, time, [](const VectorKey& key) { return key.value.z; })};
}

REFLECT_FIELDS(CurveKey, time, value, in, out)
REFLECT_FIELDS(VectorKey, time, value, in, out)
REFLECT_FIELDS(Curve, keys)

} // namespace platform
