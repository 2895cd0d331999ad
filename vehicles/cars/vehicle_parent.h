#pragma once

#include "core/names.h"
#include "flow/damage/effect_name.h"
#include "platform/cars/raycastcar.h"

namespace game
{

/// What the city adds to its raycast vehicles: cheap and precise modes, a stop in time, and sparks.
class VehicleParent : public RaycastVehicle
{
    REFLECTED(VehicleParent)
public:
    EffectName sparksEffectName = EffectName::VehicleSparks;
    bool playCrashSparks = true;
    /// Plays the effects.
    EffectEventEvent* effects = nullptr;

    /// The wheels meet the ground through their casts alone.
    void SetOptimizedMode() { SetHardColliders(false); }
    void SetPreciseMode() { SetHardColliders(true); }
    bool IsOptimized() const { return _isOptimized; }
    /// Eases the vehicle to a stop, also while another stop is under way.
    void StopCar(float seconds);
    void PlaySparksEffects(Vector3 position, Quaternion rotation);

    void WhenCreated() override;

private:
    void SetHardColliders(bool on);
    void OnCrashed(const Contact& contact);
    Routine Stopping(float seconds);

    RoutineHandle _stopping;
    bool _isOptimized = false;
};

} // namespace game
