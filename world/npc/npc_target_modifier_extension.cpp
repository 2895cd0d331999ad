/*
 * Finds an aim point on the side of a collider that faces the viewer, by casting a ray back at it
 * from outside.
 */
#include "world/npc/npc_target_modifier_extension.h"

#include "platform/game.h"

namespace game
{

Vector3 NpcTargetModifierExtension::GetTargetPosition(Vector3 viewPoint) const
{
    const Vector3 place = object().position();
    const Vector3 direction = Normalized(Vector3{viewPoint.x - place.x, 0, viewPoint.z - place.z});
    const RayHit hit = targetCollider ? game().physics().Ray(*targetCollider, place + direction * MaxRayLength,
                                                             -direction, MaxRayLength)
                                      : RayHit();
    // A hit after 9.6 of 10 m lies 0.4 m out; an insideOffset of 0.1 leaves 0.3.
    return hit ? place + direction * (MaxRayLength - hit.distance - insideOffset) : place;
}

REFLECT(NpcTargetModifierExtension, Component)
{
    FIELDS(NpcTargetModifierExtension, heightOffset, insideOffset, targetCollider)
}

REFLECT(NpcAnimationControllerExtension, Component) { FIELDS(NpcAnimationControllerExtension, animatorController) }

} // namespace game
