#include "vehicles/cars/jump_assist.h"

#include "platform/base/text.h"
#include "platform/game.h"
#include "platform/interface/interface.h"

namespace game
{

void JumpAssist::EachStep()
{
    _hitDot = 0;
    _appliedForce = 0;
    Body& body = _vehicle->body();
    if (body.kinematic() || _vehicle->groundedWheels() == 0)
        return;
    const Vector3 velocity = body.velocity();
    const Vector3 direction = Normalized(velocity);
    const GroundFrame& ground = _vehicle->ground();
    if (Dot(direction, ground.heading) < MinForwardVelocity)
        return;
    const float speed = Clamp01(Length(velocity) / data->maxSpeed);
    const float reach = data->distance * speed;
    const RayHit hit = game().physics().Ray(ground.origin, direction, reach, _vehicle->groundMask(), body);
    if (!hit)
        return;
    const float dot = Dot(hit.normal, ground.normal);
    if (dot < 0 || dot >= data->minDotDifference)
        return;
    const float need = Clamp01(1 - dot + data->minDotAssist) * speed * Clamp01(1 - hit.distance / reach);
    _hitDot = dot;
    _appliedForce = (1 - std::exp2(-10 * need)) * data->force;
    // Through its middle: pushed at the ramp, ahead of it, the car would turn over. And only upwards: a steep foot would
    // throw it back, a kerb or the edge between two pieces of ground aside.
    body.AddForce(ground.normal * (dot * _appliedForce), ForceMode::VelocityChange);
}

void JumpAssist::EachFrame()
{
    if (!debug)
        return;
    Interface& screen = game().interface();
    screen.ShowOnce({10, 10, 400, 80}, Format("Speed: {0}", Length(_vehicle->body().velocity())));
    screen.ShowOnce({10, 90, 400, 80}, Format("Force: {0}", _appliedForce));
    screen.ShowOnce({10, 180, 400, 80}, Format("Dot: {0}", _hitDot));
}

REFLECT(JumpAssistData, Asset) { FIELDS(JumpAssistData, force, distance, maxSpeed, minDotAssist, minDotDifference) }
REFLECT(JumpAssist, Component) { FIELDS(JumpAssist, data, debug) }

} // namespace game
