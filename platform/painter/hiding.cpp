/*
 * Keeps a small picture of how near the big boxes are, to tell what they hide from the camera.
 * Begin empties it for a camera, Add draws the visible sides of a block into it, and only then do
 * Hides and the area methods give useful answers. Pixels hold 1 / distance, so larger is nearer
 * and 0 means that nothing is there. For a parallel camera nothing counts as hidden and areas are
 * the whole picture.
 */
#include "platform/painter/hiding.h"

#include "platform/picture/camera.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace platform
{
namespace
{

/// Metres that a box is thick if it is worth while to look what it hides.
constexpr float Thick = 2.5f;

/// The first pixel whose middle lies at the place or beyond.
int PixelFrom(float place, int count) { return int(std::ceil(Clamp(place, 0, float(count)) - 0.5f)); }

// Leaves out the fourth column, the pose's place, so that it also serves for directions.
Vector3 Turn(const Batch::Pose& pose, Vector3 local)
{
    const auto along = [=](Vector4 row) { return Dot(Vector3{row.x, row.y, row.z}, local); };
    return {along(pose.rows[0]), along(pose.rows[1]), along(pose.rows[2])};
}

} // namespace

std::vector<Block> BlocksOf(const Mesh& mesh)
{
    std::vector<Block> blocks;
    for (const MeshPart& part : mesh.parts)
    {
        const Vector3 half = part.size / 2;
        // A box of 3 by 3 by 2 metres is left out, since its smallest half is 1 and not 1.25. A
        // bevelled box fills less than its block, which would hide things that are seen past its
        // edges.
        if (part.shape == Shape::Box && std::min({half.x, half.y, half.z}) >= Thick / 2 && part.bevel <= 0 &&
            part.taper == 1 && part.bone == 0)
            blocks.push_back({part.position,
                              {part.rotation * Vector3{half.x, 0, 0}, part.rotation * Vector3{0, half.y, 0},
                               part.rotation * Vector3{0, 0, half.z}}});
    }
    return blocks;
}

void Hiding::Begin(const Camera& camera)
{
    _isMap = camera.parallelHeight > 0;
    _toView = camera.toView();
    const Vector2 spread = camera.SpreadAt(1);
    // Pixels for each unit of x / z. What lies at the edge of the view, x / z = spread.x, lands
    // Width / 2 from the middle.
    _scale = {float(Width) / (2 * spread.x), float(Height) / (2 * spread.y)};
    _nearPlane = camera.nearPlane;
    _nearness.assign(std::size_t(Width * Height), 0);
}

void Hiding::Add(const Block& block, const Batch::Pose& pose)
{
    const Vector3 place{pose.rows[0].w, pose.rows[1].w, pose.rows[2].w};
    const Vector3 center = TransformPoint(_toView, place + Turn(pose, block.center));
    std::array<Vector3, 3> halves;
    for (std::size_t axis = 0; axis < 3; ++axis)
        halves[axis] = TransformVector(_toView, Turn(pose, block.halves[axis]));
    // Opposite sides come in pairs, one for each axis. The camera is the origin here, so the signs
    // of `away` and `thickness` tell which of the two faces it.
    for (std::size_t axis = 0; axis < 3; ++axis)
    {
        const Vector3 half = halves[axis];
        const Vector3 u = halves[(axis + 1) % 3];
        const Vector3 v = halves[(axis + 2) % 3];
        const Vector3 normal = Cross(u, v);
        const float away = Dot(normal, center);
        const float thickness = Dot(normal, half);
        // Of two sides the camera sees one, and from between them none.
        if (std::abs(away) <= std::abs(thickness))
            continue;
        // With the center 10 ahead and a half of 2 towards the same way, the product is positive
        // and the side at 8 is taken, not the one at 12.
        const Vector3 middle = center + half * (away * thickness > 0 ? -1.0f : 1.0f);
        const Vector3 corners[] = {middle - u - v, middle + u - v, middle + u + v, middle - u + v};
        // What reaches behind the camera is cut off.
        std::array<Vector3, 8> ahead;
        std::size_t count = 0;
        for (std::size_t i = 0; i < 4; ++i)
        {
            const Vector3 from = corners[i];
            const Vector3 to = corners[(i + 1) % 4];
            if (from.z >= _nearPlane)
                ahead[count++] = from;
            // The crossing follows its starting corner, which keeps the outline in order. The two
            // depths differ here, so the division is sound. If all corners are behind, none remain
            // and DrawSide draws nothing.
            if ((from.z >= _nearPlane) != (to.z >= _nearPlane))
                ahead[count++] = Lerp(from, to, (_nearPlane - from.z) / (to.z - from.z));
        }
        DrawSide(std::span(ahead).first(count), normal / Dot(normal, middle));
    }
}

// The corners must form a convex outline ahead of the camera and are overwritten with pixel
// places. The plane is scaled so that its dot product with any point on the side is 1; divided by
// z, this gives 1 / z from x / z and y / z.
void Hiding::DrawSide(std::span<Vector3> corners, Vector3 plane)
{
    constexpr float Middle[] = {float(Width) / 2, float(Height) / 2};
    float lowest = Height;
    float highest = 0;
    for (Vector3& corner : corners)
    {
        corner = {corner.x / corner.z * _scale.x + Middle[0], corner.y / corner.z * _scale.y + Middle[1], 0};
        lowest = std::min(lowest, corner.y);
        highest = std::max(highest, corner.y);
    }
    const int bottom = PixelFrom(lowest, Height);
    const int top = PixelFrom(highest, Height);
    // Empty spans, which the edges below widen to the left and right.
    for (int row = bottom; row < top; ++row)
        _spans[std::size_t(row)] = {float(Width), 0};
    for (std::size_t i = 0; i < corners.size(); ++i)
    {
        Vector3 low = corners[i];
        Vector3 high = corners[(i + 1) % corners.size()];
        // Neighbours then have the same edge to the last digit.
        if (low.y > high.y)
            std::swap(low, high);
        // A level edge begins and ends at the same row, so the loop does not run and nothing is
        // divided by zero.
        const int end = PixelFrom(high.y, Height);
        for (int row = PixelFrom(low.y, Height); row < end; ++row)
        {
            const float x = low.x + (float(row) + 0.5f - low.y) / (high.y - low.y) * (high.x - low.x);
            auto& [left, right] = _spans[std::size_t(row)];
            left = std::min(left, x);
            right = std::max(right, x);
        }
    }
    // On a plane 1 / distance changes evenly from pixel to pixel.
    const float step = plane.x / _scale.x;
    for (int row = bottom; row < top; ++row)
    {
        const auto [left, right] = _spans[std::size_t(row)];
        // The value for the middle of pixel 0. A wall straight across at distance 8 has the plane
        // (0, 0, 1/8) and gives 0.125 everywhere.
        const float first = plane.z + plane.y * (float(row) + 0.5f - Middle[1]) / _scale.y + step * (0.5f - Middle[0]);
        float* const pixels = &_nearness[std::size_t(row * Width)];
        const int end = PixelFrom(right, Width);
        // The nearer side wins, so blocks can be added in any order.
        for (int x = PixelFrom(left, Width); x < end; ++x)
            pixels[x] = std::max(pixels[x], first + step * float(x));
    }
}

Hiding::Area Hiding::AreaOf(Vector3 center, float radius) const
{
    const Vector3 place = TransformPoint(_toView, center);
    if (_isMap || place.z - radius <= _nearPlane)
        return {0, 0, Width, Height};
    // Where lines from the camera touch the ball.
    const auto ends = [&](float across, float scale, int count) {
        // Positive, since the whole ball lies ahead. For a ball straight ahead at 5 with radius 3
        // it is 16, the reach is 3 * 4 = 12, and the lines touch at -0.75 and 0.75.
        const float square = place.z * place.z - radius * radius;
        const float reach = radius * std::sqrt(across * across + square);
        const float middle = float(count) / 2;
        const auto at = [&](float touch) { return Clamp(touch / square * scale + middle, 0, float(count)); };
        // Rounded outwards, so that pixels which the ball only partly covers belong to the area.
        return std::pair(int(at(across * place.z - reach)), int(std::ceil(at(across * place.z + reach))));
    };
    const auto [left, right] = ends(place.x, _scale.x, Width);
    const auto [bottom, top] = ends(place.y, _scale.y, Height);
    return {left, bottom, right, top};
}

// The ball is hidden if every pixel of its area holds something at least as near as its foremost
// point. At distance 20 with radius 2 that is 1 / 18, which a wall at 8 exceeds with 1 / 8. Wholly
// beside the picture, the area is empty and the ball counts as hidden.
bool Hiding::Hides(Vector3 center, float radius) const
{
    const float front = TransformPoint(_toView, center).z - radius;
    if (_isMap || front <= _nearPlane)
        return false;
    const Area area = AreaOf(center, radius);
    const float nearest = 1 / front;
    for (int row = area.bottom; row < area.top; ++row)
    {
        const float* const pixels = &_nearness[std::size_t(row * Width)];
        // Without a way out of the loop the compiler compares many at once.
        int open = 0;
        for (int x = area.left; x < area.right; ++x)
            open |= int(pixels[x] < nearest);
        if (open)
            return false;
    }
    return true;
}

// A plane of zero has nearness 0 everywhere, so only pixels without a block are open.
Hiding::Area Hiding::SkyArea() const { return OpenArea(Vector3::Zero); }

Hiding::Area Hiding::LevelArea(float height) const
{
    const Vector3 up = TransformVector(_toView, Vector3::Up);
    // How far the level lies above the camera: -10 if it is 10 metres below. Dividing by it scales
    // the plane as DrawSide expects. From the level itself or beneath it, the whole area is taken.
    const float above = Dot(up, TransformPoint(_toView, Vector3::Up * height));
    return above < 0 ? OpenArea(up / above) : Area{0, 0, Width, Height};
}

Hiding::Area Hiding::OpenArea(Vector3 plane) const
{
    if (_isMap)
        return {0, 0, Width, Height};
    // Inside out, so that the first open row sets all four edges. A right edge of 0 still means
    // that nothing is open.
    Area area{Width, Height, 0, 0};
    const float step = plane.x / _scale.x;
    for (int row = 0; row < Height; ++row)
    {
        // From the row below, or a narrow strip of sea between land and horizon would fall between two rows.
        const float across = plane.z + plane.y * (float(row) - 0.5f - float(Height) / 2) / _scale.y;
        const float first = across + step * (0.5f - float(Width) / 2);
        const float* const pixels = &_nearness[std::size_t(row * Width)];
        const auto isOpen = [&](int x) {
            const float nearness = first + step * float(x);
            // Below 0 the plane is not ahead of the camera at this pixel, as above the horizon of
            // a sea.
            return nearness >= 0 && pixels[x] <= nearness;
        };
        int left = 0;
        while (left < Width && !isOpen(left))
            ++left;
        if (left == Width)
            continue;
        int right = Width;
        // Stops at the right edge found so far, since a shorter row cannot change the area.
        while (right > area.right && !isOpen(right - 1))
            --right;
        area = {std::min(area.left, left), std::min(area.bottom, row), std::max(area.right, right), row + 1};
    }
    // Walls cover a pixel by its middle: something may look out beside it.
    return area.right == 0 ? area
                           : Area{std::max(area.left - 1, 0), std::max(area.bottom - 1, 0),
                                  std::min(area.right + 1, Width), std::min(area.top + 1, Height)};
}

} // namespace platform
