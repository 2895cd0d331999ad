#include "flow/scene_events.h"

namespace game
{

REFLECT(EnableEvent, Component) { FIELDS(EnableEvent, onEnable) }

REFLECT(MouseDownEvent, Component) {}

} // namespace game
