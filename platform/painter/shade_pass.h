#pragma once

#include "platform/gl/program.h"
#include "platform/painter/brush.h"

namespace platform
{

class Camera;
struct Targets;

/// Corners and the ground below things, which get less light from all around.
class ShadePass
{
public:
    ShadePass(const std::filesystem::path& shaders, Brush& brush);

    /// From the depth of the finished world. Qualities as in RenderingSettings.
    void Draw(const Camera& camera, Targets& targets, int quality);

private:
    Brush& _brush;
    GlProgram _program;
};

} // namespace platform
