/*
 * Pushes the car upward once and levels it, keeping only its heading, and ignores calls within the
 * delay.
 */
#include "vehicles/cars/reset_car.h"

#include "platform/game.h"

namespace game
{

void ResetCar::Restore()
{
    const float now = game().clock().time();
    if (now - _lastUse < ResettingDelay)
        return;
    _lastUse = now;
    object().Find<Body>()->AddForce({0, Lift, 0});
    object().SetRotation(FromEuler({0, object().eulerAngles().y, 0}));
}

REFLECT(ResetCar, Component) {}

} // namespace game
