#pragma once

#include "platform/data/assets.h"
#include "platform/data/bound_event.h"

namespace platform
{

/// An event that is a settings asset: who raises it and who hears it know only the asset. It outlives scenes;
/// listeners that are gone drop out.
template <class... Payload>
class ChannelOf : public Asset
{
public:
    /// Registering the same listener twice leaves one.
    template <class T, class Result, class Base, class... Taken>
    void Register(T* listener, Result (Base::*operation)(Taken...))
    {
        _event.Remove(listener, operation);
        _event.Add(listener, operation);
    }
    template <class T, class Result, class Base, class... Taken>
    void Unregister(T* listener, Result (Base::*operation)(Taken...))
    {
        _event.Remove(listener, operation);
    }
    void Raise(Payload... payload) { _event.Raise(payload...); }
    EventView<Payload...>& OnRaised() { return _event; }

private:
    Event<Payload...> _event;
};

/// Forwards a channel to calls bound in data, while it is enabled.
template <class Channel, class... Payload>
class ChannelListenerOf : public Component
{
public:
    void WhenEnabled() override
    {
        if (channel)
            channel->Register(this, &ChannelListenerOf::Hear);
    }
    void WhenDisabled() override
    {
        if (channel)
            channel->Unregister(this, &ChannelListenerOf::Hear);
    }

    Channel* channel = nullptr;
    BoundEvent<Payload...> response;

private:
    void Hear(Payload... payload) { response.Raise(payload...); }
};

/// Declares the channel NAME and its component NAMEListener; REFLECT_CHANNEL in a .cpp file makes them known to data.
#define CHANNEL(Name, ...)                                                                                             \
    class Name : public ::platform::ChannelOf<__VA_ARGS__>                                                             \
    {                                                                                                                  \
        REFLECTED(Name)                                                                                                \
    };                                                                                                                 \
    class Name##Listener : public ::platform::ChannelListenerOf<Name __VA_OPT__(, ) __VA_ARGS__>                       \
    {                                                                                                                  \
        REFLECTED(Name##Listener)                                                                                      \
    };
#define REFLECT_CHANNEL(Name)                                                                                          \
    REFLECT(Name, ::platform::Asset) {}                                                                                \
    REFLECT(Name##Listener, ::platform::Component) { FIELDS(Name##Listener, channel, response) }

CHANNEL(VoidChannel)
CHANNEL(TextChannel, std::string)
CHANNEL(BoolChannel, bool)
CHANNEL(IntChannel, int)
CHANNEL(FloatChannel, float)
CHANNEL(ColorChannel, Color)
CHANNEL(Vector2Channel, Vector2)
CHANNEL(Vector3Channel, Vector3)
CHANNEL(Vector4Channel, Vector4)
CHANNEL(Vector2IntChannel, Vector2Int)
CHANNEL(Vector3IntChannel, Vector3Int)

} // namespace platform
