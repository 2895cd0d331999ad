#pragma once

#include "core/names.h"
#include "platform/people/ragdoll.h"

#include <functional>

namespace game
{

class NpcBones
{
public:
    /// Tells a character's head at once and, where it has a body that falls, again once that is ready: from then on the
    /// head is where it lies.
    static void GetHead(Animator& animator, std::function<void(const Handle<Object>&)> onResolved);
};

} // namespace game
