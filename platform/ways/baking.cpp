#include "platform/game.h"
#include "platform/physics/character.h"
#include "platform/picture/mesh.h"
#include "platform/ways/detour.h"

#include <Recast.h>
#include <atomic>
#include <deque>
#include <thread>

namespace platform
{
namespace
{

// In metres: narrow gaps and kerbs must show. Tiles only meet without gaps, in which people are lost, when no corner of a
// cell is rounded: so the side is a binary fraction.
constexpr float CellSize = 51.0f / 256;
constexpr float CellHeight = 0.05f;
/// Cells along the side of a tile: large ones make long paths cheap, small ones are cut anew faster.
constexpr int TileCells = 64;
constexpr float TileSize = TileCells * CellSize;

struct Triangle
{
    std::array<Vector3, 3> corners;
};

/// Solid scenery as triangles that face outwards.
class Scenery
{
public:
    explicit Scenery(int layers) : _layers(layers) {}

    void Gather(const Object& object)
    {
        if (!object.activeSelf() || object.Has<Body>() || object.Has<NavObstacle>())
            return;
        if ((_layers >> object.layer() & 1) != 0)
        {
            for (int i = 0; i < object.componentCount(); ++i)
            {
                const auto* const collider = dynamic_cast<const Collider*>(&object.component(i));
                if (collider && collider->enabled() && !collider->trigger() &&
                    !dynamic_cast<const CharacterController*>(collider))
                    Add(collider->shape(), object.toWorld());
            }
        }
        for (int i = 0; i < object.childCount(); ++i)
            Gather(object.child(i));
    }

    std::vector<Triangle> triangles;

private:
    void Add(const ColliderShape& shape, const Matrix4& toWorld)
    {
        switch (shape.kind)
        {
        case ColliderShape::Kind::Box: return AddPrism(4, shape.size / 2, shape.center, toWorld);
        case ColliderShape::Kind::Sphere:
            return AddPrism(8, {shape.radius, shape.radius, shape.radius}, shape.center, toWorld);
        case ColliderShape::Kind::Capsule:
            return AddPrism(8, {shape.radius, shape.height / 2, shape.radius}, shape.center, toWorld);
        case ColliderShape::Kind::ConvexMesh:
        case ColliderShape::Kind::TriangleMesh: break;
        }
        if (!shape.mesh)
            return;
        const std::vector<std::uint32_t>& indices = shape.mesh->indices();
        for (std::size_t i = 0; i + 2 < indices.size(); i += 3)
        {
            Triangle& triangle = triangles.emplace_back();
            for (std::size_t corner = 0; corner < 3; ++corner)
                triangle.corners[corner] =
                    TransformPoint(toWorld, shape.mesh->vertices()[indices[i + corner]].position);
        }
    }

    /// Upright, its sides touch an ellipse: four make a box.
    void AddPrism(int sides, Vector3 half, Vector3 center, const Matrix4& toWorld)
    {
        const float reach = 1 / std::cos(Pi / float(sides));
        const auto corner = [&](int side, float up) {
            const float angle = (float(side) + 0.5f) * 2 * Pi / float(sides);
            const Vector3 out{reach * std::sin(angle), up, reach * std::cos(angle)};
            return TransformPoint(toWorld, center + Scale(half, out));
        };
        for (int side = 0; side < sides; ++side)
        {
            const Vector3 low = corner(side, -1);
            const Vector3 nextLow = corner(side + 1, -1);
            const Vector3 high = corner(side, 1);
            const Vector3 nextHigh = corner(side + 1, 1);
            triangles.push_back({{low, high, nextHigh}});
            triangles.push_back({{low, nextHigh, nextLow}});
            if (side > 0 && side < sides - 1)
                triangles.push_back({{corner(0, 1), high, nextHigh}});
        }
    }

    int _layers;
};

template <class T, void (*Free)(T*)>
using Recast = std::unique_ptr<T, FreedBy<T, Free>>;

/// Ground of a tile that lies above no other ground of the same layer.
struct Layer
{
    dtTileCacheLayerHeader header{};
    std::vector<unsigned char> heights;
    std::vector<unsigned char> areas;
    /// The lower half tells of neighbours in the layer, the upper one of those in others.
    std::vector<unsigned char> links;
    std::vector<bool> reached;
};

/// Rounds up, but for a whisker.
int Cells(float length) { return int(std::ceil(length / CellSize - 0.05f)); }
int Steps(float height) { return int(std::floor(height / CellHeight + 0.01f)); }

constexpr int Threads = 4;

class Baker
{
public:
    Baker(const std::vector<Triangle>& triangles, const NavMeshBuild& build, float lowest)
        : _triangles(triangles), _build(build), _lowest(lowest - build.wading)
    {
        Bounds all{triangles.front().corners[0], {}};
        for (const Triangle& triangle : triangles)
        {
            for (const Vector3 corner : triangle.corners)
                all.Include(corner);
        }
        // Ground on a whole number of cells keeps its height: it must not be rounded up by a whisker.
        const auto onGrid = [](float value, float cell) { return std::floor(value / cell) * cell; };
        _low = {onGrid(all.min().x, TileSize), onGrid(std::max(all.min().y, _lowest) - 1, CellHeight) + 0.001f,
                onGrid(all.min().z, TileSize)};
        _top = all.max().y + build.height;
        _columns = int(std::ceil((all.max().x - _low.x) / TileSize));
        _rows = int(std::ceil((all.max().z - _low.z) / TileSize));
    }

    void Bake()
    {
        _tiles.resize(std::size_t(_columns * _rows));
        const std::vector<std::vector<int>> shares = Shares();
        std::vector<std::jthread> threads;
        for (int thread = 0; thread < Threads; ++thread)
        {
            threads.emplace_back([&, thread] {
                for (int tile = thread; tile < int(shares.size()); tile += Threads)
                    BakeTile(tile % _columns, tile / _columns, shares[std::size_t(tile)]);
            });
        }
    }

    /// Leaves only ground that can be reached from one of the seeds.
    void Prune(const std::vector<Vector3>& seeds)
    {
        for (const Vector3 seed : seeds)
            Reach(seed);
        while (!_reached.empty())
        {
            const Cell cell = _reached.front();
            _reached.pop_front();
            for (int direction = 0; direction < 4; ++direction)
                Follow(cell, direction);
        }
        for (std::vector<Layer>& tile : _tiles)
        {
            for (Layer& layer : tile)
            {
                for (std::size_t i = 0; i < layer.areas.size(); ++i)
                {
                    if (!layer.reached[i])
                        layer.areas[i] = layer.heights[i] = layer.links[i] = DT_TILECACHE_NULL_AREA;
                }
            }
            std::erase_if(tile, [](const Layer& layer) { return std::ranges::count(layer.reached, true) == 0; });
        }
    }

    /// Everything that the other, which climbs less, has not reached. Both have the same tiles.
    void MarkOpenGround(const Baker& roads)
    {
        for (std::size_t i = 0; i < _tiles.size(); ++i)
        {
            for (Layer& layer : _tiles[i])
            {
                for (std::size_t at = 0; at < layer.areas.size(); ++at)
                {
                    const auto isRoad = [&](const Layer& road) {
                        return road.areas[at] != DT_TILECACHE_NULL_AREA &&
                               std::abs(HeightOf(road, at) - HeightOf(layer, at)) <= 1;
                    };
                    if (layer.areas[at] != DT_TILECACHE_NULL_AREA && std::ranges::none_of(roads._tiles[i], isRoad))
                        layer.areas[at] = OpenGroundArea;
                }
            }
        }
    }

    bool Finish(Ground& ground, RunLengths& lengths, dtTileCacheAlloc& allocator, AreaFlags& flags, int mostHoles)
    {
        int layers = 0;
        for (const std::vector<Layer>& tile : _tiles)
            layers += int(tile.size());
        dtTileCacheParams cacheParams{};
        dtVcopy(cacheParams.orig, &_low.x);
        cacheParams.cs = CellSize;
        cacheParams.ch = CellHeight;
        cacheParams.width = cacheParams.height = TileCells;
        cacheParams.walkableHeight = _build.height;
        cacheParams.walkableRadius = _build.radius;
        cacheParams.walkableClimb = _build.step;
        cacheParams.maxSimplificationError = 1.3f;
        cacheParams.maxTiles = std::max(layers, 1);
        cacheParams.maxObstacles = mostHoles;
        dtNavMeshParams meshParams{};
        dtVcopy(meshParams.orig, &_low.x);
        meshParams.tileWidth = meshParams.tileHeight = TileSize;
        meshParams.maxTiles = std::max(layers, 1);
        // A reference has 22 bits for the tile and the polygon in it.
        meshParams.maxPolys = 1 << (22 - int(dtIlog2(dtNextPow2(unsigned(meshParams.maxTiles)))));
        if (!ground.Begin(cacheParams, meshParams, lengths, allocator, flags))
            return false;
        for (std::vector<Layer>& tile : _tiles)
        {
            for (Layer& layer : tile)
            {
                unsigned char* data = nullptr;
                int size = 0;
                dtCompressedTileRef tileRef = 0;
                if (dtStatusFailed(dtBuildTileCacheLayer(&lengths, &layer.header, layer.heights.data(),
                                                         layer.areas.data(), layer.links.data(), &data, &size)))
                    return false;
                if (dtStatusFailed(ground.cache->addTile(data, size, DT_COMPRESSEDTILE_FREE_DATA, &tileRef)))
                {
                    dtFree(data);
                    return false;
                }
                if (dtStatusFailed(ground.cache->buildNavMeshTile(tileRef, ground.mesh.get())))
                    ++_failed;
            }
        }
        return true;
    }

    /// Tiles whose ground is too broken for a mesh.
    int failed() const { return _failed.load(); }

private:
    struct Cell
    {
        int column;
        int row;
        int layer;
        int x;
        int z;
    };

    /// The triangles that each tile needs, by number.
    std::vector<std::vector<int>> Shares() const
    {
        std::vector<std::vector<int>> shares(_tiles.size());
        const float border = float(Border()) * CellSize;
        for (int i = 0; i < int(_triangles.size()); ++i)
        {
            Bounds bounds{_triangles[std::size_t(i)].corners[0], {}};
            bounds.Include(_triangles[std::size_t(i)].corners[1]);
            bounds.Include(_triangles[std::size_t(i)].corners[2]);
            if (bounds.max().y < _low.y)
                continue;
            const auto tile = [](float along, int count) {
                return std::clamp(int(std::floor(along / TileSize)), 0, count - 1);
            };
            const int lastRow = tile(bounds.max().z + border - _low.z, _rows);
            const int lastColumn = tile(bounds.max().x + border - _low.x, _columns);
            for (int row = tile(bounds.min().z - border - _low.z, _rows); row <= lastRow; ++row)
            {
                for (int column = tile(bounds.min().x - border - _low.x, _columns); column <= lastColumn; ++column)
                    shares[std::size_t(row * _columns + column)].push_back(i);
            }
        }
        return shares;
    }

    /// What a tile sees of its neighbours (cells).
    int Border() const { return Cells(_build.radius) + 3; }

    void BakeTile(int column, int row, const std::vector<int>& share)
    {
        if (share.empty())
            return;
        rcContext context(false);
        const int border = Border();
        const int side = TileCells + 2 * border;
        const float edge = float(border) * CellSize;
        const Vector3 low{_low.x + float(column) * TileSize - edge, _low.y, _low.z + float(row) * TileSize - edge};
        const Vector3 high{low.x + float(side) * CellSize, _top, low.z + float(side) * CellSize};
        const int height = Steps(_build.height);
        const int step = Steps(_build.step);

        const Recast<rcHeightfield, rcFreeHeightField> solid(rcAllocHeightfield());
        rcCreateHeightfield(&context, *solid, side, side, &low.x, &high.x, CellSize, CellHeight);
        for (const int number : share)
        {
            const Triangle& triangle = _triangles[std::size_t(number)];
            const int indices[] = {0, 1, 2};
            unsigned char area = RC_NULL_AREA;
            rcMarkWalkableTriangles(&context, _build.slope, &triangle.corners[0].x, 3, indices, 1, &area);
            rcRasterizeTriangle(&context, &triangle.corners[0].x, &triangle.corners[1].x, &triangle.corners[2].x, area,
                                *solid, step);
        }
        rcFilterLowHangingWalkableObstacles(&context, step, *solid);
        rcFilterLedgeSpans(&context, height, step, *solid);
        rcFilterWalkableLowHeightSpans(&context, height, *solid);

        const Recast<rcCompactHeightfield, rcFreeCompactHeightfield> open(rcAllocCompactHeightfield());
        rcBuildCompactHeightfield(&context, height, step, *solid, *open);
        for (int i = 0; i < open->spanCount; ++i)
        {
            if (_low.y + float(open->spans[i].y) * CellHeight < _lowest)
                open->areas[i] = RC_NULL_AREA;
        }
        rcErodeWalkableArea(&context, Cells(_build.radius), *open);
        const Recast<rcHeightfieldLayerSet, rcFreeHeightfieldLayerSet> layers(rcAllocHeightfieldLayerSet());
        if (!rcBuildHeightfieldLayers(&context, *open, border, height, *layers))
        {
            ++_failed;
            return;
        }
        for (int i = 0; i < layers->nlayers; ++i)
            Keep(column, row, i, layers->layers[i]);
    }

    void Keep(int column, int row, int number, const rcHeightfieldLayer& from)
    {
        Layer& layer = _tiles[std::size_t(row * _columns + column)].emplace_back();
        layer.header.magic = DT_TILECACHE_MAGIC;
        layer.header.version = DT_TILECACHE_VERSION;
        layer.header.tx = column;
        layer.header.ty = row;
        layer.header.tlayer = number;
        dtVcopy(layer.header.bmin, from.bmin);
        dtVcopy(layer.header.bmax, from.bmax);
        layer.header.width = static_cast<unsigned char>(from.width);
        layer.header.height = static_cast<unsigned char>(from.height);
        layer.header.minx = static_cast<unsigned char>(from.minx);
        layer.header.maxx = static_cast<unsigned char>(from.maxx);
        layer.header.miny = static_cast<unsigned char>(from.miny);
        layer.header.maxy = static_cast<unsigned char>(from.maxy);
        layer.header.hmin = static_cast<unsigned short>(from.hmin);
        layer.header.hmax = static_cast<unsigned short>(from.hmax);
        const int cells = from.width * from.height;
        layer.heights.assign(from.heights, from.heights + cells);
        layer.areas.assign(from.areas, from.areas + cells);
        layer.links.assign(from.cons, from.cons + cells);
        layer.reached.assign(std::size_t(cells), false);
    }

    static std::size_t At(int x, int z) { return std::size_t(z * TileCells + x); }
    std::vector<Layer>* TileAt(int column, int row)
    {
        const bool inside = column >= 0 && row >= 0 && column < _columns && row < _rows;
        return inside ? &_tiles[std::size_t(row * _columns + column)] : nullptr;
    }
    static int HeightOf(const Layer& layer, std::size_t at) { return layer.header.hmin + layer.heights[at]; }

    void Reach(const Cell& cell)
    {
        Layer& layer = (*TileAt(cell.column, cell.row))[std::size_t(cell.layer)];
        const std::size_t at = At(cell.x, cell.z);
        if (layer.areas[at] == DT_TILECACHE_NULL_AREA || layer.reached[at])
            return;
        layer.reached[at] = true;
        _reached.push_back(cell);
    }

    void Reach(Vector3 seed)
    {
        const int x = int(std::floor((seed.x - _low.x) / CellSize));
        const int z = int(std::floor((seed.z - _low.z) / CellSize));
        const int height = int((seed.y - _low.y) / CellHeight);
        std::vector<Layer>* const tile = TileAt(x / TileCells, z / TileCells);
        if (!tile)
            return;
        const Cell cell{x / TileCells, z / TileCells, 0, x % TileCells, z % TileCells};
        for (int i = 0; i < int(tile->size()); ++i)
        {
            if (std::abs(HeightOf((*tile)[std::size_t(i)], At(cell.x, cell.z)) - height) <= Steps(_build.height))
                Reach({cell.column, cell.row, i, cell.x, cell.z});
        }
    }

    void Follow(const Cell& cell, int direction)
    {
        const Layer& layer = (*TileAt(cell.column, cell.row))[std::size_t(cell.layer)];
        const std::size_t at = At(cell.x, cell.z);
        const bool within = (layer.links[at] >> direction & 1) != 0;
        const bool across = (layer.links[at] >> (direction + 4) & 1) != 0;
        Cell next = cell;
        next.x += rcGetDirOffsetX(direction);
        next.z += rcGetDirOffsetY(direction);
        if (within)
            return Reach(next);
        if (!across)
            return;
        const auto wrap = [](int& along, int& tile) {
            const int shift = along < 0 ? -1 : along >= TileCells ? 1 : 0;
            along -= shift * TileCells;
            tile += shift;
        };
        wrap(next.x, next.column);
        wrap(next.z, next.row);
        const std::vector<Layer>* const tile = TileAt(next.column, next.row);
        for (next.layer = 0; tile && next.layer < int(tile->size()); ++next.layer)
        {
            const Layer& other = (*tile)[std::size_t(next.layer)];
            if (std::abs(HeightOf(other, At(next.x, next.z)) - HeightOf(layer, at)) <= Steps(_build.step))
                Reach(next);
        }
    }

    const std::vector<Triangle>& _triangles;
    const NavMeshBuild& _build;
    float _lowest;
    Vector3 _low;
    float _top = 0;
    int _columns = 0;
    int _rows = 0;
    /// By row and column.
    std::vector<std::vector<Layer>> _tiles;
    std::deque<Cell> _reached;
    std::atomic<int> _failed = 0;
};

} // namespace

void NavMeshes::Bake(const std::vector<Object*>& tops)
{
    Clear();
    Scenery scenery(_meshes->scenery);
    for (const Object* const top : tops)
        scenery.Gather(*top);
    if (scenery.triangles.empty())
        return;
    for (const NavMeshBuild& build : Builds(game()))
    {
        Baker baker(scenery.triangles, build, lowest);
        baker.Bake();
        if (!seeds.empty())
            baker.Prune(seeds);
        if (!seeds.empty() && build.roadStep > 0)
        {
            NavMeshBuild onRoads = build;
            onRoads.step = build.roadStep;
            Baker roads(scenery.triangles, onRoads, lowest);
            roads.Bake();
            roads.Prune(seeds);
            baker.MarkOpenGround(roads);
        }
        Ground ground;
        ground.build = build;
        if (!baker.Finish(ground, _meshes->lengths, _meshes->allocator, _meshes->flags, Meshes::MostCarved))
            throw std::runtime_error("no ground for " + build.name);
        if (baker.failed() > 0)
            game().log().Error(std::to_string(baker.failed()) + " tiles without ground for " + build.name);
        _meshes->grounds.push_back(std::move(ground));
    }
    _meshes->StartCrowd();
}

} // namespace platform
