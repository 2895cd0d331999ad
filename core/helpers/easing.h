#pragma once

#include "core/names.h"
#include "platform/base/tweens.h"

#include <cmath>

namespace game
{

/// Curves as data names them.
ENUMERATION(EasingName, EaseLinear, EaseIn, EaseInStrong, EaseOut, EaseOutStrong, EaseInOut, EaseInOutStrong,
            EaseInBack, EaseOutBack, EaseInOutBack, EaseSpring, EaseBounce, EaseWobble)

class EasingMap
{
public:
    /// Ease-in-out for a name without a curve.
    static Ease GetEasing(EasingName name);
};

class EasingFunctions
{
public:
    static float InExpo(float t) { return std::exp2(10 * (t - 1)); }
    static float OutExpo(float t) { return 1 - std::exp2(-10 * t); }
};

} // namespace game
