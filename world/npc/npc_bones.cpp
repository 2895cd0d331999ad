#include "world/npc/npc_bones.h"

namespace game
{

void NpcBones::GetHead(Animator& animator, std::function<void(const Handle<Object>&)> onResolved)
{
    const Handle<Object> head = animator.Bone(HumanBone::Head);
    onResolved(head);
    const Object* const parent = animator.object().parent();
    const Handle<Ragdoll> ragdoll = parent ? parent->Find<Ragdoll>() : Handle<Ragdoll>();
    if (!ragdoll)
        return;
    const auto resolve = [ragdoll, head, onResolved] {
        const Handle<Muscle> muscle = ragdoll->MuscleOf(HumanBone::Head);
        onResolved(muscle ? Handle<Object>(muscle->object()) : head);
    };
    if (ragdoll->initialised())
        resolve();
    else
        ragdoll->OnInitialised.AddFor(ragdoll->life(), resolve);
}

} // namespace game
