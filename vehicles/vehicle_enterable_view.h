#pragma once

#include "vehicles/vehicle.h"

#include <array>

namespace game
{

/// The doors of a vehicle: lets a driver and passengers in where there is room, and out where they can stand.
class VehicleEnterableView : public Component, public IEnterableVehicle
{
    REFLECTED(VehicleEnterableView)
public:
    /// Beside the driver's door; the other side's exit is its mirror image.
    Handle<Object> exitPoint;

    /// A pooled vehicle comes back unlocked.
    void WhenEnabled() override { _isLocked = false; }

    Event<>& OnEnter() override { return _onEnter; }
    Event<>& OnExit() override { return _onExit; }
    bool HasDriver() const override { return bool(_driver); }
    Object& GetVehicleGo() override { return object(); }
    Vector3 GetExitPosition() const override;
    Vector3 GetNearExitPosition(Vector3 position) const override;
    bool Enter(IVehicleDriver& driver) override;
    void Exit() override;
    bool CanExit() const override;
    bool CanEnter() const override;
    void Lock() override { _isLocked = true; }
    void Unlock() { _isLocked = false; }
    bool IsLocked() const { return _isLocked; }

    bool CanEnterPassenger() const override;
    bool EnterPassenger(IVehiclePassenger& passenger) override;
    void ExitPassenger(IVehiclePassenger& passenger) override;
    void ExitPassengers() override;
    int GetPassengersCount() const;

    Handle<IDamage> GetDamageSystem() const override;
    Handle<IVehicle> GetVehicle() const override;
    void ActivateOptimization() override;
    void DeactivateOptimization() override;

private:
    /// Left, right and on the roof.
    std::array<Vector3, 3> ExitPositions() const;
    bool IsFree(Vector3 exit) const;
    /// Where somebody stands who gets out there; false without ground.
    bool FindStand(Vector3 exit, Vector3& stand) const;
    Handle<IVehiclePassengers> GetPassengers() const;

    Event<> _onEnter;
    Event<> _onExit;
    Handle<IVehicleDriver> _driver;
    bool _isLocked = false;
    // Components of the same object, looked up when first asked for.
    mutable Handle<IVehicle> _vehicle;
    mutable Handle<IDamage> _damage;
    mutable Handle<IVehiclePassengers> _passengers;
};

} // namespace game
