#pragma once

#include "platform/base/math.h"
#include "platform/gl/buffers.h"

#include <cstddef>
#include <cstdint>
#include <type_traits>
#include <vector>

namespace platform
{

/// What vertex shaders read, corner by corner.
class GlVertices
{
public:
    /// Of these fields, in the order in which shaders number them. Whole numbers without a sign are colours, packed into
    /// four bytes.
    template <class Vertex, class... Fields>
    explicit GlVertices(Fields Vertex::*... fields)
    {
        static const Vertex sample{};
        const auto offset = [](const auto& field) {
            return std::size_t(reinterpret_cast<const char*>(&field) - reinterpret_cast<const char*>(&sample));
        };
        glBindVertexArray(_array);
        glBindBuffer(GL_ARRAY_BUFFER, _vertices);
        (AddField(FormatOf<Fields>(), sizeof(Vertex), offset(sample.*fields)), ...);
    }

    /// Three for each triangle.
    template <class Vertex>
    void Fill(const std::vector<Vertex>& vertices, GLenum use = GL_STREAM_DRAW)
    {
        FillBuffer(GL_ARRAY_BUFFER, _vertices, vertices, use);
        _hasIndices = false;
        _count = int(vertices.size());
    }
    /// Triangles that share them: `indices` has three for each.
    template <class Vertex>
    void Fill(const std::vector<Vertex>& vertices, const std::vector<std::uint32_t>& indices,
              GLenum use = GL_STREAM_DRAW)
    {
        Fill(vertices, use);
        glBindVertexArray(_array);
        FillBuffer(GL_ELEMENT_ARRAY_BUFFER, _indices, indices, use);
        _hasIndices = true;
        _count = int(indices.size());
    }
    /// From now on each vertex is for a whole copy of what is drawn.
    void ReadOncePerCopy();

    void Use() const { glBindVertexArray(_array); }
    bool hasIndices() const { return _hasIndices; }
    /// Of indices, or else of vertices.
    int count() const { return _count; }

private:
    struct Format
    {
        int count;
        GLenum type;
    };
    template <class Field>
    static constexpr Format FormatOf()
    {
        if constexpr (std::is_same_v<Field, std::uint32_t>)
            return {4, GL_UNSIGNED_BYTE};
        else if constexpr (std::is_same_v<Field, std::int32_t>)
            return {1, GL_INT};
        else
            return {sizeof(Field) / sizeof(float), GL_FLOAT};
    }
    void AddField(Format format, std::size_t size, std::size_t offset);

    GlArray _array = GlArray::Make();
    GlBuffer _vertices = GlBuffer::Make();
    GlBuffer _indices = GlBuffer::Make();
    GLuint _fields = 0;
    bool _hasIndices = false;
    int _count = 0;
};

} // namespace platform
