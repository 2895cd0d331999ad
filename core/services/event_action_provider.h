#pragma once

#include "core/names.h"
#include "platform/data/assets.h"
#include "platform/scene/scene.h"

namespace game
{

/// What a daily quest puts into the city to draw the player there.
class EventActionAttractor : public Component
{
    REFLECTED(EventActionAttractor)
};

class EventActionServiceData : public Asset
{
    REFLECTED(EventActionServiceData)
public:
    Handle<EventActionAttractor> attractorTemplate;
};

class EventActionProvider
{
public:
    explicit EventActionProvider(const EventActionServiceData& data) : _data(data) {}
    const Handle<EventActionAttractor>& GetAttractorTemplate() const { return _data.attractorTemplate; }

private:
    const EventActionServiceData& _data;
};

} // namespace game
