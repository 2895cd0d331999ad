#pragma once

#include "core/names.h"
#include "platform/base/math.h"
#include "platform/base/random.h"
#include "platform/data/reflection.h"

namespace game
{

/// A range in settings, both ends included.
struct MinMaxValue
{
    REFLECTED(MinMaxValue)
    float min = 0;
    float max = 0;

    /// Cut toward zero.
    int minInt() const { return ToInt(min); }
    int maxInt() const { return ToInt(max); }
    float Random(platform::Random& random) const { return random.Float(min, max); }
    int RandomInt(platform::Random& random) const { return random.Int(minInt(), maxInt()); }
};

} // namespace game
