/*
 * Issues draw calls with the program that the caller has put in use, and counts them from Begin
 * on. Each method binds its own vertex array first. Only Draw adds to the waiting triangles, and
 * when portions are wanted it flushes once enough have gathered.
 */
#include "platform/painter/brush.h"

namespace platform
{
namespace
{

/// Triangles that a processor may draw while the next ones are prepared.
constexpr int Portion = 15000;

} // namespace

void Brush::Begin(bool inPortions)
{
    _inPortions = inPortions;
    _calls = 0;
}

void Brush::Cover()
{
    glBindVertexArray(_nothing);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    ++_calls;
}

void Brush::Draw(const GlVertices& vertices, int copies)
{
    vertices.Use();
    if (vertices.hasIndices())
        glDrawElementsInstanced(GL_TRIANGLES, vertices.count(), GL_UNSIGNED_INT, nullptr, copies);
    else
        glDrawArraysInstanced(GL_TRIANGLES, 0, vertices.count(), copies);
    ++_calls;
    // With 36 indices and 10 copies, 36 / 3 * 10 = 120 triangles are added.
    _waiting += vertices.count() / 3 * copies;
    if (!_inPortions || _waiting < Portion)
        return;
    glFlush();
    _waiting = 0;
}

void Brush::DrawPart(const GlVertices& vertices, int firstIndex, int count)
{
    vertices.Use();
    glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(std::size_t(firstIndex) * sizeof(std::uint32_t)));
    ++_calls;
}

void Brush::DrawSquares(const GlVertices& vertices)
{
    vertices.Use();
    glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, vertices.count());
    ++_calls;
}

} // namespace platform
