#pragma once

#include "vehicles/cars/vehicle_parent.h"
#include "vehicles/vehicle.h"

namespace game
{

class IDamage;

/// Hands a driver's wishes to a raycast vehicle, and tells its dashboard.
class RaycastCar : public Component,
                   public IVehicle,
                   public IVehicleActivator,
                   public IVehicleOptimizer,
                   public IVehicleTachometer
{
    REFLECTED(RaycastCar)
public:
    const VehicleCameraData* cameraSettings = nullptr;
    std::vector<Handle<Object>> cameraPositions;
    Handle<AudioSource> hornAudio;
    /// None on a car without a siren.
    Handle<AudioSource> sirenAudio;
    /// Shown while the siren sounds.
    std::vector<Handle<Object>> sirenLights;

    void SetInput(const Handle<IVehicleInput>& input) override;
    Handle<Object> GetTransform() const override { return object(); }
    Handle<Body> GetRigidBody() const override { return _vehicle->body(); }
    /// Kilometres an hour.
    float GetSpeed() const override { return Length(_vehicle->velocity()) * KilometresPerHour; }
    const VehicleCameraData* GetCameraSettings() const override { return cameraSettings; }
    const std::vector<Handle<Object>>& GetCameraViewsPositions() const override { return cameraPositions; }
    bool IsGrounded() const override { return _vehicle->groundedWheels() > 0; }
    bool HasSiren() const override { return bool(sirenAudio); }
    Handle<IVehicleActivator> GetActivator() const override { return Self<IVehicleActivator>(); }
    Handle<IVehicleTachometer> GetTachometer() const override { return Self<IVehicleTachometer>(); }
    Handle<IVehicleOptimizer> GetOptimizer() const override { return Self<IVehicleOptimizer>(); }
    VehicleType GetVehicleType() const override { return VehicleType::Car; }

    void ActivateVehicle() override { SetSimulated(true); }
    void DeactivateVehicle() override { SetSimulated(false); }
    void ActivateOptimization() override { _vehicle->SetOptimizedMode(); }
    void DeactivateOptimization() override { _vehicle->SetPreciseMode(); }

    int GetCurrentGear() const override { return _gearbox ? _gearbox->currentGear : Gearbox::Neutral; }
    float GetMotorRpm() const override { return _motor->targetPitch() * MaxRpm; }
    float GetPowerShift() const override { return _motor->boost / _motor->maxBoost * MaxBoost; }
    bool HasPowerShift() const override { return true; }
    bool IsAutomaticGear() const override { return !_gearbox || _gearbox->automatic; }
    bool IsNeutralGear() const override { return _gearbox && _gearbox->currentGear == Gearbox::Neutral; }

    void Horn();
    void ToggleSiren();
    void ActivateSiren();
    void DeactivateSiren();

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override;
    void EachFrame() override;

private:
    static constexpr float MaxRpm = 5300;
    static constexpr float MaxBoost = 100;
    /// Only below this share of its health does the engine weaken.
    static constexpr float MinSensitiveDamage = 0.25f;

    template <class Interface>
    Handle<Interface> Self() const
    {
        return Handle<Interface>(const_cast<RaycastCar*>(this), life());
    }
    void SetSimulated(bool on);
    void ShowSirenLights(bool on);
    void OnDamaged();
    void OnDamageReset();
    void OnDead();
    void OnReset() { StartRoutine(Resetting()); }
    /// Back on its wheels where it lies.
    Routine Resetting();

    Handle<VehicleParent> _vehicle;
    Handle<Motor> _motor;
    Handle<Gearbox> _gearbox;
    Handle<FlipControl> _flipControl;
    Handle<DrivingAssist> _drivingAssist;
    Handle<IDamage> _damage;
    /// What the vehicle's physics consist of, gathered when first switched.
    std::vector<Handle<Component>> _vehicleComponents;
    Handle<IVehicleInput> _input;
    bool _hasInput = false;
    Subscriptions _inputListeners;
};

} // namespace game
