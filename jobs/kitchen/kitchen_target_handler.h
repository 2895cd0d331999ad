#pragma once

#include "jobs/job_services.h"
#include "jobs/kitchen/kitchen_state.h"

namespace game
{

/// Tells the baker what to do next.
class KitchenTargetHandler
{
public:
    explicit KitchenTargetHandler(const JobServices& services);

    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnEnterState();
    void OnExitState();
    void OnEnterWaiting();
    void OnEnterCooking() { ShowOrder(_state.order(), WordIDs::kitchen_bake_pizz); }
    void OnEnterPacking() { ShowOrder(_state.order(), WordIDs::kitchen_pack_pizza); }
    void OnEnterDelivery() { ShowOrder(_state.order(), WordIDs::kitchen_serve_pizza); }
    void OnEnterOrderState(const KitchenOrderPtr& order) { ShowOrder(order, WordIDs::kitchen_assemble_pizza); }
    void OnOrderStateUpdated(const KitchenOrderPtr& order) { ShowOrder(order, WordIDs::kitchen_serve_pizza); }
    void OnTimeUpdated(float seconds);
    void ShowOrder(const KitchenOrderPtr& order, WordIDs hint);

    const JobServices& _services;
    KitchenState& _state;
    Subscriptions _listeners;
};

} // namespace game
