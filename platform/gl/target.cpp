/*
 * Makes and binds framebuffers whose colours and depth are textures that later passes can read.
 * Resize builds them anew when the size or sample count changes, Use directs drawing into them,
 * and ResolveTo boils several samples down to one in another target.
 */
#include "platform/gl/target.h"

#include "platform/gl/texture.h"

#include <stdexcept>

namespace platform
{
namespace
{

GlTexture MakeSamples(int width, int height, GLenum format, int samples)
{
    GlTexture texture = GlTexture::Make();
    glBindTexture(GL_TEXTURE_2D_MULTISAMPLE, texture);
    glTexImage2DMultisample(GL_TEXTURE_2D_MULTISAMPLE, samples, format, width, height, GL_TRUE);
    return texture;
}

} // namespace

// The format is not compared, so a target must be given the same one each time.
void GlTarget::Resize(int width, int height, GLenum format, int samples)
{
    if (width == _width && height == _height && samples == _samples)
        return;
    _width = width;
    _height = height;
    _samples = samples;
    _frame = GlFrame::Make();
    glBindFramebuffer(GL_FRAMEBUFFER, _frame);
    const auto add = [&](GLenum place, GLenum pixels) {
        GlTexture texture =
            samples > 1 ? MakeSamples(width, height, pixels, samples) : MakeTexture(width, height, pixels);
        const GLenum kind = samples > 1 ? GL_TEXTURE_2D_MULTISAMPLE : GL_TEXTURE_2D;
        glFramebufferTexture2D(GL_FRAMEBUFFER, place, kind, texture, 0);
        return texture;
    };
    _depth = add(GL_DEPTH_ATTACHMENT, GL_DEPTH_COMPONENT24);
    if (format == GL_DEPTH_COMPONENT24)
    {
        // Works on _depth, which MakeTexture has left bound; a depth format therefore needs a
        // sample count of 1.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
        // A frame without colours has to say so, or it may count as incomplete.
        glDrawBuffer(GL_NONE);
        glReadBuffer(GL_NONE);
    }
    else
    {
        // Between two things there is nothing at the mean of their distances.
        if (samples == 1)
            SetFilter(_depth, GL_NEAREST);
        _color = add(GL_COLOR_ATTACHMENT0, format);
    }
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        throw std::runtime_error("the graphics driver refuses the render target");
}

void GlTarget::Use() const
{
    glBindFramebuffer(GL_FRAMEBUFFER, _frame);
    glViewport(0, 0, _width, _height);
}

// OpenGL demands equal sizes when it resolves several samples. Both bindings are changed, so a
// target must be chosen by Use before the next drawing.
void GlTarget::ResolveTo(const GlTarget& other) const
{
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, other._frame);
    glBlitFramebuffer(0, 0, _width, _height, 0, 0, other._width, other._height,
                      GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT, GL_NEAREST);
}

} // namespace platform
