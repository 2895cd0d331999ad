#include "flow/scene_events.h"

namespace game
{

Routine RepeatedEvent::Repeating()
{
    for (;;)
    {
        onRepeat.Raise();
        co_await Seconds(interval);
    }
}

REFLECT(EnableEvent, Component) { FIELDS(EnableEvent, onEnable) }

REFLECT(RepeatedEvent, Component) { FIELDS(RepeatedEvent, interval, onRepeat) }

REFLECT(MouseDownEvent, Component) {}

REFLECT(ChannelRaiser, Component)
{
    FIELDS(ChannelRaiser, channel)
    type.Operation("Raise", &ChannelRaiser::Raise);
}

REFLECT(TextChannelRaiser, Component)
{
    FIELDS(TextChannelRaiser, channel, text)
    type.Operation("Raise", &TextChannelRaiser::Raise);
}

} // namespace game
