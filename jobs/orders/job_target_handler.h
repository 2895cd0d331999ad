#pragma once

#include "jobs/job_services.h"
#include "jobs/orders/orders.h"
#include "platform/base/events.h"

namespace platform
{
class MapEntity;
}

namespace game
{

/// Tells the player of a job what to do next, and leads him there. What he is told when is up to each job.
class JobTargetHandler
{
public:
    void RemoveListeners() { _listeners.Clear(); }

protected:
    /// The icon shows on the map where orders lead, the radius is that of the circle there. Both only for who leads.
    explicit JobTargetHandler(const JobServices& services, const Handle<MapEntity>& destinationIcon = {},
                              float zoneRadius = 0)
        : _services(services), _zoneRadius(zoneRadius), _destinationIcon(destinationIcon)
    {
    }

    /// What he waits or looks for between two orders.
    void ShowState(const char* id, WordIDs title);
    /// What he has to do for the order, or how it has ended.
    void ShowOrder(const std::shared_ptr<const JobOrder>& order, WordIDs hint);
    /// The same, and the way to its destination.
    void Lead(const OrderPtr& order, WordIDs hint);
    /// The job is over.
    void ShowNothing();

    const JobServices& _services;
    const float _zoneRadius;
    Subscriptions _listeners;

private:
    const Handle<MapEntity> _destinationIcon;
};

} // namespace game
