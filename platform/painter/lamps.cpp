/*
 * Chooses the lamps that may light a picture and notes which of them reach which tile of it. Place
 * gathers the lights in sight that are not directional, keeps the nearest, and fills a uniform
 * buffer with them and a list with their numbers by tile. ApplyTo hands both the list and the step
 * from pixels to tiles to a program, so Place has to run first for the same picture.
 */
#include "platform/painter/lamps.h"

#include "platform/painter/lighting.h"
#include "platform/painter/shader_constants.h"
#include "platform/painter/sight.h"

#include <algorithm>
#include <cmath>

namespace platform
{
namespace
{

// The shaders know these as well.

constexpr int Most = 32;
constexpr int Columns = 32;
constexpr int Rows = 18;
/// Each tile has the length of its list before it.
constexpr int TileSize = 1 + Most;

} // namespace

Lamps::Lamp Lamps::LampOf(const Light& light)
{
    // Keeps the division below finite: a range of 0 counts as 0.01 and gives a fall of 10000.
    const float range = std::max(light.range, 0.01f);
    // Whatever is no spot has its edge behind itself.
    const float edge = light.kind == LightKind::Spot ? std::cos(light.angle * DegreesToRadians / 2) : -3;
    // The rise spans 40% of the way from the edge to the axis: a spot of 90 degrees has its edge
    // at 0.707 and a rise of 1 / (0.293 * 0.4), about 8.5. The lower bound avoids a division by 0
    // for an angle of 0.
    return {light.object().position(),
            1 / (range * range),
            LightOf(light),
            edge,
            light.object().forward(),
            1 / std::max((1 - edge) * 0.4f, 1e-4f)};
}

void Lamps::Place(const Rendering& rendering, const Sight& sight, int width, int height)
{
    _near.clear();
    for (const Light* const light : rendering.lights())
    {
        if (light->kind == LightKind::Directional || light->intensity <= 0)
            continue;
        const Vector3 position = light->object().position();
        // Sorted by the way to the rim of the light, not to the lamp: 10 metres away with a range
        // of 12 gives -2 and goes before 3 metres with a range of 1.
        if (sight.Sees(position, light->range))
            _near.emplace_back(Distance(position, sight.eye()) - light->range, light);
    }
    const auto count = std::min<std::size_t>(_near.size(), Most);
    std::ranges::partial_sort(_near, _near.begin() + std::ptrdiff_t(count));
    _lamps.assign(Most, {});
    _tiles.assign(std::size_t(Columns * Rows * TileSize), 0);
    for (std::size_t i = 0; i < count; ++i)
    {
        const Light& light = *_near[i].second;
        _lamps[i] = LampOf(light);
        const Hiding::Area area = sight.hiding().AreaOf(light.object().position(), light.range);
        // A tile covers 20 by 10 pixels of the small picture of distances, without a remainder.
        constexpr int Across = Hiding::Width / Columns;
        constexpr int Up = Hiding::Height / Rows;
        for (int row = area.bottom / Up; row * Up < area.top; ++row)
        {
            // The right end is exclusive: an area from 15 to 41 touches columns 0, 1 and 2, one
            // that ends at 40 only 0 and 1.
            for (int column = area.left / Across; column * Across < area.right; ++column)
            {
                std::uint8_t* const tile = &_tiles[std::size_t((row * Columns + column) * TileSize)];
                // The length grows first, so the first lamp lands at 1, behind the length. With 32
                // lamps at most, a list never outgrows its tile.
                tile[++tile[0]] = std::uint8_t(i);
            }
        }
    }
    _tilesPerPixel = {float(Columns) / float(width), float(Rows) / float(height)};
    FillBuffer(GL_UNIFORM_BUFFER, _buffer, _lamps);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, _buffer);
    _tileList.Fill(_tiles);
}

void Lamps::ApplyTo(const GlProgram& program) const
{
    program.SetList("lampTiles", TextureNumbers::LampTiles, _tileList);
    program.Set("tilesPerPixel", _tilesPerPixel);
}

} // namespace platform
