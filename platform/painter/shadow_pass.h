#pragma once

#include "platform/gl/program.h"
#include "platform/gl/target.h"
#include "platform/painter/groups.h"

namespace platform
{

struct Lighting;

/// Where the sun does not reach: a sharp map about the viewer and a wide one.
class ShadowPass
{
public:
    ShadowPass(const std::filesystem::path& shaders, Forms& forms, Brush& brush);

    /// The ground is at `lowest`, the lowest thing in sight; the screen has so many rows.
    void Draw(const Rendering& rendering, const Sight& sight, const Lighting& lighting, float lowest, int screenHeight);
    /// For programs that read the shadows. They are in use.
    void ApplyTo(const GlProgram& program) const;

private:
    Matrix4 ToClip(const Light& sun, Vector3 middle, float reach) const;

    GlProgram _program;
    /// Both maps side by side.
    GlTarget _map;
    Matrix4 _toClip[2];
    /// In each: lists that keep their size from picture to picture cost drivers less.
    Groups _groups[2];
};

} // namespace platform
