#pragma once

#include "platform/painter/groups.h"
#include "platform/painter/thing_programs.h"

namespace platform
{

class Lamps;
class ShadowPass;
struct Lighting;

/// Everything that has a mesh.
class ThingPass
{
public:
    ThingPass(const std::filesystem::path& shaders, Forms& forms, Brush& brush);

    /// Finds out what is seen in a picture with so many rows, each pixel of which is the mean of so many samples.
    void Collect(const Rendering& rendering, const Sight& sight, int height, int samples);
    /// Height of the lowest thing in sight, or of the eye if that is lower.
    float lowest() const { return _lowest; }
    /// What was collected. A patient picture has all its light, whatever time that takes.
    void Draw(const Sight& sight, const Lighting& lighting, const Lamps& lamps, const ShadowPass& shadows, float time,
              bool isPatient);

private:
    ThingPrograms _programs;
    Groups _groups;
    float _lowest = 0;
};

} // namespace platform
