#pragma once

#include "jobs/driving/driving_job_state.h"

namespace game
{

ENUMERATION(CallPhase, None, WaitingCall,
            /// A call is offered to the player.
            WaitingAcceptance, Order)

/// A job whose orders come as calls, each of which waits for the player to take it. `Call` is AmbulanceOrder or HunterOrder.
template <class Call>
class CallJobState : public DrivingJobState
{
public:
    using CallPtr = std::shared_ptr<Call>;

    void OnEnterState() override;
    void OnExitState() override;

    bool IsWaitingCall() const { return _phase == CallPhase::WaitingCall; }
    bool IsWaitingAcceptance() const { return _phase == CallPhase::WaitingAcceptance; }
    bool IsOrder() const override { return _phase == CallPhase::Order; }

    /// The one that is offered or runs, or the last one.
    const CallPtr& order() const { return _order; }

    // ---- For MiniGameMachine. What does not fit the phase does nothing.

    void OnEnterWaitingCall();
    void OnExitWaitingCall();
    void OnEnterWaitingAcceptance(const CallPtr& order);
    void OnExitWaitingAcceptance(bool withReject);
    void OnBonusUpdated(const OrderBonus& bonus);
    void OnCompleteOrder();
    void OnCancelOrder();

    Event<> OnEnterWaitingCallEvent;
    Event<> OnExitWaitingCallEvent;
    Event<const CallPtr&> OnEnterWaitingAcceptanceEvent;
    /// Whether he refused.
    Event<bool> OnExitWaitingAcceptanceEvent;
    Event<const CallPtr&> OnCompleteOrderEvent;
    Event<const CallPtr&> OnCancelOrderEvent;

protected:
    using DrivingJobState::DrivingJobState;

    void OnServiceable() override { OnEnterWaitingCall(); }
    void OnBroken() override { EndCall(); }
    /// What has to be done for the order before it can be completed is done.
    virtual bool CanComplete() const { return IsOrder(); }

    /// False while anything else goes on.
    bool BeginOrder();
    void TryCancelOrderWithReason(OrderCancelReason reason) override;

private:
    /// Before the player has taken it.
    void EndCall();

    CallPhase _phase = CallPhase::None;
    CallPtr _order;
};

extern template class CallJobState<AmbulanceOrder>;
extern template class CallJobState<HunterOrder>;

} // namespace game
