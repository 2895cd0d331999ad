#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/scene/scene.h"

namespace game
{

class IDamage;

class IVehicle
{
public:
    virtual ~IVehicle() = default;
    virtual Handle<Object> GetTransform() const = 0;
};

/// What steers a vehicle.
class IVehicleInput
{
public:
    virtual ~IVehicleInput() = default;
};

/// Who sits at the wheel.
class IVehicleDriver
{
public:
    virtual ~IVehicleDriver() = default;
    virtual Handle<IVehicleInput> GetVehicleInput() const = 0;
    /// The vehicle has let its driver go.
    virtual void OnExitVehicle() = 0;
    /// Whether somebody else may pull the driver out.
    virtual bool CanForceExitVehicle() const = 0;
};

/// A vehicle from the side of its door.
class IEnterableVehicle
{
public:
    virtual ~IEnterableVehicle() = default;
    virtual bool CanEnter() const = 0;
    /// There is room to get out.
    virtual bool CanExit() const = 0;
    /// False when the driver is refused.
    virtual bool Enter(IVehicleDriver& driver) = 0;
    virtual void Exit() = 0;
    virtual Handle<IDamage> GetDamageSystem() const = 0;
    virtual Vector3 GetExitPosition() const = 0;
    virtual Object& GetVehicleGo() = 0;
};

} // namespace game
