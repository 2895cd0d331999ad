#include "flow/damage/damage_handler.h"

#include "core/helpers/virtual_values.h"
#include "platform/physics/physics.h"

namespace game
{

float DamageHandler::GetCollisionDamageForce(const Contact& contact)
{
    if (!contact.otherBody)
        return 0;
    const Vector3 direction = Normalized(contact.relativeVelocity());
    const float force = VirtualValues::GetMass(*contact.otherBody) * Dot(direction, contact.otherVelocity);
    return force < 0.001f ? 0 : force;
}

} // namespace game
