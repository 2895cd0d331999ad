/*
 * Passes on the first low-memory signal and drops later ones, since nothing here resets the flag.
 */
#include "core/start/memory_observer_provider.h"

#include "platform/base/process.h"

namespace game
{

void MemoryObserverProvider::AddListeners()
{
    _listeners.Add(_process.OnLowMemory(), this, &MemoryObserverProvider::OnLowMemory);
}

void MemoryObserverProvider::OnLowMemory()
{
    if (_isLowMemory)
        return;
    _isLowMemory = true;
    OnLowMemoryEvent.Raise();
}

} // namespace game
