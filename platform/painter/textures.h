#pragma once

#include "platform/gl/names.h"
#include "platform/painter/by_life.h"

namespace platform
{

struct Picture;

/// Pictures as shaders read them.
class Textures
{
public:
    GLuint Of(const Picture& picture);
    void FreeUnused() { _textures.FreeUnused(); }

private:
    ByLife<GlTexture> _textures;
};

} // namespace platform
