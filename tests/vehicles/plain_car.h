/*
 * Adds doors and a seat for one driver to the plain vehicle, for tests that need somebody to get
 * in and out. Enter fills the seat and Exit empties it and tells the driver; passengers are
 * refused.
 */
#pragma once

#include "flow/damage/damage.h"
#include "tests/vehicles/plain_vehicle.h"

namespace game
{

/// With doors. Its exit lies two metres east of it.
struct PlainCar : PlainVehicle, IEnterableVehicle
{
    Event<>& OnEnter() override { return onEnter; }
    Event<>& OnExit() override { return onExit; }
    bool HasDriver() const override { return driver; }
    bool CanEnter() const override { return !driver; }
    bool CanExit() const override { return exits; }
    // Refuses a second driver and leaves the first one in place. It does not raise onEnter.
    bool Enter(IVehicleDriver& newDriver) override
    {
        if (driver)
            return false;
        driver = &newDriver;
        return true;
    }
    void Exit() override
    {
        // The seat is emptied before the driver hears of it, so a call back into Exit from there
        // finds nobody and ends at once.
        if (IVehicleDriver* const last = std::exchange(driver, nullptr))
            last->OnExitVehicle();
    }
    void Lock() override {}
    bool CanEnterPassenger() const override { return false; }
    bool EnterPassenger(IVehiclePassenger&) override { return false; }
    void ExitPassenger(IVehiclePassenger&) override {}
    void ExitPassengers() override {}
    Handle<IDamage> GetDamageSystem() const override { return object().Find<IDamage>(); }
    Handle<IVehicle> GetVehicle() const override { return {const_cast<PlainCar*>(this), life()}; }
    Vector3 GetExitPosition() const override { return object().position() + Vector3{2, 0, 0}; }
    Vector3 GetNearExitPosition(Vector3) const override { return GetExitPosition(); }
    Object& GetVehicleGo() override { return object(); }
    void ActivateOptimization() override {}
    void DeactivateOptimization() override {}
    Event<> onEnter;
    Event<> onExit;
    // Not owned: a driver has to outlive his stay in the seat.
    IVehicleDriver* driver = nullptr;
    bool exits = true;
    REFLECTED(PlainCar)
};

} // namespace game
