#pragma once

#include "jobs/driving/call_job_state.h"

namespace game
{

class HunterSettings;
class MiniGameMachine;

/// The police job. Orders go on without the vehicle.
class HunterState : public CallJobState<HunterOrder>
{
public:
    HunterState(MiniGameMachine& machine, const Clock& clock, PlayerVehicle playerVehicle,
                const HunterSettings& settings);

    void SetVehicle(const Handle<IEnterableVehicle>& vehicle) override;

    /// Metres to the edge of the searching zone, as last told.
    float remainingDistance() const { return _remainingDistance; }
    float GetIncomeCallExpireTime() const;

    // ---- For MiniGameMachine. What does not fit the phase does nothing.

    void OnEnterOrder();
    /// On to the next call; without a police vehicle the job is over.
    void OnEnterAfterCompletion();
    void OnRemainingDistanceUpdated(float distance);
    void OnUpdateTargetHealth(int id, float health);

    Event<const HunterOrderPtr&> OnEnterOrderEvent;
    Event<> OnEnterSearchingZoneEvent;
    Event<> OnExitSearchingZoneEvent;
    /// A criminal's number in the order and his health, 0 to 1.
    Event<int, float> OnUpdateTargetHealthEvent;

protected:
    bool IsJobVehicle(const Object& vehicle) const override;
    bool HeedsDamage() const override { return !IsOrder(); }
    void OnTimeOver() override { OnEnterAfterCompletion(); }

private:
    MiniGameMachine& _machine;
    const HunterSettings& _settings;
    float _remainingDistance = 0;
    bool _inSearchingZone = false;
};

} // namespace game
