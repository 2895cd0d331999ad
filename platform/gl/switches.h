#pragma once

#include <epoxy/gl.h>

namespace platform
{

// What is switched on here stays so until the end of its scope: everybody begins with all of it off.

/// One of OpenGL's abilities.
class GlSwitch
{
public:
    explicit GlSwitch(GLenum ability) : _ability(ability) { glEnable(ability); }
    GlSwitch(const GlSwitch&) = delete;
    ~GlSwitch() { glDisable(_ability); }

private:
    GLenum _ability;
};

/// Lays new pixels over those that are there. They hide nothing that comes later, and the picture stays opaque.
class GlOverlay
{
public:
    /// By their transparency, or GL_ONE for colours that have it in them.
    explicit GlOverlay(GLenum share = GL_SRC_ALPHA) : _blend(GL_BLEND)
    {
        glBlendFuncSeparate(share, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        glDepthMask(GL_FALSE);
    }
    ~GlOverlay() { glDepthMask(GL_TRUE); }

private:
    GlSwitch _blend;
};

} // namespace platform
