#pragma once

#include "core/services/event_action_provider.h"

namespace game
{

struct EventActionSceneBindings
{
    REFLECTED(EventActionSceneBindings)
    Handle<Object> attractorPosition;
};

/// Keeps the attractor in the gameplay scene while a daily quest asks for it.
class EventActionHandler
{
public:
    EventActionHandler(const EventActionProvider& provider, const EventActionSceneBindings& bindings)
        : _provider(provider), _bindings(bindings)
    {
    }
    void Starting();
    void Dispose();
    const Handle<EventActionAttractor>& GetAttractor() const { return _attractor; }

private:
    const EventActionProvider& _provider;
    const EventActionSceneBindings& _bindings;
    Handle<EventActionAttractor> _attractor;
};

} // namespace game
