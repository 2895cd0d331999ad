#include "platform/painter/shade_pass.h"

#include "platform/painter/targets.h"
#include "platform/picture/camera.h"

namespace platform
{

ShadePass::ShadePass(const std::filesystem::path& shaders, Brush& brush)
    : _brush(brush), _program(shaders, "screen.vert", "shade.frag")
{
}

void ShadePass::Draw(const Camera& camera, Targets& targets, int quality)
{
    targets.shade.Resize((targets.light.width() + 1) / 2, (targets.light.height() + 1) / 2, GL_R8, 1);
    targets.shade.Use();
    _program.Use();
    _program.Set("spread", camera.SpreadAt(1));
    _program.Set("samples", quality > 1 ? 16 : 8);
    targets.ApplyDepthTo(_program, camera);
    _brush.Cover();
}

} // namespace platform
