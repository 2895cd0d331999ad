/*
 * Outlines highlighted things in two steps. DrawMask draws their forms in the colours of their
 * profiles into a texture of its own, and Draw then covers the finished picture with a program
 * that reads this mask. Both steps use the depth in `targets`, so the world has to be drawn
 * before. One width serves the whole picture, the greatest among the profiles drawn.
 */
#include "platform/painter/outline_pass.h"

#include "platform/gl/switches.h"
#include "platform/painter/forms.h"
#include "platform/painter/shader_constants.h"
#include "platform/painter/sight.h"
#include "platform/painter/targets.h"
#include "platform/picture/highlight.h"

#include <algorithm>

namespace platform
{

OutlinePass::OutlinePass(const std::filesystem::path& shaders, Forms& forms, Brush& brush)
    : _forms(forms), _brush(brush), _maskProgram(shaders, "world.vert", "mask.frag", Unlit),
      _program(shaders, "screen.vert", "outline.frag")
{
}

void OutlinePass::Draw(const Rendering& rendering, const Sight& sight, const Targets& targets)
{
    // Profiles count pixels on a screen of this height.
    constexpr float Height = 1080;
    // This also gives the mask its size, which the next steps read, and leaves it as the target;
    // the picture has to be put in use again before covering it.
    const float width = DrawMask(rendering, sight, targets);
    if (width <= 0)
        return;
    _program.Use();
    // A width of 3 becomes 2 on a mask that is 720 high.
    _program.Set("width", width * float(_mask.height()) / Height);
    _program.SetTexture("mask", TextureNumbers::Own, _mask.texture());
    targets.ApplyDepthTo(_program, sight.camera());
    targets.picture.Use();
    const GlOverlay overlay;
    _brush.Cover();
}

float OutlinePass::DrawMask(const Rendering& rendering, const Sight& sight, const Targets& targets)
{
    float width = 0;
    bool isEmpty = true;
    for (const HighlightEffect* const effect : rendering.highlights())
    {
        const HighlightProfile* const profile = effect->profile();
        if (!effect->highlighted() || !profile)
            continue;
        for (const Handle<MeshRenderer>& renderer : effect->renderers())
        {
            // A handle may have lost its renderer. It then gets no poses, and the check below
            // stops at that before it reaches for the mesh.
            const std::span<const Batch::Pose> poses =
                renderer ? rendering.PosesOf(*renderer) : std::span<const Batch::Pose>();
            if (poses.empty() || !renderer->mesh)
                continue;
            // Only the first thing that is really drawn clears the mask and puts its program in
            // use. With none, the mask of an earlier picture stays as it is, and the width of 0
            // keeps Draw from reading it.
            if (std::exchange(isEmpty, false))
                BeginMask(sight, targets);
            width = std::max(width, profile->width);
            // The finished picture is past linear light.
            _maskProgram.Set("color", Vector3{profile->color.r, profile->color.g, profile->color.b});
            _maskProgram.Set("bones", int(poses.size()));
            _poses.Fill(poses);
            _brush.Draw(_forms.Of(*renderer->mesh, 0));
        }
    }
    return width;
}

void OutlinePass::BeginMask(const Sight& sight, const Targets& targets)
{
    // As large as `light` rather than the picture, which is why Draw scales the width by the
    // height of the mask.
    _mask.Resize(targets.light.width(), targets.light.height(), GL_RGBA8, 1);
    _mask.Use();
    glClear(GL_COLOR_BUFFER_BIT);
    _maskProgram.Use();
    _maskProgram.Set("toClip", sight.toClip());
    // Bound once here; DrawMask fills the list again for each thing.
    _maskProgram.SetList("poses", TextureNumbers::Poses, _poses);
    targets.ApplyDepthTo(_maskProgram, sight.camera());
}

} // namespace platform
