#pragma once

#include "core/names.h"
#include "platform/base/events.h"

namespace platform
{
class Process;
}

namespace game
{

/// Turns the system's low-memory signal into an event that comes once.
class MemoryObserverProvider
{
public:
    explicit MemoryObserverProvider(Process& process) : _process(process) {}

    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    bool IsLowMemory() const { return _isLowMemory; }

    Event<> OnLowMemoryEvent;

private:
    void OnLowMemory();

    Process& _process;
    bool _isLowMemory = false;
    Subscriptions _listeners;
};

} // namespace game
