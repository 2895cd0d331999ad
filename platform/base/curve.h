#pragma once

#include "platform/data/reflection.h"

#include <vector>

namespace platform
{

/// How a curve leaves or reaches a key: without a bend, or straight on.
ENUMERATION(KeyShape, Smooth, Linear)

struct CurveKey
{
    REFLECTED(CurveKey)
    float time = 0;
    float value = 0;
    KeyShape in = KeyShape::Smooth;
    KeyShape out = KeyShape::Smooth;
};

struct VectorKey
{
    REFLECTED(VectorKey)
    float time = 0;
    Vector3 value;
    KeyShape in = KeyShape::Smooth;
    KeyShape out = KeyShape::Smooth;
};

/// The value at a time between keys, which stand in order of time. Before the first and after the last key it holds;
/// it never swings beyond the keys on both sides.
float Evaluate(const std::vector<CurveKey>& keys, float time);
Vector3 Evaluate(const std::vector<VectorKey>& keys, float time);

/// A value over time, drawn by hand.
struct Curve
{
    REFLECTED(Curve)
    std::vector<CurveKey> keys;

    float Evaluate(float time) const { return platform::Evaluate(keys, time); }
    /// The time of the last key.
    float length() const { return keys.empty() ? 0 : keys.back().time; }
};

} // namespace platform
