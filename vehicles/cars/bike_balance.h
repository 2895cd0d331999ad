#pragma once

#include "vehicles/cars/vehicle_parent.h"

namespace game
{

/// Keeps a two-wheeler upright, and leans it into bends.
class BikeBalance : public Component
{
    REFLECTED(BikeBalance)
public:
    /// What a sixtieth of a second leaves of the turn.
    float velocityDamping = 0.8f;
    // Bounds of how hard it is put upright, which steering weakens.
    float minAdjustFactor = 0.8f;
    float maxAdjustFactor = 1.5f;
    /// Degrees.
    float maxAngle = 20;
    /// Squared metres a second at which it leans into the bend in full. Standing still it leans outwards.
    float minSpeed = 60;

    void WhenCreated() override { _vehicle = object().Find<VehicleParent>(); }
    void EachStep() override;

private:
    Handle<VehicleParent> _vehicle;
    /// That the rider leans to.
    float _steering = 0;
};

} // namespace game
