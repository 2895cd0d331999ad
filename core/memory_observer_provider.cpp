/*
 * Turns the process's low memory signal into an event of its own, and drops further signals while
 * the flag is set.
 */
#include "core/memory_observer_provider.h"

#include "platform/process.h"

namespace game
{

void MemoryObserverProvider::AddListeners() { _process.OnLowMemory().Add(this, &MemoryObserverProvider::OnLowMemory); }

void MemoryObserverProvider::RemoveListeners()
{
    _process.OnLowMemory().Remove(this, &MemoryObserverProvider::OnLowMemory);
}

void MemoryObserverProvider::OnLowMemory()
{
    if (_isLowMemory)
        return;
    // Set before raising, so a signal during the event is dropped too.
    _isLowMemory = true;
    OnLowMemoryEvent.Raise();
}

} // namespace game
