#include "flow/scene_events.h"

namespace game
{

REFLECT(EnableEvent, Component) { FIELDS(EnableEvent, onEnable) }

REFLECT(MouseDownEvent, Component) {}

REFLECT(ChannelRaiser, Component)
{
    FIELDS(ChannelRaiser, channel)
    type.Operation("Raise", &ChannelRaiser::Raise);
}

} // namespace game
