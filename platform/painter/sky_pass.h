#pragma once

#include "platform/gl/program.h"
#include "platform/painter/brush.h"

namespace platform
{

class Sight;
struct Lighting;

/// Sky, clouds and sun, wherever nothing covers them.
class SkyPass
{
public:
    SkyPass(const std::filesystem::path& shaders, Brush& brush);

    /// After all that may cover it.
    void Draw(const Sight& sight, const Lighting& lighting, float time);

private:
    Brush& _brush;
    GlPrograms _programs;
};

} // namespace platform
