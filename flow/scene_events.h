#pragma once

#include "core/names.h"
#include "platform/data/channels.h"
#include "platform/interface/widgets.h"

namespace game
{

/// Tells the scene whenever its object is switched on.
class EnableEvent : public Component
{
    REFLECTED(EnableEvent)
public:
    BoundEvent<> onEnable;
    void WhenEnabled() override { onEnable.Raise(); }
};

/// Tells the scene again and again while it is on, at first at once.
class RepeatedEvent : public Component
{
    REFLECTED(RepeatedEvent)
public:
    /// Seconds.
    float interval = 1;
    BoundEvent<> onRepeat;
    void WhenEnabled() override { StartRoutine(Repeating()); }

private:
    Routine Repeating();
};

/// Tells of clicks on its object.
class MouseDownEvent : public Component, public PointerListener
{
    REFLECTED(MouseDownEvent)
public:
    Event<> OnMouseDownEvent;
    void OnPointerClick(const Pointer&) override { OnMouseDownEvent.Raise(); }
};

/// Raises a channel when data calls for it.
class ChannelRaiser : public Component
{
    REFLECTED(ChannelRaiser)
public:
    VoidChannel* channel = nullptr;
    void Raise() { channel->Raise(); }
};

/// The same with a text, such as the id of a place.
class TextChannelRaiser : public Component
{
    REFLECTED(TextChannelRaiser)
public:
    TextChannel* channel = nullptr;
    std::string text;
    void Raise() { channel->Raise(text); }
};

} // namespace game
