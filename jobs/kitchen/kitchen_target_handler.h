/*
 * Declares the listener that keeps the shown target in step with the kitchen job.
 */
#pragma once

#include "jobs/kitchen/kitchen_state.h"
#include "jobs/orders/job_target_handler.h"

namespace game
{

class KitchenTargetHandler : public JobTargetHandler
{
public:
    explicit KitchenTargetHandler(const JobServices& services);

    void AddListeners();

private:
    void OnEnterState();
    void OnExitState();
    void OnEnterWaiting();
    void OnEnterCooking();
    void OnEnterPacking();
    void OnEnterDelivery();
    void OnEnterOrderState(const KitchenOrderPtr& order);
    void OnOrderStateUpdated(const KitchenOrderPtr& order);
    void OnTimeUpdated(float seconds);

    // Taken from the machine in the services and not owned, so that machine has to outlive this
    // handler.
    KitchenState& _state;
};

} // namespace game
