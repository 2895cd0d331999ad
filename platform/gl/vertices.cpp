/*
 * Records in a vertex array how shaders read the fields of a vertex, and can make vertices advance
 * by copy.
 */
#include "platform/gl/vertices.h"

namespace platform
{

void GlVertices::AddField(Format format, std::size_t size, std::size_t offset)
{
    const GLuint place = _fields++;
    const void* const begin = reinterpret_cast<const void*>(offset);
    glEnableVertexAttribArray(place);
    // Integers need this call to stay whole; the other turns colour bytes into 0 to 1.
    if (format.type == GL_INT)
        glVertexAttribIPointer(place, format.count, format.type, GLsizei(size), begin);
    else
        glVertexAttribPointer(place, format.count, format.type, format.type != GL_FLOAT, GLsizei(size), begin);
}

void GlVertices::ReadOncePerCopy()
{
    glBindVertexArray(_array);
    for (GLuint place = 0; place < _fields; ++place)
        glVertexAttribDivisor(place, 1);
}

} // namespace platform
