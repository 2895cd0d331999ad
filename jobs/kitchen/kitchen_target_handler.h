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
    void OnEnterWaiting() { ShowState("kitchen_waiting_order", WordIDs::kitchen_wait_order); }
    void OnEnterCooking() { ShowOrder(_state.order(), WordIDs::kitchen_bake_pizz); }
    void OnEnterPacking() { ShowOrder(_state.order(), WordIDs::kitchen_pack_pizza); }
    void OnEnterDelivery() { ShowOrder(_state.order(), WordIDs::kitchen_serve_pizza); }
    void OnEnterOrderState(const KitchenOrderPtr& order) { ShowOrder(order, WordIDs::kitchen_assemble_pizza); }
    void OnOrderStateUpdated(const KitchenOrderPtr& order) { ShowOrder(order, WordIDs::kitchen_serve_pizza); }
    void OnTimeUpdated(float seconds);

    KitchenState& _state;
};

} // namespace game
