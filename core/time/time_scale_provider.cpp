/*
 * Counts pauses, so that nested ones need as many Play calls before the time runs again.
 */
#include "core/time/time_scale_provider.h"

#include "platform/base/clock.h"

#include <algorithm>

namespace game
{

void TimeScaleProvider::Pause()
{
    OnBeforePauseEvent.Raise();
    _clock.SetTimeScale(0);
    OnPauseEvent.Raise();
    ++_pausesCount;
}

void TimeScaleProvider::Play()
{
    // A surplus Play stays at 0 and raises OnPlayEvent again.
    _pausesCount = std::max(_pausesCount - 1, 0);
    if (_pausesCount > 0)
        return;
    _clock.SetTimeScale(1);
    OnPlayEvent.Raise();
}

} // namespace game
