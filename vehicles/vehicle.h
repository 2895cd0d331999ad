#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/data/assets.h"
#include "platform/physics/physics.h"

#include <string>
#include <vector>

namespace platform
{
class Sprite;
}

namespace game
{

class DamageHandler;
class EffectsHandler;
class IAttackerProvider;
class IDamage;
class RigUniversal;

ENUMERATION(VehicleType, Car, Helicopter)

/// Where the camera follows a kind of vehicle.
class VehicleCameraData : public Asset
{
    REFLECTED(VehicleCameraData)
public:
    // Metres, metres and degrees.
    float distance = 6;
    float height = 1.6f;
    float angle = 12;
};

/// What steers a vehicle: read in every step, and told of at once.
class IVehicleInput
{
public:
    virtual ~IVehicleInput() = default;
    virtual Event<>& ActivateHorn() = 0;
    virtual Event<>& ResetVehicle() = 0;
    virtual Event<>& ActivateSiren() = 0;
    virtual Event<>& DeactivateSiren() = 0;
    virtual Event<>& ToggleSiren() = 0;
    virtual Event<>& ToggleMusic() = 0;
    virtual Event<>& FirePrimary() = 0;
    // -1 to 1.
    virtual float GetSteering() const = 0;
    virtual float GetAcceleration() const = 0;
    virtual float GetAccelerationSecondary() const = 0;
    /// The hand brake.
    virtual bool GetBraking() const = 0;
    /// The boost.
    virtual bool GetShifting() const = 0;
    virtual bool GetSpeedShiftUp() const = 0;
    virtual bool GetSpeedShiftDown() const = 0;
    virtual bool GetSecondaryFire() const = 0;
};

/// Lets a parked vehicle cost nothing.
class IVehicleActivator
{
public:
    virtual ~IVehicleActivator() = default;
    virtual void ActivateVehicle() = 0;
    virtual void DeactivateVehicle() = 0;
};

/// Changes between precise and cheap physics.
class IVehicleOptimizer
{
public:
    virtual ~IVehicleOptimizer() = default;
    virtual void ActivateOptimization() = 0;
    virtual void DeactivateOptimization() = 0;
};

class IVehicleTachometer
{
public:
    virtual ~IVehicleTachometer() = default;
    virtual int GetCurrentGear() const = 0;
    virtual float GetMotorRpm() const = 0;
    /// What is left of the boost, 0 to 100.
    virtual float GetPowerShift() const = 0;
    virtual bool HasPowerShift() const = 0;
    virtual bool IsAutomaticGear() const = 0;
    virtual bool IsNeutralGear() const = 0;
};

/// A weapon mounted on a vehicle.
class IVehicleWeapon
{
public:
    virtual ~IVehicleWeapon() = default;
    virtual void Init(DamageHandler& damageHandler, const IAttackerProvider& attacker,
                      EffectsHandler& effectsHandler) = 0;
    virtual void Fire() = 0;
    virtual void Charge() = 0;
    virtual bool IsSecondary() const = 0;
};

/// The physics of a vehicle, whichever kind they are.
class IVehicle
{
public:
    virtual ~IVehicle() = default;
    /// None when the driver leaves.
    virtual void SetInput(const Handle<IVehicleInput>& input) = 0;
    virtual Handle<Object> GetTransform() const = 0;
    virtual Handle<Body> GetRigidBody() const = 0;
    /// As its speedometer shows it.
    virtual float GetSpeed() const = 0;
    /// Null for the camera's own.
    virtual const VehicleCameraData* GetCameraSettings() const = 0;
    /// Points of view beside the one from outside.
    virtual const std::vector<Handle<Object>>& GetCameraViewsPositions() const = 0;
    virtual bool IsGrounded() const = 0;
    virtual bool HasSiren() const = 0;
    bool HasActivator() const { return bool(GetActivator()); }
    bool HasTachometer() const { return bool(GetTachometer()); }
    bool HasOptimizer() const { return bool(GetOptimizer()); }
    virtual Handle<IVehicleActivator> GetActivator() const = 0;
    virtual Handle<IVehicleTachometer> GetTachometer() const = 0;
    virtual Handle<IVehicleOptimizer> GetOptimizer() const = 0;
    virtual VehicleType GetVehicleType() const = 0;
};

/// Who sits at the wheel.
class IVehicleDriver
{
public:
    virtual ~IVehicleDriver() = default;
    virtual const Life& life() const = 0;
    virtual Handle<IVehicleInput> GetVehicleInput() const = 0;
    /// The vehicle has let its driver go.
    virtual void OnExitVehicle() = 0;
    /// Whether somebody else may pull the driver out.
    virtual bool CanForceExitVehicle() const = 0;
};

class IVehiclePassenger
{
public:
    virtual ~IVehiclePassenger() = default;
    virtual const Life& life() const = 0;
    virtual Vector3 GetPosition() const = 0;
    virtual void OnEnterVehicle(const Handle<RigUniversal>& seatRig) = 0;
    virtual void OnExitVehicle() = 0;
};

/// The seats beside the driver's.
class IVehiclePassengers
{
public:
    virtual ~IVehiclePassengers() = default;
    virtual bool IsFull() const = 0;
    virtual int GetCount() const = 0;
    /// The free seat nearest to the passenger, or the one that he has.
    virtual Handle<RigUniversal> AddPassenger(IVehiclePassenger& passenger) = 0;
    virtual void RemovePassenger(const IVehiclePassenger& passenger) = 0;
    virtual std::vector<Handle<IVehiclePassenger>> GetPassengers() const = 0;
};

/// A vehicle from the side of its doors.
class IEnterableVehicle
{
public:
    virtual ~IEnterableVehicle() = default;
    virtual Event<>& OnEnter() = 0;
    virtual Event<>& OnExit() = 0;
    virtual bool HasDriver() const = 0;
    virtual Object& GetVehicleGo() = 0;
    virtual Vector3 GetExitPosition() const = 0;
    /// The free exit nearest to a place.
    virtual Vector3 GetNearExitPosition(Vector3 position) const = 0;
    /// False when the driver is refused; then nothing has changed.
    virtual bool Enter(IVehicleDriver& driver) = 0;
    virtual void Exit() = 0;
    /// There is room to get out.
    virtual bool CanExit() const = 0;
    /// Neither wrecked nor locked.
    virtual bool CanEnter() const = 0;
    virtual void Lock() = 0;
    virtual bool CanEnterPassenger() const = 0;
    virtual bool EnterPassenger(IVehiclePassenger& passenger) = 0;
    virtual void ExitPassenger(IVehiclePassenger& passenger) = 0;
    virtual void ExitPassengers() = 0;
    virtual Handle<IDamage> GetDamageSystem() const = 0;
    virtual Handle<IVehicle> GetVehicle() const = 0;
    virtual void ActivateOptimization() = 0;
    virtual void DeactivateOptimization() = 0;
};

/// A vehicle that is offered for rent instead of entered.
class IEnterablePromoVehicle
{
public:
    virtual ~IEnterablePromoVehicle() = default;
    virtual bool IsPromo() const = 0;
    /// What the rent costs, as a sign.
    virtual const Sprite* GetPrice() const = 0;
    virtual void Disable() = 0;
};

} // namespace game
