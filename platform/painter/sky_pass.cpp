#include "platform/painter/sky_pass.h"

#include "platform/painter/lighting.h"
#include "platform/painter/limit.h"
#include "platform/painter/sight.h"

namespace platform
{

SkyPass::SkyPass(const std::filesystem::path& shaders, Brush& brush)
    : _brush(brush), _programs(shaders, "sky.vert", "sky.frag", {"dark", "clouds", "diving"})
{
}

void SkyPass::Draw(const Sight& sight, const Lighting& lighting, float time)
{
    const Camera& camera = sight.camera();
    const GlProgram& program = _programs.With({lighting.night() > 0, !camera.sky, lighting.isUnderwater()});
    program.Use();
    program.Set("forward", camera.object().forward());
    program.Set("right", camera.object().right());
    program.Set("up", camera.object().up());
    program.Set("spread", sight.isMap() ? Vector2::Zero : camera.SpreadAt(1));
    program.Set("time", time);
    lighting.ApplyTo(program);
    const Limit limit(sight.hiding().SkyArea());
    // It lies at the far end of all depths, as does what was cleared.
    const GlSwitch depthTest(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    _brush.Cover();
    glDepthFunc(GL_LESS);
}

} // namespace platform
