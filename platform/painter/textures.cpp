#include "platform/painter/textures.h"

#include "platform/gl/texture.h"
#include "platform/picture/picture.h"

namespace platform
{

GLuint Textures::Of(const Picture& picture)
{
    GlTexture& texture = _textures[picture.life];
    if (!texture)
    {
        texture = MakeTexture(picture.width, picture.height, GL_RGBA8, picture.pixels.data());
        // For those that are shown smaller than they are.
        glGenerateMipmap(GL_TEXTURE_2D);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    }
    return texture;
}

} // namespace platform
