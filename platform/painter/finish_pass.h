#pragma once

#include "platform/gl/program.h"
#include "platform/painter/brush.h"

namespace platform
{

class Rendering;
struct Targets;

/// Makes of the world's light the picture that screens are given.
class FinishPass
{
public:
    FinishPass(const std::filesystem::path& shaders, Brush& brush);

    /// What post-processing does.
    struct Effects
    {
        bool colors;
        /// That of ShadePass.
        bool shade;
        /// Takes the steps from edges that have one sample for each pixel.
        bool smooth;
    };
    void Draw(const Rendering& rendering, const Targets& targets, const Effects& effects);

private:
    Brush& _brush;
    GlPrograms _programs;
};

} // namespace platform
