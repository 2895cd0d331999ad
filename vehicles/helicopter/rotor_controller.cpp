/*
 * Spins a rotor about one local axis by adding up an angle each frame.
 */
#include "vehicles/helicopter/rotor_controller.h"

#include "platform/game.h"

#include <cmath>

namespace game
{

void RotorController::EachFrame()
{
    constexpr float FullRotorCycle = 360;
    const float turn = _rotorSpeed * game().clock().frameTime();
    // Wrapped so the angle stays small and precise: 350 plus 20 becomes 10. Turning in reverse it
    // runs below zero.
    _rotateDegree = std::fmod(_rotateDegree + (inverseRotate ? -turn : turn), FullRotorCycle);
    Vector3 angles = _originalRotate;
    (rotateAxis == Axis::X ? angles.x : rotateAxis == Axis::Y ? angles.y : angles.z) = _rotateDegree;
    object().SetLocalEulerAngles(angles);
}

REFLECT(RotorController, Component) { FIELDS(RotorController, inverseRotate, rotateAxis) }

} // namespace game
