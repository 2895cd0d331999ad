/*
 * Keeps a job's vehicle, its order's time and the countdown for a driver who has left. Damage
 * events lead to UpdateVehicleState, which passes a change on to listeners and then to
 * OnServiceable or OnBroken. Order time and countdown move only when they are called from outside.
 */
#include "jobs/driving/driving_job_state.h"

#include "flow/damage/damage.h"
#include "jobs/driving/driving_job_settings.h"
#include "vehicles/vehicle.h"

#include <utility>

namespace game
{

// ---- The vehicle

void DrivingJobState::OnEnterState()
{
    BaseState::OnEnterState();
    // With the old condition forgotten, the first look counts as a change even if the vehicle is
    // as it was in the last shift.
    ForgetVehicleState();
    _isCancelOrderStarted = false;
}

bool DrivingJobState::IsValid() const
{
    const Handle<IEnterableVehicle> vehicle = currentVehicle();
    return vehicle && IsJobVehicle(vehicle->GetVehicleGo());
}

void DrivingJobState::SetVehicle(const Handle<IEnterableVehicle>& vehicle)
{
    // Otherwise damage to the previous vehicle would still cause updates.
    _damageListeners.Clear();
    _vehicle = vehicle;
    _damage = vehicle ? vehicle->GetDamageSystem() : nullptr;
    // The new vehicle may already be damaged, so its condition is looked at without waiting for an
    // event.
    UpdateVehicleState();
    if (_damage)
    {
        _damageListeners.Add(_damage->OnDamaged(), this, &DrivingJobState::UpdateVehicleState);
        _damageListeners.Add(_damage->OnReset(), this, &DrivingJobState::UpdateVehicleState);
    }
    OnVehicleChangedEvent.Raise();
}

void DrivingJobState::LeaveVehicle()
{
    // The countdown stops first, so that listeners to its event still find the vehicle.
    StopOrderCancelTimer();
    _damageListeners.Clear();
    _vehicle = {};
    _damage = {};
}

VehicleState DrivingJobState::GetVehicleState() const
{
    // At a limit of 0.2, a health of 0.2 is still serviceable and 0.19 is broken. Without a damage
    // system the vehicle counts as serviceable.
    const bool isBroken = _damage && _damage->GetHealthPercent() < _settings.EmergencyExitHealthPercent();
    return isBroken ? VehicleState::Broken : VehicleState::Serviceable;
}

void DrivingJobState::UpdateVehicleState()
{
    const VehicleState state = GetVehicleState();
    // While damage is not heeded the old condition stays stored, so a later update still notices
    // the change.
    if (state == _vehicleState || !HeedsDamage())
        return;
    _vehicleState = state;
    OnVehicleStateUpdatedEvent.Raise(state);
    if (state == VehicleState::Serviceable)
        OnServiceable();
    else
        OnBroken();
}

void DrivingJobState::RepairVehicle()
{
    // The stored condition is not touched here; it follows through the subscription to OnReset.
    if (_damage)
        _damage->ResetHealth();
}

// ---- The order's time

void DrivingJobState::OnRemainingTimeUpdated(float remainingTime)
{
    if (!IsOrder())
        return;
    _remainingTime = remainingTime;
    OnRemainingTimeUpdatedEvent.Raise(remainingTime);
    if (remainingTime > 0)
        return;
    // The order is cancelled first, so OnTimeOver already finds it ended.
    TryCancelOrderWithReason(OrderCancelReason::TimeOver);
    OnTimeOver();
}

// ---- The countdown

void DrivingJobState::StartOrderCancelTimer(float remainingTime)
{
    _isCancelOrderStarted = true;
    _cancelOrderStartTime = _clock.time();
    OnCancelOrderTimerStartedEvent.Raise(remainingTime);
}

bool DrivingJobState::UpdateOrderCancelTime(float orderCancelTime, float remainingTime)
{
    if (!_isCancelOrderStarted)
        return true;
    // With 10 seconds allowed and a start at 100, 6 are left at 104, and at 110 the answer is
    // false. The countdown then still counts as started until StopOrderCancelTimer is called.
    const float left = orderCancelTime - (_clock.time() - _cancelOrderStartTime);
    if (left <= 0 || remainingTime <= 0)
        return false;
    OnCancelOrderTimerUpdatedEvent.Raise(left);
    return true;
}

void DrivingJobState::StopOrderCancelTimer()
{
    // The exchange clears the flag as it reads it, so each start is followed by at most one stop
    // event.
    if (std::exchange(_isCancelOrderStarted, false))
        OnCancelOrderTimerStoppedEvent.Raise();
}

} // namespace game
