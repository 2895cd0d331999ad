#pragma once

#include "jobs/driving/driving_job_state.h"

namespace game
{

class AmbulancePatientsSettings;

ENUMERATION(AmbulanceSubState, None, WaitingCall,
            /// A call is offered to the player.
            WaitingAcceptance,
            /// On the way to the patient, and with him.
            Picking, Delivering)

/// The ambulance job. Each call waits for the player to take it.
class AmbulanceState : public DrivingJobState
{
public:
    AmbulanceState(const Clock& clock, PlayerVehicle playerVehicle, const AmbulancePatientsSettings& settings);

    void OnEnterState() override;
    void OnExitState() override;

    bool IsWaitingCall() const { return _state == AmbulanceSubState::WaitingCall; }
    bool IsWaitingAcceptance() const { return _state == AmbulanceSubState::WaitingAcceptance; }
    bool IsPicking() const { return _state == AmbulanceSubState::Picking; }
    bool IsDelivering() const { return _state == AmbulanceSubState::Delivering; }
    bool IsOrder() const { return IsPicking() || IsDelivering(); }

    /// The one that is offered or runs, or the last one.
    const AmbulanceOrderPtr& order() const { return _order; }
    /// Metres to where the order leads now, as last told.
    float distance() const { return _distance; }
    /// Game time from which the order's time runs, through both drives.
    float pickingStartTime() const { return _pickingStartTime; }
    /// Seconds, as last told.
    float remainingTime() const { return _remainingTime; }
    float GetIncomeCallExpireTime() const;

    // ---- For MiniGameMachine. What does not fit the phase does nothing.

    void OnEnterWaitingCall();
    void OnExitWaitingCall();
    void OnEnterWaitingAcceptance(const AmbulanceOrderPtr& order);
    void OnExitWaitingAcceptance(bool withReject);
    void OnEnterPicking();
    void OnEnterDelivering();
    void OnCompleteOrder();
    void OnCancelOrder();
    void OnDistanceUpdated(float distance);
    void OnRemainingTimeUpdated(float remainingTime);
    void OnBonusUpdated(const OrderBonus& bonus);

    Event<> OnEnterWaitingCallEvent;
    Event<> OnExitWaitingCallEvent;
    Event<const AmbulanceOrderPtr&> OnEnterWaitingAcceptanceEvent;
    /// Whether he refused.
    Event<bool> OnExitWaitingAcceptanceEvent;
    // With the drive that begins.
    Event<const OrderPtr&> OnEnterPickingEvent;
    Event<const OrderPtr&> OnEnterDeliveringEvent;
    Event<const AmbulanceOrderPtr&> OnCompleteOrderEvent;
    Event<const AmbulanceOrderPtr&> OnCancelOrderEvent;
    Event<float> OnDistanceUpdatedEvent;
    Event<float> OnRemainingTimeUpdatedEvent;

protected:
    bool IsJobVehicle(const Object& vehicle) const override;
    void OnServiceable() override { OnEnterWaitingCall(); }
    void OnBroken() override { EndPhase(OrderCancelReason::VehicleBroken); }

private:
    void EndPhase(OrderCancelReason reason);
    void TryCancelOrderWithReason(OrderCancelReason reason);

    const AmbulancePatientsSettings& _settings;
    AmbulanceSubState _state = AmbulanceSubState::None;
    AmbulanceOrderPtr _order;
    float _distance = 0;
    float _pickingStartTime = 0;
    float _remainingTime = 0;
};

} // namespace game
