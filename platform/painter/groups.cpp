/*
 * Gathers the visible things of all batches into groups that one instanced call can draw. Collect
 * picks a level for each place, Add sorts the poses by level into one common list, and each group
 * remembers where its run begins. ApplyTo hands that list to the program before Draw is called for
 * the groups.
 */
#include "platform/painter/groups.h"

#include "platform/gl/program.h"
#include "platform/painter/shader_constants.h"

#include <algorithm>
#include <cmath>

namespace platform
{
namespace
{

/// The level of detail from which on nobody sees what things mirror.
constexpr int Dull = 4;

/// Along its longest axis.
float ScaleOf(const Batch::Pose& pose)
{
    const auto& [x, y, z] = pose.rows;
    return std::sqrt(std::max(
        {x.x * x.x + y.x * y.x + z.x * z.x, x.y * x.y + y.y * y.y + z.y * z.y, x.z * x.z + y.z * y.z + z.z * z.z}));
}

} // namespace

// Levels are measured in the mesh's own units: a pixel of 0.2 metres on a thing of scale 2 counts
// as 0.1, which is level 3.
int Groups::LevelAt(float pixel, const Batch::Pose& pose) { return DetailLevelAt(pixel / ScaleOf(pose)); }

void Groups::Add(const Batch& batch)
{
    // One bit for each level in use: levels 0, 2 and 2 give binary 101. If nothing is seen it
    // stays 0 and the loop ends at once.
    unsigned present = 0;
    for (const int level : _levels)
        present |= level == NoLevel ? 0 : 1u << level;
    for (int level = 0; present >> level != 0; ++level)
    {
        if ((present >> level & 1) == 0)
            continue;
        const GlVertices& form = _forms.Of(*batch.mesh, level);
        if (form.count() == 0)
            continue;
        const auto isLike = [&](const Group& group) {
            return group.form == &form && group.bones == batch.bones &&
                   (_isShadow || (group.material == batch.material && group.inFront == batch.inFront));
        };
        // Only the last group may grow, as its poses have to stay one unbroken run.
        if (_groups.empty() || !isLike(_groups.back()))
            _groups.push_back(
                {batch.mesh, &form, batch.material, batch.inFront, level >= Dull, batch.bones, int(_poses.size())});
        const auto bones = std::size_t(batch.bones);
        for (std::size_t i = 0; i < _levels.size(); ++i)
        {
            if (_levels[i] != level)
                continue;
            // Each thing has `bones` poses in a row: with 3 bones, thing 2 owns poses 6 to 8.
            const auto pose = batch.poses.begin() + std::ptrdiff_t(i * bones);
            _poses.insert(_poses.end(), pose, pose + batch.bones);
            ++_groups.back().count;
        }
    }
}

void Groups::ApplyTo(const GlProgram& program) const { program.SetList("poses", TextureNumbers::Poses, _poseList); }

void Groups::Draw(const Group& group, const GlProgram& program) const
{
    program.Set("first", group.first);
    program.Set("bones", group.bones);
    _brush.Draw(*group.form, group.count);
}

} // namespace platform
