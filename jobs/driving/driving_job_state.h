#pragma once

#include "flow/machines/base_state.h"
#include "jobs/orders/orders.h"

#include <functional>

namespace game
{

class DrivingJobSettings;
class IDamage;
class IEnterableVehicle;

/// Whether the vehicle of a job is of use to it; None until the job has looked.
ENUMERATION(VehicleState, None = -1, Serviceable, Broken)

/// A job that has a vehicle, for who gives the driver another one.
class IMiniGameInTransport
{
public:
    virtual ~IMiniGameInTransport() = default;
    /// None while nobody works.
    virtual const Handle<IEnterableVehicle>& GetVehicle() const = 0;
    virtual void SetVehicle(const Handle<IEnterableVehicle>& vehicle) = 0;
    // While it is locked the driver may leave the vehicle without giving up the job.
    virtual void LockExit() = 0;
    virtual void UnlockExit() = 0;
};

/// What the jobs at the wheel have in common: the vehicle with its damage, the time of an order, and the countdown that runs
/// when the driver leaves the vehicle meanwhile. It decides nothing by itself; MiniGameMachine and the vehicle's damage move it on.
class DrivingJobState : public BaseState, public IMiniGameInTransport
{
public:
    /// Answers in which vehicle the player sits.
    using PlayerVehicle = std::function<Handle<IEnterableVehicle>()>;

    void OnEnterState() override;

    /// The player sits in a vehicle for this job.
    bool IsValid() const;
    const Handle<IEnterableVehicle>& GetVehicle() const override { return _vehicle; }
    void SetVehicle(const Handle<IEnterableVehicle>& vehicle) override;
    void LockExit() override { _isExitLocked = true; }
    void UnlockExit() override { _isExitLocked = false; }
    bool IsExitLocked() const { return _isExitLocked; }

    /// As last told.
    VehicleState vehicleState() const { return _vehicleState; }
    /// As it is now.
    VehicleState GetVehicleState() const;
    void RepairVehicle();

    // ---- The order's time

    virtual bool IsOrder() const = 0;
    /// Game time from which the order's time runs.
    float orderStartTime() const { return _orderStartTime; }
    /// Seconds, as last told.
    float remainingTime() const { return _remainingTime; }
    /// While an order runs. It fails when no time is left.
    void OnRemainingTimeUpdated(float remainingTime);

    // ---- The countdown, in seconds

    void StartOrderCancelTimer(float remainingTime);
    /// While an order runs that has so much time left. False when the driver has stayed away for too long.
    bool UpdateOrderCancelTime(float orderCancelTime, float remainingTime);
    /// Nothing while it does not run.
    void StopOrderCancelTimer();
    bool isCancelOrderStarted() const { return _isCancelOrderStarted; }

    Event<float> OnRemainingTimeUpdatedEvent;
    Event<VehicleState> OnVehicleStateUpdatedEvent;
    Event<> OnVehicleChangedEvent;
    Event<float> OnCancelOrderTimerStartedEvent;
    Event<float> OnCancelOrderTimerUpdatedEvent;
    Event<> OnCancelOrderTimerStoppedEvent;

protected:
    DrivingJobState(const Clock& clock, PlayerVehicle playerVehicle, const DrivingJobSettings& settings)
        : BaseState(clock), _playerVehicle(std::move(playerVehicle)), _settings(settings)
    {
    }

    virtual bool IsJobVehicle(const Object& vehicle) const = 0;
    virtual void OnServiceable() = 0;
    virtual void OnBroken() = 0;
    virtual void TryCancelOrderWithReason(OrderCancelReason reason) = 0;
    /// After an order whose time is over.
    virtual void OnTimeOver() = 0;
    /// While it is false nothing is told, and the condition counts as the old one.
    virtual bool HeedsDamage() const { return true; }

    void StartOrderTime() { _orderStartTime = _clock.time(); }
    /// As it was when the job began.
    void ForgetVehicleState() { _vehicleState = VehicleState::None; }
    /// At the end of the job, before the base's exit.
    void LeaveVehicle();
    Handle<IEnterableVehicle> currentVehicle() const { return _playerVehicle(); }

private:
    void UpdateVehicleState();

    PlayerVehicle _playerVehicle;
    const DrivingJobSettings& _settings;
    Handle<IEnterableVehicle> _vehicle;
    Handle<IDamage> _damage;
    Subscriptions _damageListeners;
    VehicleState _vehicleState = VehicleState::None;
    bool _isExitLocked = false;
    float _orderStartTime = 0;
    float _remainingTime = 0;
    bool _isCancelOrderStarted = false;
    /// Game time.
    float _cancelOrderStartTime = 0;
};

} // namespace game
