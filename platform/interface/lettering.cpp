#include "platform/interface/lettering.h"

#include "platform/base/files.h"
#include "platform/base/log.h"
#include "platform/picture/sprite.h"

#define STB_TRUETYPE_IMPLEMENTATION
#define STBTT_STATIC
#include <stb/stb_truetype.h>

#include <algorithm>
#include <cmath>
#include <span>

namespace platform
{
namespace
{

constexpr int AtlasSize = 2048;
std::uint8_t ToCoverage(float share) { return std::uint8_t(Clamp01(share) * 255 + 0.5f); }

struct Font
{
    explicit Font(const std::string& file) : data(ReadFile(std::string(FONTS_FOLDER) + "/" + file))
    {
        if (!stbtt_InitFont(&info, reinterpret_cast<const unsigned char*>(data.data()), 0))
            throw std::runtime_error(file + " is no font");
    }
    std::string data;
    stbtt_fontinfo info{};
};

/// Read when it is first asked for.
const Font& FontOf(bool bold)
{
    if (bold)
    {
        static const Font font("DejaVuSans-Bold.ttf");
        return font;
    }
    static const Font font("DejaVuSans.ttf");
    return font;
}

} // namespace

Lettering::Lettering(Log& log) : _log(log)
{
    _atlas.width = _atlas.height = AtlasSize;
    Clear();
}

void Lettering::Clear()
{
    _letters.clear();
    _icons.clear();
    _corners.clear();
    _atlas.coverage.assign(std::size_t(AtlasSize) * AtlasSize, 0);
    _x = _y = _rowHeight = 0;
    Glyph spot;
    std::uint8_t* const pixels = Reserve(spot, 4, 4);
    for (int y = 0; y < 4; ++y)
        std::fill_n(pixels + y * AtlasSize, 4, std::uint8_t(255));
    _white = {spot.uv.x + spot.uv.width / 2, spot.uv.y + spot.uv.height / 2};
}

std::uint8_t* Lettering::Reserve(Glyph& glyph, int width, int height)
{
    // An empty line between neighbours keeps them out of each other's smoothed edges.
    if (_x + width + 1 > AtlasSize)
    {
        _x = 0;
        _y += _rowHeight;
        _rowHeight = 0;
    }
    if (_y + height + 1 > AtlasSize)
    {
        // Whatever is still shown is drawn anew; what was not comes no more.
        _log.Warning("the interface's letters have filled their texture and start again");
        ++_restarts;
        Clear();
    }
    glyph.uv = {float(_x) / AtlasSize, float(_y) / AtlasSize, float(width) / AtlasSize, float(height) / AtlasSize};
    std::uint8_t* const pixels = &_atlas.coverage[std::size_t(_y) * AtlasSize + std::size_t(_x)];
    _x += width + 1;
    _rowHeight = std::max(_rowHeight, height + 1);
    ++_atlas.version;
    return pixels;
}

const Lettering::Glyph& Lettering::Letter(char32_t letter, int pixels, bool bold)
{
    const std::uint64_t key = std::uint64_t(letter) << 32 | std::uint64_t(pixels) << 1 | std::uint64_t(bold);
    if (const auto found = _letters.find(key); found != _letters.end())
        return found->second;
    const Font& font = FontOf(bold);
    Glyph glyph;
    const float scale = stbtt_ScaleForMappingEmToPixels(&font.info, float(pixels));
    int advance = 0;
    int left = 0, top = 0, right = 0, bottom = 0;
    stbtt_GetCodepointHMetrics(&font.info, int(letter), &advance, nullptr);
    stbtt_GetCodepointBitmapBox(&font.info, int(letter), scale, scale, &left, &top, &right, &bottom);
    glyph.advance = float(advance) * scale;
    if (right > left && bottom > top)
    {
        glyph.place = {float(left), float(-bottom), float(right - left), float(bottom - top)};
        std::uint8_t* const target = Reserve(glyph, right - left, bottom - top);
        stbtt_MakeCodepointBitmap(&font.info, target, right - left, bottom - top, AtlasSize, scale, scale, int(letter));
    }
    return _letters[key] = glyph;
}

const Lettering::Glyph& Lettering::Icon(const Sprite& sprite, int pixels)
{
    const std::pair key{&sprite, pixels};
    if (const auto found = _icons.find(key); found != _icons.end())
        return found->second;
    Glyph glyph;
    glyph.place = {0, 0, float(pixels), float(pixels)};
    glyph.advance = float(pixels);
    std::uint8_t* const target = Reserve(glyph, pixels, pixels);
    const float scale = float(pixels) / Sprite::Field;
    for (int y = 0; y < pixels; ++y)
    {
        for (int x = 0; x < pixels; ++x)
        {
            const Vector2 point{(float(x) + 0.5f) / scale, (float(pixels - y) - 0.5f) / scale};
            float covered = 0;
            for (const SpritePart& part : sprite.parts)
            {
                const float share = Clamp01(0.5f - part.DistanceTo(point) * scale);
                covered = part.cut ? std::min(covered, 1 - share) : std::max(covered, share);
            }
            target[y * AtlasSize + x] = ToCoverage(covered);
        }
    }
    return _icons[key] = glyph;
}

const Lettering::Glyph& Lettering::Corner(int radius)
{
    if (const auto found = _corners.find(radius); found != _corners.end())
        return found->second;
    Glyph glyph;
    glyph.place = {0, 0, float(radius), float(radius)};
    std::uint8_t* const target = Reserve(glyph, radius, radius);
    for (int y = 0; y < radius; ++y)
    {
        for (int x = 0; x < radius; ++x)
        {
            const float distance = std::hypot(float(x) + 0.5f, float(radius - y) - 0.5f);
            target[y * AtlasSize + x] = ToCoverage(float(radius) - distance + 0.5f);
        }
    }
    // Smoothing must not reach past the two sides where the panel goes on.
    constexpr float Half = 0.5f / AtlasSize;
    glyph.uv = {glyph.uv.x + Half, glyph.uv.y, glyph.uv.width - Half, glyph.uv.height - Half};
    return _corners[radius] = glyph;
}

namespace
{

/// A side of a letter, not level.
struct Edge
{
    Vector2 low;
    Vector2 high;
    int turn;

    float At(float y) const { return low.x + (high.x - low.x) * (y - low.y) / (high.y - low.y); }
};

std::vector<Edge> OutlineOf(const stbtt_fontinfo& font, char letter)
{
    constexpr int StepsOfCurve = 4;
    std::vector<Edge> edges;
    stbtt_vertex* points = nullptr;
    const int count = stbtt_GetCodepointShape(&font, letter, &points);
    Vector2 from;
    for (const stbtt_vertex& point : std::span(points, std::size_t(count)))
    {
        const Vector2 start = from;
        const Vector2 end{float(point.x), float(point.y)};
        const Vector2 bend{float(point.cx), float(point.cy)};
        const int steps = point.type == STBTT_vmove ? 0 : point.type == STBTT_vcurve ? StepsOfCurve : 1;
        for (int i = 1; i <= steps; ++i)
        {
            const float t = float(i) / float(steps);
            const Vector2 to =
                i == steps ? end : start * ((1 - t) * (1 - t)) + bend * (2 * t * (1 - t)) + end * (t * t);
            if (from.y < to.y)
                edges.push_back({from, to, 1});
            else if (from.y > to.y)
                edges.push_back({to, from, -1});
            from = to;
        }
        from = end;
    }
    stbtt_FreeShape(&font, points);
    return edges;
}

} // namespace

std::vector<std::array<Vector2, 4>> Lettering::Cut(std::string_view text)
{
    const Font& font = FontOf(true);
    int left = 0, bottom = 0, right = 0, height = 1;
    stbtt_GetCodepointBox(&font.info, 'H', &left, &bottom, &right, &height);
    std::vector<std::array<Vector2, 4>> faces;
    float pen = 0;
    for (const char letter : text)
    {
        // Between two neighbouring corners' heights the sides are straight and do not meet.
        const std::vector<Edge> edges = OutlineOf(font.info, letter);
        std::vector<float> levels;
        for (const Edge& edge : edges)
        {
            levels.push_back(edge.low.y);
            levels.push_back(edge.high.y);
        }
        std::ranges::sort(levels);
        levels.erase(std::unique(levels.begin(), levels.end()), levels.end());
        for (std::size_t i = 0; i + 1 < levels.size(); ++i)
        {
            const float low = levels[i];
            const float high = levels[i + 1];
            std::vector<const Edge*> sides;
            for (const Edge& edge : edges)
            {
                if (edge.low.y <= low && edge.high.y >= high)
                    sides.push_back(&edge);
            }
            const float middle = (low + high) / 2;
            std::ranges::sort(sides, {}, [&](const Edge* edge) { return edge->At(middle); });
            int turns = 0;
            const Edge* first = nullptr;
            for (const Edge* const side : sides)
            {
                if (turns == 0)
                    first = side;
                turns += side->turn;
                if (turns == 0)
                    faces.push_back({Vector2{pen + first->At(low), low},
                                     {pen + first->At(high), high},
                                     {pen + side->At(high), high},
                                     {pen + side->At(low), low}});
            }
        }
        int advance = 0;
        stbtt_GetCodepointHMetrics(&font.info, letter, &advance, nullptr);
        pen += float(advance);
    }
    for (std::array<Vector2, 4>& face : faces)
    {
        for (Vector2& corner : face)
            corner = Vector2{corner.x - pen / 2, corner.y} / float(height);
    }
    return faces;
}

} // namespace platform
