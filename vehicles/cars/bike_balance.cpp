#include "vehicles/cars/bike_balance.h"

#include "platform/game.h"

namespace game
{

namespace
{

/// A rider takes this long from upright to full lean (1/s), and swings little beyond it (1/s).
constexpr float LeaningSpeed = 4;
constexpr float RollDamping = 8;

} // namespace

void BikeBalance::EachStep()
{
    const float step = game().clock().frameTime();
    Body& body = _vehicle->body();
    if (body.kinematic() || body.sleeping() || _vehicle->groundedWheels() == 0)
    {
        _steering = 0;
        return;
    }
    const float steering = _steering = MoveTowards(_steering, _vehicle->steering, LeaningSpeed * step);
    const float share = Clamp01(LengthSquared(body.velocity()) / minSpeed);
    const Vector3 axis = _vehicle->ground().heading * (1 - 2 * share);
    // A zero axis, on the way from one side to the other, turns nothing.
    const Vector3 target = AngleAxis(steering * maxAngle * Length(axis), Normalized(axis)) * Vector3::Up;
    const Vector3 up = object().up();
    const float angle = Angle(up, target);
    const float factor = Clamp(minAdjustFactor + 1 - std::fabs(steering), minAdjustFactor, maxAdjustFactor);
    const Vector3 turn = Normalized(Cross(up, target)) * (angle * factor * step);
    // Not as a torque, which would never let a parked bike sleep.
    Motion motion = body.motion();
    const Vector3 ahead = object().forward();
    motion.angularVelocity -= ahead * (Dot(motion.angularVelocity, ahead) * Clamp01(RollDamping * step));
    // By time, not by steps: at fewer frames a second it would go on turning.
    motion.angularVelocity = motion.angularVelocity * std::pow(velocityDamping, step * 60) + turn;
    body.SetMotion(motion);
}

REFLECT(BikeBalance, Component)
{
    FIELDS(BikeBalance, velocityDamping, minAdjustFactor, maxAdjustFactor, maxAngle, minSpeed)
}

} // namespace game
