#pragma once

#include "core/names.h"
#include "platform/base/clock.h"
#include "platform/base/routines.h"

namespace game
{

/// Waits whether the game's time runs or stands, as it does behind an open screen.
inline Wait RealSeconds(const Clock& clock, double seconds)
{
    return Until([&clock, end = clock.exactUnscaledTime() + seconds] { return clock.exactUnscaledTime() >= end; });
}

} // namespace game
