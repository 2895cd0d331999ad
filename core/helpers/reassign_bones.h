#pragma once

#include "core/names.h"
#include "platform/picture/render.h"

#include <vector>

namespace game
{

/// Lets a piece of clothing follow the bones of the figure that puts it on.
class ReassignBones : public Component
{
    REFLECTED(ReassignBones)
public:
    /// By which data calls the two operations.
    static constexpr const char* AttachmentMethodTitle = "Attach Skinned Mesh Renderer";
    static constexpr const char* CacheBonesMethodTitle = "Cache Bones";

    Handle<SkinnedRenderer> attachedSkinnedMeshRenderer;
    Handle<SkinnedRenderer> skinnedMeshRendererToAttach;
    Handle<Object> rootBone;
    std::vector<Handle<Object>> bones;

    /// Takes the bones of the attached renderer.
    void CacheBones();
    void Attach() { Attach(*skinnedMeshRendererToAttach); }
    void Attach(SkinnedRenderer& renderer) const;
};

} // namespace game
