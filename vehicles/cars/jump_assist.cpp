#include "vehicles/cars/jump_assist.h"

#include "platform/game.h"

namespace game
{

void JumpAssist::EachStep()
{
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
    const float force = (1 - std::exp2(-10 * need)) * data->force;
    body.AddForceAt(hit.normal * force, hit.point, ForceMode::VelocityChange);
}

REFLECT(JumpAssistData, Asset) { FIELDS(JumpAssistData, force, distance, maxSpeed, minDotAssist, minDotDifference) }
REFLECT(JumpAssist, Component) { FIELDS(JumpAssist, data) }

} // namespace game
