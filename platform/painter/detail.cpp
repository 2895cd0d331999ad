#include "platform/painter/detail.h"

#include <algorithm>
#include <cmath>

namespace platform
{
namespace
{

// Shares of a pixel: what is thinner is left out, and what remains changes its outline by no more.
constexpr float Unseen = 0.5f;
constexpr float Deviation = 0.6f;
// Pixels: the open end of a narrower bar and the bulge of a flatter leaf are not seen.
constexpr float OpenEnd = 2;
constexpr float FlatLeaf = 3;

/// Of what is seen of it at most: a bar is as thick as it is wide, a plate as its shorter edge is long.
float ThicknessOf(const MeshPart& part)
{
    std::array<float, 3> size{std::abs(part.size.x), std::abs(part.size.y), std::abs(part.size.z)};
    if (part.shape == Shape::Plane)
        return std::min(size[0], size[2]);
    // Letters two pixels high are a smear.
    if (part.shape == Shape::Letters)
        return size[1] / 4;
    std::ranges::sort(size);
    return size[1];
}

bool IsRound(Shape shape)
{
    return shape == Shape::Cylinder || shape == Shape::Cone || shape == Shape::Sphere || shape == Shape::Dome ||
           shape == Shape::Capsule;
}

/// The fewest around a circle that stay so near to it. Even, since spheres have half as many from pole to pole.
int CornersOf(float radius, float deviation)
{
    constexpr int Fewest = 4;
    if (deviation >= radius)
        return Fewest;
    const int half = int(std::ceil(Pi / 2 / std::acos(1 - deviation / radius)));
    return std::max(half * 2, Fewest);
}

/// Of a row of bars, such as a railing, so many become one: together they cover as much as before. False for things that
/// stand apart.
bool Join(MeshPart& part, int bars, float thickness)
{
    const float length = std::max({part.size.x, part.size.y, part.size.z});
    if (part.count < bars || Length(part.step) > length)
        return false;
    for (float* const side : {&part.size.x, &part.size.y, &part.size.z})
        *side *= *side <= thickness ? float(bars) : 1;
    part.position += part.step * (float(bars - 1) / 2);
    part.step = part.step * float(bars);
    part.count /= bars;
    return true;
}

/// Like a leaf, which shows no more than its outline.
bool IsFlat(const MeshPart& part, float pixel)
{
    const float height = std::abs(part.size.y);
    return part.shape == Shape::Sphere && height < pixel * FlatLeaf &&
           height * 4 < std::min(std::abs(part.size.x), std::abs(part.size.z));
}

/// Whether nobody sees a side that looks this way from the part's middle.
bool IsUnseen(const MeshPart& part, Vector3 outwards, float pixel)
{
    if (part.shape != Shape::Box && part.shape != Shape::Cylinder && part.shape != Shape::Capsule)
        return false;
    const std::array<float, 3> way{std::abs(outwards.x), std::abs(outwards.y), std::abs(outwards.z)};
    const std::array<float, 3> size{std::abs(part.size.x), std::abs(part.size.y), std::abs(part.size.z)};
    const auto axis = std::size_t(std::ranges::max_element(way) - way.begin());
    const auto [least, most] = std::minmax(size[(axis + 1) % 3], size[(axis + 2) % 3]);
    return (part.shape == Shape::Box && least < pixel * Unseen) || (most < pixel * OpenEnd && size[axis] > most * 2);
}

/// Adds a vertex, unless there is one since `first` that does for it.
std::uint32_t Share(std::vector<Vertex>& vertices, std::size_t first, const Vertex& vertex, bool isSmooth)
{
    // The pole of a ball has a vertex for each side.
    const float alike = isSmooth ? 0.6f : 0.999f;
    const auto found = std::find_if(vertices.begin() + std::ptrdiff_t(first), vertices.end(), [&](const Vertex& other) {
        return other.position == vertex.position && Dot(Normalized(other.normal), vertex.normal) > alike;
    });
    const auto place = std::uint32_t(found - vertices.begin());
    if (found == vertices.end())
        vertices.push_back(vertex);
    else if (isSmooth)
        found->normal += vertex.normal;
    return place;
}

} // namespace

int DetailLevelAt(float pixel)
{
    const auto beyond = std::ranges::upper_bound(DetailLevels, pixel);
    return std::max(int(beyond - DetailLevels.begin()) - 1, 0);
}

std::vector<MeshPart> CoarseParts(std::span<const MeshPart> parts, float pixel)
{
    std::vector<MeshPart> coarse;
    for (const MeshPart& part : parts)
    {
        MeshPart copy = part;
        const float thickness = ThicknessOf(part);
        const float least = pixel * Unseen;
        if (thickness < least && !Join(copy, int(std::ceil(least / thickness)), thickness))
            continue;
        if (IsRound(part.shape))
            copy.segments = std::min(part.segments, CornersOf(thickness / 2, pixel * Deviation));
        if (IsFlat(part, pixel))
            copy.shape = Shape::Cone;
        if (part.bevel < pixel * Deviation)
            copy.bevel = 0;
        coarse.push_back(std::move(copy));
    }
    return coarse;
}

Triangles CoarseTriangles(std::span<const MeshPart> parts, float pixel)
{
    Triangles all;
    Mesh mesh;
    for (const MeshPart& part : CoarseParts(parts, pixel))
    {
        mesh.parts = {part};
        mesh.Build();
        const std::size_t first = all.vertices.size();
        const bool isSmooth = part.shape == Shape::Sphere || part.shape == Shape::Dome || part.shape == Shape::Capsule;
        const Quaternion toPart = Inverse(part.rotation);
        for (std::size_t i = 0; i < mesh.indices().size(); i += 3)
        {
            const auto corner = [&](std::size_t number) -> const Vertex& {
                return mesh.vertices()[mesh.indices()[i + number]];
            };
            const Vector3 from = corner(0).position;
            const Vector3 outwards = Cross(corner(1).position - from, corner(2).position - from);
            if (IsUnseen(part, toPart * outwards, pixel))
                continue;
            for (std::size_t number = 0; number < 3; ++number)
                all.indices.push_back(Share(all.vertices, first, corner(number), isSmooth));
        }
    }
    for (Vertex& vertex : all.vertices)
        vertex.normal = Normalized(vertex.normal);
    return all;
}

} // namespace platform
