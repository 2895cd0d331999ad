#pragma once

#include "platform/gl/names.h"

#include <span>

namespace platform
{

/// Hands a list over, in place of what the buffer held. GL_STREAM_DRAW is for lists of one picture.
template <class List>
void FillBuffer(GLenum kind, const GlBuffer& buffer, const List& list, GLenum use = GL_STREAM_DRAW)
{
    const std::span items(list);
    glBindBuffer(kind, buffer);
    glBufferData(kind, GLsizeiptr(items.size_bytes()), items.data(), use);
}

/// A list that shaders read by texelFetch.
class GlList
{
public:
    /// Of one entry.
    explicit GlList(GLenum format)
    {
        glBindBuffer(GL_TEXTURE_BUFFER, _buffer);
        glBindTexture(GL_TEXTURE_BUFFER, _texture);
        glTexBuffer(GL_TEXTURE_BUFFER, format, _buffer);
    }

    template <class List>
    void Fill(const List& list)
    {
        FillBuffer(GL_TEXTURE_BUFFER, _buffer, list);
    }
    const GlTexture& texture() const { return _texture; }

private:
    GlBuffer _buffer = GlBuffer::Make();
    GlTexture _texture = GlTexture::Make();
};

} // namespace platform
