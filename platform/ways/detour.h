#pragma once

#include "platform/ways/navmesh.h"

#include <DetourCommon.h>
#include <DetourCrowd.h>
#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <DetourNavMeshQuery.h>
#include <DetourTileCache.h>
#include <DetourTileCacheBuilder.h>
#include <array>
#include <vector>

namespace platform
{

/// Runs of equal bytes: the layers of flat ground are little else.
struct RunLengths : dtTileCacheCompressor
{
    int maxCompressedSize(int size) override { return 2 * size; }
    dtStatus compress(const unsigned char* from, int size, unsigned char* to, int room, int* written) override;
    dtStatus decompress(const unsigned char* from, int size, unsigned char* to, int room, int* written) override;
};

/// Cells of open ground; those of roads have the library's own mark.
constexpr unsigned char OpenGroundArea = 1;

/// Gives each polygon the number and bit of its area.
struct AreaFlags : dtTileCacheMeshProcess
{
    void process(dtNavMeshCreateParams* params, unsigned char* areas, unsigned short* flags) override;
};

template <class T, void (*Free)(T*)>
struct FreedBy
{
    void operator()(T* thing) const { Free(thing); }
};
template <class T, void (*Free)(T*)>
using Freed = std::unique_ptr<T, FreedBy<T, Free>>;

/// The mesh of one kind of traveller, and the layers of which tiles are cut anew.
struct Ground
{
    NavMeshBuild build;
    Freed<dtNavMesh, dtFreeNavMesh> mesh;
    Freed<dtNavMeshQuery, dtFreeNavMeshQuery> query;
    Freed<dtTileCache, dtFreeTileCache> cache;

    bool Begin(const dtTileCacheParams& cacheParams, const dtNavMeshParams& meshParams, RunLengths& lengths,
               dtTileCacheAlloc& allocator, AreaFlags& flags);
};

struct NavMeshes::Meshes
{
    /// Agents and moving obstacles that are alive at once.
    static constexpr int MostWalkers = 320;
    static constexpr int MostCarved = 256;

    /// The project's, or the defaults.
    static const NavMeshSettings& Settings(Game& game);

    /// Bits of the layers that hold scenery.
    int scenery = -1;
    RunLengths lengths;
    dtTileCacheAlloc allocator;
    AreaFlags flags;
    std::vector<Ground> grounds;
    std::vector<dtPolyRef> polygons = std::vector<dtPolyRef>(2048);
    std::vector<float> straight = std::vector<float>(3 * 512);

    Freed<dtCrowd, dtFreeCrowd> crowd;
    /// Switched on, in the crowd or waiting for a mesh.
    std::vector<NavAgent*> agents;

    struct Obstacle
    {
        NavObstacle* component;
        /// Where it was in the last frame, and where the meshes were cut.
        Vector3 position;
        Quaternion rotation;
        Vector3 carvedAt;
        Quaternion carvedRotation;
        bool carved = false;
        /// One for each ground.
        std::vector<dtObstacleRef> holes;
        /// Its number in the crowd while it carves nothing.
        int walker = -1;
    };
    std::vector<Obstacle> obstacles;

    const Ground* Find(int agentType) const;
    void StartCrowd();
    /// The polygon nearest to a point within a box, and the point on it; 0 without one.
    static dtPolyRef Snap(const Ground& ground, Vector3 position, float reach, const dtQueryFilter& filter,
                          Vector3& snapped);
    void Fill(Obstacle& obstacle);
    void Carve(Obstacle& obstacle);
    void MoveObstacles(float seconds);
    void Steer(NavAgent& agent);
    void Place(NavAgent& agent, float seconds);
};

inline Vector3 FromDetour(const float* v) { return {v[0], v[1], v[2]}; }

} // namespace platform
