#pragma once

#include "jobs/driving/call_job_state.h"

namespace game
{

class AmbulancePatientsSettings;

/// The ambulance job. An order leads to the patient, and with him to the hospital.
class AmbulanceState : public CallJobState<AmbulanceOrder>
{
public:
    AmbulanceState(const Clock& clock, PlayerVehicle playerVehicle, const AmbulancePatientsSettings& settings);

    void OnExitState() override;

    bool IsPicking() const { return IsOrder() && !_isAboard; }
    bool IsDelivering() const { return IsOrder() && _isAboard; }
    /// Metres to where the order leads now, as last told.
    float distance() const { return _distance; }
    float GetIncomeCallExpireTime() const;

    // ---- For MiniGameMachine. What does not fit the phase does nothing.

    void OnEnterPicking();
    void OnEnterDelivering();
    void OnDistanceUpdated(float distance);

    // With the drive that begins.
    Event<const OrderPtr&> OnEnterPickingEvent;
    Event<const OrderPtr&> OnEnterDeliveringEvent;
    Event<float> OnDistanceUpdatedEvent;

protected:
    bool IsJobVehicle(const Object& vehicle) const override;
    void OnBroken() override;
    bool CanComplete() const override { return IsDelivering(); }
    void OnTimeOver() override { OnEnterWaitingCall(); }

private:
    const AmbulancePatientsSettings& _settings;
    bool _isAboard = false;
    float _distance = 0;
};

} // namespace game
