/*
 * Measures path searches, nearest-point queries and a walking crowd on the mesh in City, once
 * through NavMeshes and once with Detour called directly, so the two times can be set side by
 * side. Loaded prepares the engine's side and Bare reads the same file by hand; both sides take
 * their points from Places, StartOf and GoalOf. Setup stands before the timing loop and is not
 * measured. Driver paths have no bare counterpart.
 */
#include "bench/allocations.h"
#include "platform/base/files.h"
#include "platform/game.h"
#include "platform/ways/navmesh.h"
#include "world/paths/path_handler.h"

#include <DetourCrowd.h>
#include <DetourNavMeshQuery.h>
#include <DetourTileCache.h>
#include <benchmark/benchmark.h>
#include <cstring>

using namespace platform;

namespace
{

constexpr const char* City = WAYS_FOLDER "/City.ways";

/// The same mesh of the whole city, for the library alone.
struct Bare
{
    // Declared before the query, which keeps a pointer to it after init.
    dtNavMesh mesh;
    dtNavMeshQuery query;
    dtQueryFilter filter;

    Bare()
    {
        // The whole file is read into memory and walked with the offset `at`. The order of the
        // reads below is the file format, so it must change together with whatever writes the
        // file.
        const std::string text = ReadFile(City);
        // Mark, number of meshes and type of agent come first.
        std::size_t at = 3 * sizeof(int);
        // Copies bytes instead of casting a pointer, because a value in the text need not be
        // aligned for its type.
        const auto read = [&]<class T>(T& value) {
            std::memcpy(&value, text.data() + at, sizeof value);
            at += sizeof value;
        };
        // Steps over one record, an int size followed by that many bytes. Afterwards `at` is just
        // behind the record, so its bytes begin at `at - size`. A size of 0 moves on by the int
        // alone.
        const auto skip = [&] {
            int size = 0;
            read(size);
            at += std::size_t(size);
            return size;
        };
        dtTileCacheParams layers;
        dtNavMeshParams params;
        read(layers);
        read(params);
        // The tile cache layers are not used here, but they have to be stepped over to reach the
        // tiles of the mesh.
        for (int i = 0; i < layers.maxTiles; ++i)
            skip();
        mesh.init(&params);
        for (int i = 0; i < mesh.getMaxTiles(); ++i)
        {
            const int size = skip();
            if (size == 0)
                continue;
            // DT_TILE_FREE_DATA hands the block to the mesh, which releases it with Detour's own
            // dtFree. It must therefore come from dtAlloc, and each tile needs a copy of its own.
            auto* const data = static_cast<unsigned char*>(dtAlloc(std::size_t(size), DT_ALLOC_PERM));
            std::memcpy(data, text.data() + at - std::size_t(size), std::size_t(size));
            mesh.addTile(data, size, DT_TILE_FREE_DATA, 0, nullptr);
        }
        // 16384 is the most search nodes that one query may use.
        query.init(&mesh, 16384);
    }
    // Looks in a box that extends `reach` to both sides on each axis, so a reach of 2 searches a
    // cube 4 wide. The result is 0 if no polygon lies in it, and `nearest` is then not to be
    // relied on.
    dtPolyRef Nearest(Vector3 position, float reach, Vector3& nearest) const
    {
        const float half[] = {reach, reach, reach};
        dtPolyRef polygon = 0;
        query.findNearestPoly(&position.x, half, &filter, &polygon, &nearest.x);
        return polygon;
    }
};

// The fixed seed gives the same points on every call, so the engine and the bare library answer
// the same questions. Path benchmarks use them in pairs: 200 places make 100 paths.
std::vector<Vector3> Places(int count)
{
    Random random(7);
    std::vector<Vector3> places;
    for (int i = 0; i < count; ++i)
        places.push_back({random.Float(5, 565), 0, random.Float(55, 565)});
    return places;
}

// `meshes` is built from `game`, so the order of the two members matters.
struct Loaded
{
    Game game{{.assets = ASSETS_FOLDER}};
    NavMeshes& meshes = game.world().Create("Ways").Add<NavMeshes>();

    Loaded()
    {
        meshes.Load(City);
        // No benchmark here begins another frame, so later EachFrame calls all run within this
        // one. Its 1/60 matches the step that SixtyAgentsBare passes to the crowd.
        game.clock().BeginFrame(1.0 / 60, 1);
    }
};

void HundredPaths(benchmark::State& state)
{
    Loaded city;
    const std::vector<Vector3> places = Places(200);
    // Kept outside the loop so that its storage can be used again from path to path.
    std::vector<Vector3> corners;
    std::size_t allocations = 0;
    for (auto _ : state)
    {
        // Overwritten in each iteration, so the counter reports the hundred paths of the last one,
        // not a sum or an average.
        allocations = Allocations();
        for (std::size_t i = 0; i < places.size(); i += 2)
            city.meshes.FindPath(places[i], places[i + 1], corners);
        allocations = Allocations() - allocations;
    }
    state.counters["allocations"] = double(allocations);
}
BENCHMARK(HundredPaths)->Unit(benchmark::kMillisecond);

void HundredPathsBare(benchmark::State& state)
{
    const Bare bare;
    const std::vector<Vector3> places = Places(200);
    // The sizes match the limits passed below: at most 2048 polygons in a path and 512 corners of
    // three floats each.
    std::vector<dtPolyRef> polygons(2048);
    std::vector<float> straight(3 * 512);
    for (auto _ : state)
    {
        for (std::size_t i = 0; i < places.size(); i += 2)
        {
            Vector3 start;
            Vector3 end;
            const dtPolyRef first = bare.Nearest(places[i], 2, start);
            const dtPolyRef last = bare.Nearest(places[i + 1], 2, end);
            // Stays 0 if findPath fails, for example because Nearest found no polygon, and the
            // corner search is then left out.
            int length = 0;
            int count = 0;
            bare.query.findPath(first, last, &start.x, &end.x, &bare.filter, polygons.data(), &length, 2048);
            if (length > 0)
                bare.query.findStraightPath(&start.x, &end.x, polygons.data(), length, straight.data(), nullptr,
                                            nullptr, &count, 512);
            // Keeps the compiler from dropping the search as unused work.
            benchmark::DoNotOptimize(count);
        }
    }
}
BENCHMARK(HundredPathsBare)->Unit(benchmark::kMillisecond);

/// What the line on the ground asks for each second.
void HundredDriverPaths(benchmark::State& state)
{
    Loaded city;
    game::PathHandler& paths =
        *city.game.world().Instantiate(*city.game.assets().FindTemplate("CityModule")).FindDown<game::PathHandler>();
    city.game.world().Instantiate(*city.game.assets().FindTemplate("RoadNodes"));
    // Comes after both templates have been placed in the world.
    paths.Init();
    const std::vector<Vector3> places = Places(200);
    std::vector<Vector3> path;
    for (auto _ : state)
    {
        for (std::size_t i = 0; i < places.size(); i += 2)
            paths.CreateDriverPath(places[i], Vector3::Forward, places[i + 1], path, 10);
    }
}
BENCHMARK(HundredDriverPaths)->Unit(benchmark::kMillisecond);

void ThousandNearest(benchmark::State& state)
{
    Loaded city;
    const std::vector<Vector3> places = Places(1000);
    for (auto _ : state)
    {
        for (const Vector3 place : places)
            benchmark::DoNotOptimize(city.meshes.Nearest(place, 2));
    }
}
BENCHMARK(ThousandNearest)->Unit(benchmark::kMillisecond);

void ThousandNearestBare(benchmark::State& state)
{
    const Bare bare;
    const std::vector<Vector3> places = Places(1000);
    for (auto _ : state)
    {
        Vector3 nearest;
        for (const Vector3 place : places)
            benchmark::DoNotOptimize(bare.Nearest(place, 2, nearest));
    }
}
BENCHMARK(ThousandNearestBare)->Unit(benchmark::kMillisecond);

/// On the pavement around a block, each to the far side.
Vector3 StartOf(int agent) { return {float(20 + agent % 10 * 3), 0, float(64 + agent / 10 * 2)}; }
// Mirrors StartOf: start and goal add up to 115 in x and 140 in z. Agent 0 walks from (20, 0, 64)
// to (95, 0, 76), agent 59 from (47, 0, 74) to (68, 0, 66), so the rows meet head on.
Vector3 GoalOf(int agent) { return {float(95 - agent % 10 * 3), 0, float(76 - agent / 10 * 2)}; }
constexpr int Agents = 60;

void SixtyAgents(benchmark::State& state)
{
    Loaded city;
    std::vector<NavAgent*> agents;
    for (int i = 0; i < Agents; ++i)
    {
        Object& walker = city.game.world().Create("Walker");
        walker.SetPosition(StartOf(i));
        agents.push_back(&walker.Add<NavAgent>());
        agents.back()->SetDestination(GoalOf(i));
    }
    // Sixty frames pass untimed and uncounted, which keeps the start of the walk out of the
    // figures.
    for (int i = 0; i < 60; ++i)
        city.meshes.EachFrame();
    const std::size_t before = Allocations();
    int frames = 0;
    for (auto _ : state)
    {
        // Back again, so that they never come to rest.
        if (++frames % 1500 == 0)
        {
            for (int i = 0; i < Agents; ++i)
                agents[std::size_t(i)]->SetDestination(frames % 3000 == 0 ? GoalOf(i) : StartOf(i));
        }
        city.meshes.EachFrame();
    }
    // Covers the whole loop, the new destinations included; kAvgIterations divides it into
    // allocations per frame.
    state.counters["allocations"] =
        benchmark::Counter(double(Allocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(SixtyAgents)->Unit(benchmark::kMicrosecond);

void SixtyAgentsBare(benchmark::State& state)
{
    // Not const as in the other bare runs, because dtCrowd::init takes a pointer to a mutable
    // mesh.
    Bare bare;
    dtCrowd crowd;
    crowd.init(160, 0.6f, &bare.mesh);
    // Starts from the defaults in slot 0, changes four values and stores the result in slot 2,
    // which obstacleAvoidanceType selects below.
    dtObstacleAvoidanceParams avoidance = *crowd.getObstacleAvoidanceParams(0);
    avoidance.velBias = 0.5f;
    avoidance.adaptiveDivs = 7;
    avoidance.adaptiveRings = 2;
    avoidance.adaptiveDepth = 3;
    crowd.setObstacleAvoidanceParams(2, &avoidance);
    // The braces zero the fields that are not set here.
    dtCrowdAgentParams params{};
    params.radius = 0.3f;
    params.height = 1.8f;
    params.maxSpeed = 1.4f;
    params.maxAcceleration = 8;
    params.collisionQueryRange = 3.6f;
    params.pathOptimizationRange = 9;
    params.updateFlags =
        DT_CROWD_ANTICIPATE_TURNS | DT_CROWD_OPTIMIZE_VIS | DT_CROWD_OPTIMIZE_TOPO | DT_CROWD_OBSTACLE_AVOIDANCE;
    params.obstacleAvoidanceType = 2;
    const auto send = [&](int agent, Vector3 goal) {
        Vector3 place;
        const dtPolyRef polygon = bare.Nearest(goal, 2, place);
        crowd.requestMoveTarget(agent, polygon, &place.x);
    };
    for (int i = 0; i < Agents; ++i)
    {
        Vector3 place;
        bare.Nearest(StartOf(i), 2, place);
        send(crowd.addAgent(&place.x, &params), GoalOf(i));
    }
    for (int i = 0; i < 60; ++i)
        crowd.update(1.0f / 60, nullptr);
    int frames = 0;
    for (auto _ : state)
    {
        if (++frames % 1500 == 0)
        {
            // Uses `i` as the crowd's index. This holds because addAgent takes the first free
            // slot, and sixty agents added to an empty crowd get 0 to 59.
            for (int i = 0; i < Agents; ++i)
                send(i, frames % 3000 == 0 ? GoalOf(i) : StartOf(i));
        }
        crowd.update(1.0f / 60, nullptr);
    }
}
BENCHMARK(SixtyAgentsBare)->Unit(benchmark::kMicrosecond);

} // namespace
