/*
 * Holds the speed that others set for a rotor and the angles it started with, which each frame's
 * turn builds upon.
 */
#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

namespace game
{

ENUMERATION(Axis, X, Y, Z)

/// Turns the blades of a rotor.
class RotorController : public Component
{
    REFLECTED(RotorController)
public:
    // Degrees a second.
    static constexpr float MinRotorSpeed = 0;
    static constexpr float MaxRotorSpeed = 3000;

    bool inverseRotate = false;
    Axis rotateAxis = Axis::Y;

    // A negative speed becomes 0; direction comes from inverseRotate alone.
    void SetRotorSpeed(float speed) { _rotorSpeed = Clamp(speed, MinRotorSpeed, MaxRotorSpeed); }

    void WhenStarted() override { _originalRotate = object().localEulerAngles(); }
    void EachFrame() override;

private:
    float _rotorSpeed = 0;
    float _rotateDegree = 0;
    Vector3 _originalRotate;
};

} // namespace game
