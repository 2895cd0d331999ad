#include "platform/picture/detail.h"

#include <algorithm>
#include <cmath>

namespace platform
{
namespace
{

// Shares of a pixel: what is thinner is left out, and what remains changes its outline by no more.
constexpr float Unseen = 0.5f;
constexpr float Deviation = 0.5f;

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
        if (part.bevel < pixel * Deviation)
            copy.bevel = 0;
        coarse.push_back(std::move(copy));
    }
    return coarse;
}

} // namespace platform
