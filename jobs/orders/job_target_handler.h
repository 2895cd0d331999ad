#pragma once

#include "jobs/job_services.h"
#include "jobs/orders/orders.h"
#include "platform/base/events.h"

namespace game
{

/// Tells the player of a job what to do next, and leads him there. What he is told when is up to each job.
class JobTargetHandler
{
public:
    void RemoveListeners() { _listeners.Clear(); }

protected:
    explicit JobTargetHandler(const JobServices& services) : _services(services) {}

    /// What he waits or looks for between two orders.
    void ShowState(const char* id, WordIDs title);
    /// What he has to do for the order, or how it has ended.
    void ShowOrder(const std::shared_ptr<const JobOrder>& order, WordIDs hint);
    /// The same, and the way to its destination, around which so many metres count as there.
    void Lead(const OrderPtr& order, float radius, WordIDs hint);
    /// The job is over.
    void ShowNothing();

    const JobServices& _services;
    Subscriptions _listeners;
};

} // namespace game
