#pragma once

#include "core/names.h"
#include "platform/people/animation.h"

namespace game
{

class NpcBones
{
public:
    /// A character's head, standing or fallen: the bone goes with its muscle, whose object only stands right while
    /// physics needs it.
    static Handle<Object> GetHead(const Animator& animator) { return animator.Bone(HumanBone::Head); }
};

} // namespace game
