#include "platform/picture/detail.h"

#include <algorithm>
#include <cmath>

namespace platform
{
namespace
{

// Shares of a pixel: what is thinner is left out, and what remains changes its outline by no more.
constexpr float Unseen = 0.5f;
constexpr float Deviation = 0.25f;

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
    return shape == Shape::Cylinder || shape == Shape::Cone || shape == Shape::Sphere || shape == Shape::Capsule;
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
        if (ThicknessOf(part) < pixel * Unseen)
            continue;
        MeshPart& copy = coarse.emplace_back(part);
        if (IsRound(part.shape))
        {
            const float height = part.shape == Shape::Sphere ? part.size.y : 0;
            const float radius = std::max({part.size.x, height, part.size.z}) / 2;
            copy.segments = std::min(part.segments, CornersOf(radius, pixel * Deviation));
        }
        if (part.bevel < pixel * Deviation)
            copy.bevel = 0;
    }
    return coarse;
}

} // namespace platform
