/*
 * Draws the final picture as one triangle over the whole target. The effects choose the variant of
 * the program, which reads the light and shade textures and writes to the picture target.
 */
#include "platform/painter/finish_pass.h"

#include "platform/effects/effects.h"
#include "platform/gl/texture.h"
#include "platform/painter/shader_constants.h"
#include "platform/painter/targets.h"
#include "platform/picture/render.h"

#include <algorithm>
#include <cmath>

namespace platform
{

FinishPass::FinishPass(const std::filesystem::path& shaders, Brush& brush)
    : _brush(brush), _programs(shaders, "finish.vert", "finish.frag", {"effects", "hasShade", "smooths"})
{
}

void FinishPass::Draw(const Rendering& rendering, const Targets& targets, const Effects& effects)
{
    const ColorAdjustments colors = rendering.volume() ? rendering.volume()->applied() : ColorAdjustments{};
    const Color flash = rendering.effects().flash();
    const GlProgram& program = _programs.With({effects.colors, effects.shade, effects.smooth});
    program.Use();
    // An exposure of 1 doubles the light. A contrast of 50 gives a factor of 1.5, and from -100
    // down it stays at 0.
    program.Set("grade", Vector2{std::exp2(colors.postExposure), std::max(1 + colors.contrast / 100, 0.0f)});
    program.Set("flash", Vector4{flash.r, flash.g, flash.b, flash.a});
    // Nearest gives the smoothing variant single pixels, not blends of neighbours.
    SetFilter(targets.light.texture(), effects.smooth ? GL_NEAREST : GL_LINEAR);
    program.SetTexture("picture", TextureNumbers::Own, targets.light.texture());
    program.SetTexture("shade", TextureNumbers::Shade, targets.shade.texture());
    targets.picture.Use();
    _brush.Cover();
}

} // namespace platform
