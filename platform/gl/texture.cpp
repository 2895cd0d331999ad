/*
 * Makes two-dimensional textures without mipmaps and sets how they are read; both functions leave
 * the texture bound.
 */
#include "platform/gl/texture.h"

namespace platform
{

GlTexture MakeTexture(int width, int height, GLenum format, const void* pixels, GLint beyond)
{
    GlTexture texture = GlTexture::Make();
    glBindTexture(GL_TEXTURE_2D, texture);
    const GLenum colors = format == GL_DEPTH_COMPONENT24 ? GL_DEPTH_COMPONENT : format == GL_R8 ? GL_RED : GL_RGBA;
    // Rows follow each other without gaps; by default a row of 5 single bytes would be read as 8.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(format), width, height, 0, colors, GL_UNSIGNED_BYTE, pixels);
    // The filter OpenGL starts with wants mipmaps, and there are none.
    SetFilter(texture, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, beyond);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, beyond);
    return texture;
}

void SetFilter(GLuint texture, GLint filter)
{
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
}

} // namespace platform
