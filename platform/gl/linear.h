#pragma once

#include "platform/base/math.h"

#include <cmath>

namespace platform
{

/// As light, in which shaders reckon; screens and data are given the power of 1 / 2.2.
inline Vector3 Linear(Color color, float factor = 1)
{
    return Vector3{std::pow(color.r, 2.2f), std::pow(color.g, 2.2f), std::pow(color.b, 2.2f)} * factor;
}

} // namespace platform
