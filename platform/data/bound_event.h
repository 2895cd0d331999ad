#pragma once

#include "platform/base/events.h"
#include "platform/scene/scene.h"

#include <memory>
#include <vector>

namespace platform
{

/// One operation of a component or object, named in data, with fixed arguments or the event's payload.
struct BoundCall
{
    Handle<Object> object;
    /// None when the operation is the object's own.
    Handle<Component> component;
    const Operation* operation = nullptr;
    /// One for each parameter, of exactly its type; empty to pass the payload on.
    std::vector<std::shared_ptr<void>> arguments;

    /// Does nothing for a target that is gone.
    void operator()(void* const* payload) const;
};

/// The part of an event that data files fill: lists of calls in data order.
class BoundCalls
{
public:
    std::vector<BoundCall> calls;
    /// Types of the payload, for checking the calls while loading.
    std::vector<TypeGetter> payload;
};

/// An event on a component, bound in data and in code: first the calls of the data, then the listeners.
template <class... Args>
class BoundEvent : public Event<Args...>, public BoundCalls
{
public:
    BoundEvent() { payload = {&TypeOf<std::remove_cvref_t<Args>>...}; }
    /// Listeners added in code are not copied.
    BoundEvent(const BoundEvent& other) : Event<Args...>(), BoundCalls(other) {}
    BoundEvent& operator=(const BoundEvent& other)
    {
        calls = other.calls;
        return *this;
    }

    void Raise(Args... args)
    {
        void* const addresses[] = {const_cast<void*>(static_cast<const void*>(&args))..., nullptr};
        // A call may destroy the event's owner, whose memory then lasts until the end of the frame.
        for (const BoundCall& call : calls)
            call(addresses);
        Event<Args...>::Raise(args...);
    }
};

namespace detail
{

template <class... Args>
struct ValueKind<BoundEvent<Args...>>
{
    static void Describe(Type& type)
    {
        type.kind = Kind::BoundEvent;
        type.bound = [](void* event) -> BoundCalls* { return static_cast<BoundEvent<Args...>*>(event); };
    }
};

} // namespace detail
} // namespace platform
