#include "core/services/event_action_handler.h"

namespace game
{

void EventActionHandler::Starting()
{
    const Handle<EventActionAttractor>& original = _provider.GetAttractorTemplate();
    if (!original)
        return;
    // One quest at a time: a second start would leave the first attractor behind.
    Dispose();
    const Object& place = *_bindings.attractorPosition;
    _attractor = place.world().Instantiate(original, place.position(), place.rotation());
}

void EventActionHandler::Dispose() { Destroy(_attractor); }

REFLECT_FIELDS(EventActionSceneBindings, attractorPosition)

} // namespace game
