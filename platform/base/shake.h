#pragma once

#include "platform/base/math.h"

namespace platform
{

/// How far a shake swings on each axis, in shares of its strength, when this share of its time is over.
inline Vector3 ShakeAt(float share)
{
    // Three swings that never fall together look like chance and still repeat in tests.
    return Vector3{std::sin(share * 47), std::sin(share * 59 + 1), std::sin(share * 53 + 2)} * (1 - share);
}

} // namespace platform
