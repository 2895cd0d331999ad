/*
 * Switches asset loading to high priority on the first Fast and back once Performance has matched
 * every one.
 */
#include "core/start/loading_priority_provider.h"

#include "platform/data/assets.h"

namespace game
{

void LoadingPriorityProvider::Fast()
{
    ++_fastCounter;
    if (_isFast)
        return;
    _isFast = true;
    _assets.SetPriority(LoadPriority::High);
    OnFastModeEvent.Raise();
}

void LoadingPriorityProvider::Performance()
{
    if (--_fastCounter > 0)
        return;
    // An unmatched call gives -1, reset here.
    _fastCounter = 0;
    _isFast = false;
    _assets.SetPriority(LoadPriority::BelowNormal);
    OnPerformantModeEvent.Raise();
}

} // namespace game
