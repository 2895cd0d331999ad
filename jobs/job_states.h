#pragma once

#include "flow/machines/base_state.h"
#include "jobs/orders/orders.h"

namespace game
{

/// The taxi job, as the rest of the game follows it.
class TaxiState : public BaseState
{
public:
    using BaseState::BaseState;

    /// A passenger is aboard; the job says so.
    bool isDelivering = false;

    Event<const Order&> OnCompleteOrderEvent;
    Event<const Order&> OnCancelOrderEvent;
};

/// The ambulance job. Each call waits for the player to take it.
class AmbulanceState : public BaseState
{
public:
    using BaseState::BaseState;

    // On the way to the patient, and with him; the job says so.
    bool isPicking = false;
    bool isDelivering = false;

    Event<const AmbulanceOrder&> OnEnterWaitingAcceptanceEvent;
    /// Whether he refused.
    Event<bool> OnExitWaitingAcceptanceEvent;
    Event<const AmbulanceOrder&> OnCompleteOrderEvent;
    Event<const AmbulanceOrder&> OnCancelOrderEvent;
};

/// The police job. Each call waits for the player to decide.
class HunterState : public BaseState
{
public:
    using BaseState::BaseState;

    Event<const HunterOrder&> OnEnterWaitingDecisionEvent;
    /// Whether he refused.
    Event<bool> OnExitWaitingDecisionEvent;
    Event<const HunterOrder&> OnCompleteOrderEvent;
    Event<const HunterOrder&> OnCancelOrderEvent;
};

} // namespace game
