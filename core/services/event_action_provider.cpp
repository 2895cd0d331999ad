/*
 * Registers the attractor and its asset for reflection; the template may be left out.
 */
#include "core/services/event_action_provider.h"

namespace game
{

REFLECT(EventActionAttractor, Component) {}

REFLECT(EventActionServiceData, Asset)
{
    type.Field("attractorTemplate", &EventActionServiceData::attractorTemplate).Optional();
}

} // namespace game
