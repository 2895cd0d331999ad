#pragma once

#include "platform/gl/program.h"
#include "platform/painter/brush.h"

namespace platform
{

class LineRenderer;
class Sight;

/// Lines and trails in the world, as wide ribbons that face the camera.
class LinePass
{
public:
    LinePass(const std::filesystem::path& shaders, Brush& brush);

    void Draw(const std::vector<LineRenderer*>& lines, const Sight& sight);

private:
    struct Corner
    {
        Vector3 position;
        Color color;
    };

    Brush& _brush;
    GlProgram _program;
    std::vector<Corner> _corners;
    GlVertices _vertices{&Corner::position, &Corner::color};
};

} // namespace platform
