#pragma once

#include "platform/base/life.h"

#include <array>
#include <concepts>
#include <cstddef>
#include <cstring>
#include <functional>
#include <memory>
#include <vector>

namespace platform
{

/// Who listens with which operation, so that a listener can be removed by naming both again.
struct ListenerKey
{
    const void* listener = nullptr;
    std::array<std::byte, 16> operation{};

    template <class Operation>
    static ListenerKey Of(const void* listener, Operation operation)
    {
        static_assert(sizeof(operation) <= 16);
        ListenerKey key{listener};
        std::memcpy(key.operation.data(), &operation, sizeof(operation));
        return key;
    }
    bool operator==(const ListenerKey&) const = default;
};

/// Listeners that know when they end (scene components, objects with an OwnLife) are dropped from then on.
template <class T>
concept HasLife = requires(const T& listener) {
    { listener.life() } -> std::convertible_to<const Life&>;
};

template <class T>
Life LifeOf(const T& listener)
{
    if constexpr (HasLife<T>)
        return listener.life();
    else
        return {};
}

namespace detail
{

struct Listener
{
    ListenerKey key;
    Life life;
    bool mortal = false;
    bool removed = false;

    virtual ~Listener() = default;
    bool gone() const { return removed || (mortal && !life.alive()); }
};

/// The listeners of one event. Lives on while somebody walks it, also without its event.
class ListenerList
{
public:
    std::vector<std::unique_ptr<Listener>> listeners;
    int walks = 0;
    int references = 1;
    bool hasGone = false;

    void Remove(Listener& listener);
    void Sweep();
    void Release();
};

/// Keeps the list and its listeners in place while they are called.
class Walk
{
public:
    explicit Walk(ListenerList& list) : _list(list)
    {
        ++list.walks;
        ++list.references;
    }
    ~Walk()
    {
        if (--_list.walks == 0 && _list.hasGone)
            _list.Sweep();
        _list.Release();
    }

private:
    ListenerList& _list;
};

} // namespace detail

/// Ends one entry of an event's list when it goes out of scope; an event that is gone already is no harm.
class [[nodiscard]] Subscription
{
public:
    Subscription() = default;
    Subscription(detail::ListenerList& list, detail::Listener& listener) : _list(&list), _listener(&listener)
    {
        ++list.references;
    }
    Subscription(Subscription&& other) noexcept
        : _list(std::exchange(other._list, nullptr)), _listener(std::exchange(other._listener, nullptr))
    {
    }
    Subscription& operator=(Subscription&& other) noexcept
    {
        if (this != &other)
        {
            End();
            _list = std::exchange(other._list, nullptr);
            _listener = std::exchange(other._listener, nullptr);
        }
        return *this;
    }
    ~Subscription() { End(); }

    void End();

private:
    detail::ListenerList* _list = nullptr;
    detail::Listener* _listener = nullptr;
};

/// An event as its listeners see it: they come and go, but only the owner of the Event raises it.
///
/// Listeners are called in order of subscription. A raise walks the list as it stood when it began: who is
/// removed or dies meanwhile is skipped, who is added waits for the next raise.
template <class... Args>
class EventView
{
public:
    EventView(const EventView&) = delete;
    EventView& operator=(const EventView&) = delete;

    /// Listens until Remove, or until the listener's life ends. Added twice, it runs twice.
    template <class T, class Result, class Base, class... Taken>
    void Add(T* listener, Result (Base::*operation)(Taken...))
    {
        Append([listener, operation](Args... args) { (listener->*operation)(args...); },
               ListenerKey::Of(listener, operation), LifeOf(*listener), HasLife<T>);
    }
    /// Takes away the latest entry of this listener and operation, if there is one.
    template <class T, class Result, class Base, class... Taken>
    void Remove(T* listener, Result (Base::*operation)(Taken...))
    {
        if (!_list)
            return;
        const ListenerKey key = ListenerKey::Of(listener, operation);
        for (auto entry = _list->listeners.rbegin(); entry != _list->listeners.rend(); ++entry)
        {
            if ((*entry)->key == key && !(*entry)->removed)
                return _list->Remove(**entry);
        }
    }
    /// Listens for as long as the subscription is kept.
    Subscription Subscribe(std::function<void(Args...)> call)
    {
        detail::Listener& listener = Append(std::move(call), {}, {}, false);
        return {*_list, listener};
    }
    /// Listens for as long as `life` lasts.
    void AddFor(const Life& life, std::function<void(Args...)> call) { Append(std::move(call), {}, life, true); }

    bool HasListeners() const
    {
        if (_list)
        {
            for (const auto& listener : _list->listeners)
            {
                if (!listener->gone())
                    return true;
            }
        }
        return false;
    }

protected:
    EventView() = default;
    ~EventView()
    {
        if (!_list)
            return;
        // A raise that is under way still calls the rest, so the entries stay until it is over.
        _list->Release();
    }

    struct Entry : detail::Listener
    {
        std::function<void(Args...)> call;
    };

    /// Calls the listeners in order. An exception of one stops the rest and reaches the raiser.
    void Raise(Args... args)
    {
        detail::ListenerList* const list = _list;
        if (!list || list->listeners.empty())
            return;
        // The event itself may be destroyed by a listener: only the list is touched from here on.
        detail::Walk walk(*list);
        const std::size_t count = list->listeners.size();
        for (std::size_t i = 0; i < count; ++i)
        {
            detail::Listener& listener = *list->listeners[i];
            if (!listener.gone())
                static_cast<Entry&>(listener).call(args...);
            else
                list->hasGone = true;
        }
    }

    detail::Listener& Append(std::function<void(Args...)> call, ListenerKey key, Life life, bool mortal)
    {
        if (!_list)
            _list = new detail::ListenerList;
        auto entry = std::make_unique<Entry>();
        entry->call = std::move(call);
        entry->key = key;
        entry->life = std::move(life);
        entry->mortal = mortal;
        return *_list->listeners.emplace_back(std::move(entry));
    }

    detail::ListenerList* _list = nullptr;
};

/// An event that anybody who holds it may raise.
template <class... Args>
class Event : public EventView<Args...>
{
public:
    using EventView<Args...>::Raise;
};

/// An event in plain sight that only its owner raises.
template <class Owner, class... Args>
class OwnedEvent : public EventView<Args...>
{
    friend Owner;
    using EventView<Args...>::Raise;
};

/// The listeners that an object has added elsewhere; they end together, at the latest with the object.
class Subscriptions
{
public:
    template <class... Args, class T, class Result, class Base, class... Taken>
    void Add(EventView<Args...>& event, T* listener, Result (Base::*operation)(Taken...))
    {
        _all.push_back(event.Subscribe([listener, operation](Args... args) { (listener->*operation)(args...); }));
    }
    void Add(Subscription subscription) { _all.push_back(std::move(subscription)); }
    void Clear() { _all.clear(); }

private:
    std::vector<Subscription> _all;
};

} // namespace platform
