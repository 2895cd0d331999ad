#include "platform/base/events.h"

#include <algorithm>

namespace platform
{
namespace detail
{

void ListenerList::Remove(Listener& listener)
{
    listener.removed = true;
    hasGone = true;
    if (walks == 0)
        Sweep();
}

void ListenerList::Sweep()
{
    hasGone = false;
    // What a listener holds may itself remove listeners when it is freed: take the gone ones out first.
    std::vector<std::unique_ptr<Listener>> gone;
    auto kept = listeners.begin();
    for (auto& listener : listeners)
    {
        if (listener->gone())
            gone.push_back(std::move(listener));
        else
            std::swap(*kept++, listener);
    }
    listeners.erase(kept, listeners.end());
}

void ListenerList::Release()
{
    if (--references == 0)
        delete this;
}

} // namespace detail

void Subscription::End()
{
    if (!_list)
        return;
    detail::ListenerList* const list = std::exchange(_list, nullptr);
    detail::Listener* const listener = std::exchange(_listener, nullptr);
    list->Remove(*listener);
    list->Release();
}

} // namespace platform
