#pragma once

#include "platform/gl/names.h"

namespace platform
{

/// Of pixels with a byte for each of the format's colours, or else to be drawn into. It stays bound. Beyond its edges it
/// goes on as they are, or with GL_REPEAT from the other side.
GlTexture MakeTexture(int width, int height, GLenum format, const void* pixels = nullptr,
                      GLint beyond = GL_CLAMP_TO_EDGE);
/// GL_LINEAR reads smoothly between pixels, which costs a processor twice as much as GL_NEAREST.
void SetFilter(GLuint texture, GLint filter);

} // namespace platform
