#pragma once

#include "vehicles/cars/vehicle_parent.h"

namespace game
{

class JumpAssistData : public Asset
{
    REFLECTED(JumpAssistData)
public:
    /// Metres a second squared at most.
    float force = 100;
    /// Metres ahead at top speed, and that speed in metres a second.
    float distance = 5;
    float maxSpeed = 80;
    float minDotAssist = 0.3f;
    /// What leans less against the ground than this is no ramp.
    float minDotDifference = 0.95f;
};

/// Lifts a vehicle over the foot of a ramp that it drives at.
class JumpAssist : public Component
{
    REFLECTED(JumpAssist)
public:
    const JumpAssistData* data = nullptr;
    /// Shows what it does in large letters.
    bool debug = false;

    void WhenCreated() override { _vehicle = object().Find<VehicleParent>(); }
    void EachStep() override;
    void EachFrame() override;

private:
    /// The vehicle must move ahead, within 60 degrees.
    static constexpr float MinForwardVelocity = 0.5f;

    Handle<VehicleParent> _vehicle;
    /// Of the last step, 0 without a ramp ahead.
    float _hitDot = 0;
    float _appliedForce = 0;
};

} // namespace game
