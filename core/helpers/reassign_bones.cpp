/*
 * Copies the skeleton links of one skinned renderer into fields and from there to another. Attach
 * hands over whatever is stored, so CacheBones has to run first unless data has filled the fields.
 */
#include "core/helpers/reassign_bones.h"

namespace game
{

void ReassignBones::CacheBones()
{
    rootBone = attachedSkinnedMeshRenderer->rootBone;
    bones = attachedSkinnedMeshRenderer->bones;
}

void ReassignBones::Attach(SkinnedRenderer& renderer) const
{
    renderer.rootBone = rootBone;
    renderer.bones = bones;
}

REFLECT(ReassignBones, Component)
{
    FIELDS(ReassignBones, attachedSkinnedMeshRenderer, skinnedMeshRendererToAttach, rootBone, bones)
    type.Operation(ReassignBones::CacheBonesMethodTitle, &ReassignBones::CacheBones);
    // The cast picks the overload without arguments, which attaches to
    // skinnedMeshRendererToAttach.
    type.Operation(ReassignBones::AttachmentMethodTitle,
                   static_cast<void (ReassignBones::*)()>(&ReassignBones::Attach));
}

} // namespace game
