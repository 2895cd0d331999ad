/*
 * Places its object at the target's position plus the offset along the world's up axis, and leaves
 * it where it is without a target.
 */
#include "player/figures/follower.h"

namespace game
{

void Follower::AfterFrame()
{
    if (const Object* const target = _target.get())
        object().SetPosition(target->position() + Vector3::Up * offset);
}

REFLECT(Follower, Component) { FIELDS(Follower, offset) }

} // namespace game
