#pragma once

#include <epoxy/gl.h>

#include <utility>

namespace platform
{

/// Something of OpenGL's, by the name that it gave; taken back with its owner. Both functions take a count and a list.
template <auto& Generate, auto& Delete>
class GlName
{
public:
    /// Of nothing.
    GlName() = default;
    static GlName Make()
    {
        GlName made;
        Generate(1, &made._name);
        return made;
    }
    GlName(GlName&& other) noexcept : _name(std::exchange(other._name, 0)) {}
    GlName& operator=(GlName&& other) noexcept
    {
        std::swap(_name, other._name);
        return *this;
    }
    ~GlName()
    {
        if (_name)
            Delete(1, &_name);
    }
    operator GLuint() const { return _name; }

private:
    GLuint _name = 0;
};

using GlBuffer = GlName<glGenBuffers, glDeleteBuffers>;
using GlArray = GlName<glGenVertexArrays, glDeleteVertexArrays>;
using GlTexture = GlName<glGenTextures, glDeleteTextures>;
using GlFrame = GlName<glGenFramebuffers, glDeleteFramebuffers>;

} // namespace platform
