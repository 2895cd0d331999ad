#pragma once

#include "core/names.h"
#include "platform/physics/physics.h"

namespace game
{

/// Puts an overturned car back on its wheels.
class ResetCar : public Component
{
    REFLECTED(ResetCar)
public:
    void Restore();

private:
    /// Seconds between two uses.
    static constexpr float ResettingDelay = 2;
    /// Newtons for one step: enough to clear the ground.
    static constexpr float Lift = 500000;

    float _lastUse = -ResettingDelay;
};

} // namespace game
