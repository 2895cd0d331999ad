/*
 * Answers three separate questions about sight, by range, by angle and by obstruction, and keeps
 * no state between them.
 */
#include "world/units/view.h"

#include "platform/physics/physics.h"

namespace game
{

bool View::IsTargetInView(Vector3 position, Vector3 viewDirection, Vector3 target, float frontDistance,
                          float backDistance)
{
    // With a viewDirection of length 1 the product is the cosine of the angle between them, so
    // ahead reaches to about 89.4 degrees off the view.
    const bool isAhead = Dot(Normalized(target - position), viewDirection) > 0.01f;
    return Distance(position, target) < (isAhead ? frontDistance : backDistance);
}

bool View::IsFacingInAngle(Vector3 viewer, Vector3 viewDirection, Vector3 target, float angle)
{
    return Angle(viewDirection, target - viewer) < angle;
}

bool View::IsViewBlocked(Physics& physics, Vector3 viewer, Vector3 target, int mask)
{
    return physics.LineBlocked(viewer, target, mask);
}

} // namespace game
