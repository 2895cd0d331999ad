#include "platform/sprite.h"

#include <algorithm>

namespace platform
{
namespace
{

/// Of a picture drawn from parts: large enough for half a screen.
constexpr float PixelsPerUnit = 12;

float DistanceToLine(Vector2 point, Vector2 a, Vector2 b)
{
    const Vector2 along = b - a;
    const float length = Dot(along, along);
    const float share = length > 0 ? Clamp01(Dot(point - a, along) / length) : 0;
    return Distance(point, a + along * share);
}

} // namespace

float SpritePart::DistanceTo(Vector2 point) const
{
    float nearest = 1e6f;
    if (points.empty())
        return nearest;
    if (shape == SpriteShape::Disc)
        return Distance(point, points[0]) - width / 2;
    if (shape == SpriteShape::Line)
    {
        for (std::size_t i = 0; i + 1 < points.size(); ++i)
            nearest = std::min(nearest, DistanceToLine(point, points[i], points[i + 1]));
        return nearest - width / 2;
    }
    bool inside = false;
    for (std::size_t i = 0, last = points.size() - 1; i < points.size(); last = i++)
    {
        const Vector2 a = points[i];
        const Vector2 b = points[last];
        nearest = std::min(nearest, DistanceToLine(point, a, b));
        if ((a.y > point.y) != (b.y > point.y) && point.x < (b.x - a.x) * (point.y - a.y) / (b.y - a.y) + a.x)
            inside = !inside;
    }
    return inside ? -nearest : nearest;
}

void Sprite::WhenLoaded(Game&)
{
    if (std::ranges::none_of(parts, [](const SpritePart& part) { return part.color.a > 0; }))
        return;
    auto drawn = std::make_shared<Picture>();
    drawn->width = RoundToInt(size.x * PixelsPerUnit);
    drawn->height = RoundToInt(size.y * PixelsPerUnit);
    drawn->pixels.reserve(std::size_t(drawn->width * drawn->height) * 4);
    for (int y = drawn->height - 1; y >= 0; --y)
    {
        for (int x = 0; x < drawn->width; ++x)
        {
            const Vector2 point{(float(x) + 0.5f) / PixelsPerUnit, (float(y) + 0.5f) / PixelsPerUnit};
            Color seen{0, 0, 0, 0};
            for (const SpritePart& part : parts)
            {
                const Color own = part.color.a > 0 ? part.color : Color();
                const float share = Clamp01(0.5f - part.DistanceTo(point) * PixelsPerUnit);
                const float alpha = seen.a;
                seen = Lerp(alpha > 0 ? seen : Color{own.r, own.g, own.b, 0}, own, share);
                seen.a = part.cut ? alpha * (1 - share) : alpha + (1 - alpha) * share * own.a;
            }
            for (const float part : {seen.r, seen.g, seen.b, seen.a})
                drawn->pixels.push_back(std::uint8_t(Clamp01(part) * 255 + 0.5f));
        }
    }
    picture = std::move(drawn);
}

REFLECT_FIELDS(SpritePart, shape, points, width, cut, color)

REFLECT(Sprite, Asset)
{
    FIELDS(Sprite, parts, color, size)
}

} // namespace platform
