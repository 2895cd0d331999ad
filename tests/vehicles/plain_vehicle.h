/*
 * Answers the questions put to a vehicle from public fields, which a test sets directly, so that
 * code around vehicles can be tried without any driving. Nothing here moves the object or changes
 * the fields by itself, apart from SetInput.
 */
#pragma once

#include "vehicles/vehicle.h"

namespace game
{

/// The least that is a vehicle: it stands where it was put and remembers who steers it.
struct PlainVehicle : Component, IVehicle
{
    void SetInput(const Handle<IVehicleInput>& given) override { input = given; }
    Handle<Object> GetTransform() const override { return object(); }
    // Looked up on the object at each call, like the activator, tachometer and optimizer below, so
    // a test decides what the vehicle has by adding components.
    Handle<Body> GetRigidBody() const override { return object().Find<Body>(); }
    float GetSpeed() const override { return speed; }
    const VehicleCameraData* GetCameraSettings() const override { return cameraSettings; }
    const std::vector<Handle<Object>>& GetCameraViewsPositions() const override { return views; }
    bool IsGrounded() const override { return grounded; }
    bool HasSiren() const override { return siren; }
    Handle<IVehicleActivator> GetActivator() const override { return object().Find<IVehicleActivator>(); }
    Handle<IVehicleTachometer> GetTachometer() const override { return object().Find<IVehicleTachometer>(); }
    Handle<IVehicleOptimizer> GetOptimizer() const override { return object().Find<IVehicleOptimizer>(); }
    VehicleType GetVehicleType() const override { return kind; }

    // Just remembered, so that a test can see who steers; an empty handle means nobody.
    Handle<IVehicleInput> input;
    // Not owned, and null until a test sets it.
    const VehicleCameraData* cameraSettings = nullptr;
    std::vector<Handle<Object>> views;
    float speed = 0;
    bool grounded = true;
    bool siren = false;
    VehicleType kind = VehicleType::Car;
    REFLECTED(PlainVehicle)
};

} // namespace game
