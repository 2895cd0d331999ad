#include "platform/painter/targets.h"

#include "platform/gl/program.h"
#include "platform/painter/shader_constants.h"
#include "platform/picture/camera.h"

namespace platform
{

void Targets::BeginWorld(int width, int height, int samples, Color horizon)
{
    _samples = samples;
    light.Resize(width, height, GL_RGBA16F, 1);
    if (samples > 1)
        smooth.Resize(width, height, GL_RGBA16F, samples);
    (samples > 1 ? smooth : light).Use();
    // What shines through gaps that are too narrow to look for the sky in them.
    const Vector3 behind = Linear(horizon);
    const float pixel[] = {behind.x, behind.y, behind.z, 1};
    glClearBufferfv(GL_COLOR, 0, pixel);
    glClear(GL_DEPTH_BUFFER_BIT);
}

void Targets::EndWorld()
{
    if (_samples > 1)
        smooth.ResolveTo(light);
}

void Targets::ApplyDepthTo(const GlProgram& program, const Camera& camera) const
{
    program.SetTexture("depth", TextureNumbers::Depth, light.depth());
    program.Set("planes", Vector2{camera.nearPlane, camera.farPlane});
}

} // namespace platform
