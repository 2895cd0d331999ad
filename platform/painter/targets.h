#pragma once

#include "platform/base/math.h"
#include "platform/gl/target.h"

namespace platform
{

class Camera;
class GlProgram;

/// What one camera's picture is drawn into, from the first to the last.
struct Targets
{
    /// Several samples for each pixel, where edges are smoothed.
    GlTarget smooth;
    /// The light of the world, and how far away it comes from.
    GlTarget light;
    /// How open each place is to light from all around.
    GlTarget shade;
    /// As screens are given it.
    GlTarget picture;

    /// Until EndWorld the world's light is drawn, each pixel the mean of so many samples. It begins with that of the
    /// horizon.
    void BeginWorld(int width, int height, int samples, Color horizon);
    void EndWorld();
    /// For programs that ask how far away the world behind their pixels is.
    void ApplyDepthTo(const GlProgram& program, const Camera& camera) const;

private:
    int _samples = 1;
};

} // namespace platform
