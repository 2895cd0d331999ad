#pragma once

#include "core/names.h"
#include "platform/cars/raycastcar.h"

namespace game
{

/// Drives a vehicle by fixed wishes, to show and to measure it.
class SampleDriver : public Component
{
    REFLECTED(SampleDriver)
public:
    float accelerator = 0;
    float steering = 0;
    float handBrake = 0;
    /// Metres a second, along the vehicle's axes.
    Vector3 startVelocity;

    void WhenStarted() override;
};

} // namespace game
