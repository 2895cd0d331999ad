#pragma once

#include "platform/picture/mesh.h"

#include <array>
#include <span>
#include <vector>

namespace platform
{

/// Metres that a pixel covers, from which on each coarser form of a mesh looks the same.
inline constexpr std::array<float, 7> DetailLevels{0, 0.02f, 0.04f, 0.08f, 0.16f, 0.32f, 0.64f};

/// The last level that may be shown where a pixel covers so many metres.
int DetailLevelAt(float pixel);

/// Without what nobody sees where a pixel covers so many metres: thin things, bevels, most corners of round shapes.
std::vector<MeshPart> CoarseParts(std::span<const MeshPart> parts, float pixel);

/// What is drawn of a mesh.
struct Triangles
{
    std::vector<Vertex> vertices;
    /// Three for each.
    std::vector<std::uint32_t> indices;
};

/// Of the coarse parts, without the ends of thin bars and the edges of thin plates, and with as few vertices as can be.
Triangles CoarseTriangles(std::span<const MeshPart> parts, float pixel);

} // namespace platform
