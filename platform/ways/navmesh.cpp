/*
 * Answers questions about paths on Detour meshes, one Ground for each kind of traveller, and gets
 * those meshes from a file or has them baked. WhenCreated registers the scene's agents and
 * obstacles, tries Load if a baked name is set, and otherwise calls Bake with the scene's roots.
 * Save and Load mirror each other field by field, so a change to one needs the same change to the
 * other. Nearest and FindPath pick a ground by agent type, snap points onto it and search.
 * Grounds, crowd, registered components and search buffers all live in Meshes.
 */
#include "platform/ways/navmesh.h"

#include "platform/base/files.h"
#include "platform/game.h"
#include "platform/scene/layers.h"
#include "platform/ways/detour.h"

#include <cstring>

namespace platform
{

REFLECT_FIELDS(NavMeshBuild, agentType, name, radius, height, step, slope, roadStep, openGroundCost, wading)
REFLECT(NavMeshSettings, Asset) { FIELDS(NavMeshSettings, builds, scenery) }
REFLECT(NavMeshes, Component) { FIELDS(NavMeshes, baked, seeds, lowest) }

namespace
{

/// So far beside the mesh the ends of a path may lie (m).
constexpr float EndsReach = 2;
/// Fewer leave some paths across the city unfinished.
constexpr int SearchNodes = 16384;
/// The first bytes of a file, changed with its layout.
constexpr std::uint32_t FileMark = 0x31594157;

/// The number of open ground among the library's areas; roads have 0.
constexpr int OpenGroundNumber = 1;

// Polygons outside `filter.areas` are left out entirely, while open ground that is let in only
// costs more. The default of -1 becomes 65535 in the cast, with all sixteen flag bits set. At a
// cost of 3, ten metres of open ground weigh as much as thirty of road.
dtQueryFilter FilterOf(const Ground& ground, NavMeshFilter filter)
{
    dtQueryFilter areas;
    areas.setAreaCost(OpenGroundNumber, ground.build.openGroundCost);
    areas.setIncludeFlags(static_cast<unsigned short>(filter.areas));
    return areas;
}

class FileWriter
{
public:
    template <class T>
    void Write(const T& value)
    {
        _text.append(reinterpret_cast<const char*>(&value), sizeof value);
    }
    // The size goes first, so that ReadData knows how much to take; an empty slot is the size 0
    // alone.
    void Write(const unsigned char* data, int size)
    {
        Write(size);
        _text.append(reinterpret_cast<const char*>(data), std::size_t(size));
    }
    const std::string& text() const { return _text; }

private:
    std::string _text;
};

/// Throws std::out_of_range at the end of a file that is cut short.
class FileReader
{
public:
    // Keeps a reference, so the text has to outlive the reader.
    explicit FileReader(const std::string& text) : _text(text) {}

    template <class T>
    T Read()
    {
        T value;
        // Copied, because a value may start at any byte of the text and reading it in place could
        // be misaligned.
        std::memcpy(&value, Take(sizeof value), sizeof value);
        return value;
    }
    /// The library frees it.
    std::pair<unsigned char*, int> ReadData()
    {
        const int size = Read<int>();
        const char* const from = Take(std::size_t(size));
        auto* const data = static_cast<unsigned char*>(dtAlloc(std::size_t(size), DT_ALLOC_PERM));
        std::memcpy(data, from, std::size_t(size));
        return {data, size};
    }

private:
    const char* Take(std::size_t size)
    {
        // `_at` never passes the end, so the subtraction cannot wrap round. A negative size turns
        // into a huge one in ReadData's cast and is refused here too, before anything is
        // allocated.
        if (size > _text.size() - _at)
            throw std::out_of_range("a mesh that is cut short");
        return _text.data() + std::exchange(_at, _at + size);
    }

    const std::string& _text;
    std::size_t _at = 0;
};

} // namespace

// Writes pairs of a length and a byte. A length must fit into one byte, so 300 equal bytes become
// runs of 255 and 45, four bytes in all. At worst no neighbours are equal and each byte takes two,
// which is the bound that maxCompressedSize gives.
dtStatus RunLengths::compress(const unsigned char* from, int size, unsigned char* to, int, int* written)
{
    *written = 0;
    for (int i = 0; i < size;)
    {
        int run = 1;
        while (run < 255 && i + run < size && from[i + run] == from[i])
            ++run;
        to[(*written)++] = static_cast<unsigned char>(run);
        to[(*written)++] = from[i];
        i += run;
    }
    return DT_SUCCESS;
}

dtStatus RunLengths::decompress(const unsigned char* from, int size, unsigned char* to, int room, int* written)
{
    *written = 0;
    for (int i = 0; i + 1 < size; i += 2)
    {
        // Checked before the run is written, so that too small a buffer ends in a failure and is
        // not overrun.
        if (*written + from[i] > room)
            return DT_FAILURE | DT_BUFFER_TOO_SMALL;
        std::memset(to + *written, from[i + 1], from[i]);
        *written += from[i];
    }
    return DT_SUCCESS;
}

// Areas arrive as the marks of the layers and leave as the numbers for which FilterOf sets costs;
// the flags are the bits that its include mask tests.
void AreaFlags::process(dtNavMeshCreateParams* params, unsigned char* areas, unsigned short* flags)
{
    for (int i = 0; i < params->polyCount; ++i)
    {
        // Read before areas[i] is overwritten, since both the number and the flag depend on the
        // old mark.
        const bool isOpen = areas[i] == OpenGroundArea;
        areas[i] = isOpen ? OpenGroundNumber : 0;
        flags[i] = isOpen ? NavMeshFilter::OpenGround : NavMeshFilter::Roads;
    }
}

// The query is bound to the mesh, which must therefore be set up first; && stops at the first
// failure. The cache keeps pointers to `lengths`, `allocator` and `flags`, so these must outlive
// the ground: in Meshes they are declared before `grounds` and thus destroyed after it.
bool Ground::Begin(const dtTileCacheParams& cacheParams, const dtNavMeshParams& meshParams, RunLengths& lengths,
                   dtTileCacheAlloc& allocator, AreaFlags& flags)
{
    mesh.reset(dtAllocNavMesh());
    query.reset(dtAllocNavMeshQuery());
    cache.reset(dtAllocTileCache());
    return dtStatusSucceed(mesh->init(&meshParams)) && dtStatusSucceed(query->init(mesh.get(), SearchNodes)) &&
           dtStatusSucceed(cache->init(&cacheParams, &allocator, &lengths, &flags));
}

const Ground* NavMeshes::Meshes::Find(int agentType) const
{
    for (const Ground& ground : grounds)
    {
        if (ground.build.agentType == agentType)
            return &ground;
    }
    return nullptr;
}

// The box extends `reach` metres to each side, up and down included. Vector3 is handed over as
// three floats in a row, so x, y and z must stay adjacent. `snapped` means something only when the
// result is not 0.
dtPolyRef NavMeshes::Meshes::Snap(const Ground& ground, Vector3 position, float reach, const dtQueryFilter& filter,
                                  Vector3& snapped)
{
    const float half[] = {reach, reach, reach};
    dtPolyRef polygon = 0;
    ground.query->findNearestPoly(&position.x, half, &filter, &polygon, &snapped.x);
    return polygon;
}

// Defined here, where detour.h has made Meshes complete: navmesh.h only declares it, and
// unique_ptr cannot delete an incomplete type.
NavMeshes::NavMeshes() : _meshes(std::make_unique<Meshes>()) {}
NavMeshes::~NavMeshes() = default;

const NavMeshSettings& NavMeshes::Meshes::Settings(Game& game)
{
    const char* const name = "NavMeshSettings";
    Assets& assets = game.assets();
    return assets.Has(name) ? assets.Get<NavMeshSettings>(name) : assets.Add<NavMeshSettings>(name);
}

const std::vector<NavMeshBuild>& NavMeshes::Builds(Game& game) { return Meshes::Settings(game).builds; }

// With a distance of 2 the box reaches corners about 3.46 m away, so the true distance is tested
// after the search.
std::optional<Vector3> NavMeshes::Nearest(Vector3 position, float distance, NavMeshFilter filter) const
{
    const Ground* const ground = _meshes->Find(filter.agentType);
    Vector3 nearest;
    // The search takes all in a box, whose corners lie farther away.
    if (!ground || !Meshes::Snap(*ground, position, distance, FilterOf(*ground, filter), nearest) ||
        Distance(position, nearest) > distance)
        return std::nullopt;
    return nearest;
}

// Works in two stages: findPath gives a chain of polygons, then findStraightPath pulls it tight
// into corners.
PathStatus NavMeshes::FindPath(Vector3 from, Vector3 to, std::vector<Vector3>& corners, NavMeshFilter filter) const
{
    corners.clear();
    const Ground* const ground = _meshes->Find(filter.agentType);
    if (!ground)
        return PathStatus::Invalid;
    const dtQueryFilter areas = FilterOf(*ground, filter);
    Vector3 start;
    Vector3 end;
    const dtPolyRef first = Meshes::Snap(*ground, from, EndsReach, areas, start);
    const dtPolyRef last = Meshes::Snap(*ground, to, EndsReach, areas, end);
    // Scratch space shared by all calls: although the method is const, two calls must not run at
    // the same time.
    std::vector<dtPolyRef>& polygons = _meshes->polygons;
    int length = 0;
    if (!first || !last ||
        dtStatusFailed(ground->query->findPath(first, last, &start.x, &end.x, &areas, polygons.data(), &length,
                                               int(polygons.size()))) ||
        length == 0)
        return PathStatus::Invalid;
    // findPath also succeeds when it cannot get to the goal; its chain then ends at the polygon it
    // found nearest to it.
    const dtPolyRef reached = polygons[std::size_t(length - 1)];
    if (reached != last)
    {
        // Copied because closestPointOnPoly writes its answer into `end`, which moves the end of
        // the path onto the last polygon reached.
        const Vector3 wanted = end;
        ground->query->closestPointOnPoly(reached, &wanted.x, &end.x, nullptr);
    }
    std::vector<float>& straight = _meshes->straight;
    int count = 0;
    // Three floats make a corner, so the 1536 of the buffer hold at most 512.
    ground->query->findStraightPath(&start.x, &end.x, polygons.data(), length, straight.data(), nullptr, nullptr,
                                    &count, int(straight.size() / 3));
    for (int i = 0; i < count; ++i)
        corners.push_back(FromDetour(&straight[std::size_t(3 * i)]));
    return reached == last ? PathStatus::Complete : PathStatus::Partial;
}

// Agents and obstacles stay registered. They lose only their numbers in the old crowd and their
// references to holes in the old caches, which mean nothing in new ones.
void NavMeshes::Clear()
{
    for (NavAgent* const agent : _meshes->agents)
        agent->_number = -1;
    for (Meshes::Obstacle& obstacle : _meshes->obstacles)
    {
        obstacle.holes.clear();
        obstacle.carved = false;
        obstacle.walker = -1;
    }
    // The crowd goes before the grounds, because a dtCrowd holds on to the mesh it was set up
    // with.
    _meshes->crowd.reset();
    _meshes->grounds.clear();
}

void NavMeshes::Save(const std::filesystem::path& path) const
{
    FileWriter file;
    file.Write(FileMark);
    file.Write(int(_meshes->grounds.size()));
    for (const Ground& ground : _meshes->grounds)
    {
        const dtNavMesh& mesh = *ground.mesh;
        file.Write(ground.build.agentType);
        file.Write(*ground.cache->getParams());
        file.Write(*mesh.getParams());
        // Empty slots are written too, here and for the mesh below, so that Load can take both
        // counts from the parameters.
        for (int i = 0; i < ground.cache->getTileCount(); ++i)
        {
            const dtCompressedTile* const layer = ground.cache->getTile(i);
            file.Write(layer->data, layer->dataSize);
        }
        for (int i = 0; i < mesh.getMaxTiles(); ++i)
        {
            const dtMeshTile* const tile = mesh.getTile(i);
            file.Write(tile->data, tile->dataSize);
        }
    }
    WriteFileSafely(path, file.text());
}

// The old meshes are dropped first, so they are gone even when this returns false.
bool NavMeshes::Load(const std::filesystem::path& path)
{
    Clear();
    if (!std::filesystem::exists(path))
        return false;
    const std::string text = ReadFile(path);
    FileReader file(text);
    if (file.Read<std::uint32_t>() != FileMark || file.Read<int>() != int(Builds(game()).size()))
        return false;
    // Kinds are matched by place: the first mesh in the file must have the agent type of the first
    // build, and so on.
    for (const NavMeshBuild& build : Builds(game()))
    {
        Ground ground;
        ground.build = build;
        const int agentType = file.Read<int>();
        const auto cacheParams = file.Read<dtTileCacheParams>();
        const auto meshParams = file.Read<dtNavMeshParams>();
        if (agentType != build.agentType ||
            !ground.Begin(cacheParams, meshParams, _meshes->lengths, _meshes->allocator, _meshes->flags))
            return false;
        for (int i = 0; i < cacheParams.maxTiles; ++i)
        {
            const auto [data, size] = file.ReadData();
            ground.cache->addTile(data, size, DT_COMPRESSEDTILE_FREE_DATA, nullptr);
        }
        for (int i = 0; i < ground.mesh->getMaxTiles(); ++i)
        {
            // An empty slot still gets a buffer from ReadData. No mesh takes that one over, so it
            // is freed here; the others belong to the mesh through DT_TILE_FREE_DATA.
            const auto [data, size] = file.ReadData();
            if (size > 0)
                ground.mesh->addTile(data, size, DT_TILE_FREE_DATA, 0, nullptr);
            else
                dtFree(data);
        }
        // Mesh, query and cache sit behind unique_ptr, so their addresses survive the move and the
        // query still finds its mesh.
        _meshes->grounds.push_back(std::move(ground));
    }
    _meshes->StartCrowd();
    return true;
}

void NavMeshes::WhenCreated()
{
    Instance = *this;
    const NavMeshSettings& settings = Meshes::Settings(game());
    // Without names `scenery` stays -1, whose bits are all set, so that all layers count.
    if (!settings.scenery.empty())
        _meshes->scenery = game().layers().Mask(settings.scenery);
    World& world = game().world();
    for (const Handle<NavAgent>& agent : world.FindAll<NavAgent>())
        agent->Register(*_meshes);
    for (const Handle<NavObstacle>& obstacle : world.FindAll<NavObstacle>())
        obstacle->Register(*_meshes);
    if (!baked.empty() && Load(std::filesystem::path(WAYS_FOLDER) / (baked + ".ways")))
        return;
    std::vector<Object*> tops;
    for (int i = 0; i < world.rootCount(); ++i)
        tops.push_back(&world.root(i));
    Bake(tops);
}

void NavMeshes::WhenDestroyed()
{
    // Comes before the lists are emptied, since it walks them to reset the agents' numbers.
    Clear();
    // Meshes dies with this component, so agents and obstacles must let go of their pointers to
    // it.
    for (NavAgent* const agent : _meshes->agents)
        agent->_meshes = nullptr;
    for (const Meshes::Obstacle& obstacle : _meshes->obstacles)
        obstacle.component->_meshes = nullptr;
    _meshes->agents.clear();
    _meshes->obstacles.clear();
    // Another NavMeshes may have taken Instance in the meantime, and its entry must stay.
    if (Instance.get() == this)
        Instance = {};
}

} // namespace platform
