#pragma once

#include "platform/gl/program.h"
#include "platform/gl/target.h"
#include "platform/painter/brush.h"

namespace platform
{

class Forms;
class Rendering;
class Sight;
struct Targets;

/// Lines around what is highlighted.
class OutlinePass
{
public:
    OutlinePass(const std::filesystem::path& shaders, Forms& forms, Brush& brush);

    /// Over the finished picture.
    void Draw(const Rendering& rendering, const Sight& sight, const Targets& targets);

private:
    /// What is outlined, in its colours. Returns the width of the lines, 0 without any.
    float DrawMask(const Rendering& rendering, const Sight& sight, const Targets& targets);
    void BeginMask(const Sight& sight, const Targets& targets);

    Forms& _forms;
    Brush& _brush;
    GlProgram _maskProgram;
    GlProgram _program;
    GlTarget _mask;
    /// Of one thing after the other.
    GlList _poses{GL_RGBA32F};
};

} // namespace platform
