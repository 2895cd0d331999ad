#pragma once

#include "platform/gl/names.h"

namespace platform
{

/// Pixels to draw into, with depth.
class GlTarget
{
public:
    /// A depth format makes a target without colours, whose texture answers comparisons. `samples` above 1 smooths
    /// edges; such a target is only read through ResolveTo.
    void Resize(int width, int height, GLenum format, int samples);
    void Use() const;
    void ResolveTo(const GlTarget& other) const;
    GLuint texture() const { return _color ? _color : _depth; }
    GLuint depth() const { return _depth; }
    int width() const { return _width; }
    int height() const { return _height; }
    int samples() const { return _samples; }

private:
    int _width = 0;
    int _height = 0;
    int _samples = 0;
    GlFrame _frame;
    GlTexture _color;
    GlTexture _depth;
};

} // namespace platform
