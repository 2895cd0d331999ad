/*
 * Merges the meshes below each target into one new object for each material when the scene part
 * starts. The renderers merged are switched off and their objects stay.
 */
#include "world/streaming/mesh_combiner.h"

#include "platform/picture/render.h"

#include <algorithm>

namespace game
{

void MeshCombiner::WhenStarted()
{
    for (const Handle<Object>& target : targets)
    {
        if (target)
            Combine(*target);
    }
}

void MeshCombiner::Combine(Object& target)
{
    std::vector<std::pair<Material*, std::vector<MergedMesh>>> buffer;
    // Scale is left out because the new objects get only the target's position and rotation; the
    // scale goes into the merged vertices. For an unturned target at x 10 with scale 2, a child at
    // local 1 stands at 12 and is merged at 2.
    const Matrix4 toTarget = InverseAffine(Matrix4::Trs(target.position(), target.rotation(), Vector3::One));
    for (const Handle<MeshRenderer>& renderer : target.FindAllDown<MeshRenderer>())
    {
        if (!renderer->enabled() || !renderer->mesh || dynamic_cast<const SkinnedRenderer*>(renderer.get()))
            continue;
        auto found =
            std::ranges::find(buffer, renderer->material, &std::pair<Material*, std::vector<MergedMesh>>::first);
        // Insertion may move the buffer, so found takes the new iterator.
        if (found == buffer.end())
            found = buffer.insert(found, {renderer->material, {}});
        found->second.push_back({renderer->mesh, toTarget * renderer->object().toWorld()});
        // Otherwise it would be drawn twice. It also keeps a later target above the same renderer
        // from merging it again.
        renderer->SetEnabled(false);
    }
    for (const auto& [material, meshes] : buffer)
    {
        Object& whole = target.world().Create(target.name());
        whole.SetLayer(target.layer());
        whole.SetPose(target.position(), target.rotation());
        MeshRenderer& renderer = whole.Add<MeshRenderer>();
        renderer.material = material;
        renderer.OwnMesh().Merge(meshes);
        renderer.Refresh();
    }
}

REFLECT(MeshCombiner, Component) { FIELDS(MeshCombiner, targets) }

} // namespace game
