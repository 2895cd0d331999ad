#pragma once

#include "jobs/driving/driving_job_state.h"

namespace game
{

class HunterSettings;
class MiniGameMachine;

ENUMERATION(HunterSubState, None, WaitingCall,
            /// A call is offered to the player.
            WaitingDecision, Order)

/// The police job. Each call waits for the player to decide. Orders go on without the vehicle.
class HunterState : public DrivingJobState
{
public:
    HunterState(MiniGameMachine& machine, const Clock& clock, PlayerVehicle playerVehicle,
                const HunterSettings& settings);

    void OnEnterState() override;
    void OnExitState() override;
    void SetVehicle(const Handle<IEnterableVehicle>& vehicle) override;

    bool IsWaitingCall() const { return _state == HunterSubState::WaitingCall; }
    bool IsWaitingDecision() const { return _state == HunterSubState::WaitingDecision; }
    bool IsOrder() const { return _state == HunterSubState::Order; }

    /// The one that is offered or runs, or the last one.
    const HunterOrderPtr& order() const { return _order; }
    /// Game time.
    float orderStartTime() const { return _orderStartTime; }
    // As last told: seconds, and metres to the edge of the searching zone.
    float remainingTime() const { return _remainingTime; }
    float remainingDistance() const { return _remainingDistance; }
    float GetIncomeCallExpireTime() const;

    // ---- For MiniGameMachine. What does not fit the phase does nothing.

    void OnEnterWaitingCall();
    void OnExitWaitingCall();
    void OnEnterWaitingDecision(const HunterOrderPtr& order);
    void OnExitWaitingDecision(bool withReject);
    void OnEnterOrder();
    void OnCompleteOrder();
    void OnCancelOrder();
    /// On to the next call; without a police vehicle the job is over.
    void OnEnterAfterCompletion();
    void OnRemainingTimeUpdated(float remainingTime);
    void OnRemainingDistanceUpdated(float distance);
    void OnBonusUpdated(const OrderBonus& bonus);
    void OnUpdateTargetHealth(int id, float health);

    Event<> OnEnterWaitingCallEvent;
    Event<const HunterOrderPtr&> OnEnterWaitingDecisionEvent;
    /// Whether he refused.
    Event<bool> OnExitWaitingDecisionEvent;
    Event<const HunterOrderPtr&> OnEnterOrderEvent;
    Event<const HunterOrderPtr&> OnCompleteOrderEvent;
    Event<const HunterOrderPtr&> OnCancelOrderEvent;
    Event<float> OnRemainingTimeUpdatedEvent;
    Event<> OnEnterSearchingZoneEvent;
    Event<> OnExitSearchingZoneEvent;
    /// A criminal's number in the order and his health, 0 to 1.
    Event<int, float> OnUpdateTargetHealthEvent;

protected:
    bool IsJobVehicle(const Object& vehicle) const override;
    void OnServiceable() override { OnEnterWaitingCall(); }
    void OnBroken() override { EndCall(); }
    bool HeedsDamage() const override { return !IsOrder(); }

private:
    void EndCall();

    MiniGameMachine& _machine;
    const HunterSettings& _settings;
    HunterSubState _state = HunterSubState::None;
    HunterOrderPtr _order;
    float _orderStartTime = 0;
    float _remainingTime = 0;
    float _remainingDistance = 0;
    bool _inSearchingZone = false;
};

} // namespace game
