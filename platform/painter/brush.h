#pragma once

#include "platform/gl/vertices.h"

namespace platform
{

/// Draws triangles with the program in use, and counts how often. All passes share it.
class Brush
{
public:
    /// For a new frame. In portions other threads draw the things that they are given so far, while this one still works
    /// out the corners of the rest.
    void Begin(bool inPortions);

    /// One triangle over the whole target.
    void Cover();
    /// All of them, so many times.
    void Draw(const GlVertices& vertices, int copies = 1);
    /// Those of some indices.
    void DrawPart(const GlVertices& vertices, int firstIndex, int count);
    /// For each vertex a square, whose corners the program sets.
    void DrawSquares(const GlVertices& vertices);

    /// Since the frame's beginning.
    int calls() const { return _calls; }

private:
    GlArray _nothing = GlArray::Make();
    int _calls = 0;
    bool _inPortions = false;
    /// Triangles since the last portion.
    int _waiting = 0;
};

} // namespace platform
