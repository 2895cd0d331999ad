#pragma once

#include "core/names.h"
#include "platform/ways/navmesh.h"
#include "platform/ways/pointgraph.h"
#include "world/paths/path_settings.h"

#include <array>
#include <functional>
#include <optional>
#include <vector>

namespace game
{

/// The one path service of the gameplay scene: long paths over a graph of road and pavement nodes, exact ones over the
/// ground on which people walk and cars drive.
class PathHandler : public Component
{
    REFLECTED(PathHandler)
public:
    /// A target may lie so many times farther off the mesh than the start.
    static constexpr float TargetErrorMultiplier = 3;
    static constexpr std::string_view HumanoidAgentName = "Humanoid";
    static constexpr std::string_view VehicleAgentName = "Vehicle";

    /// In order; empty when there is none.
    using OnPath = std::function<void(const std::vector<Vector3>&)>;

    Handle<PointGraph> pathfinder;
    PathSettings* settings = nullptr;

    /// Before any query.
    void Init();

    // ---- The ground. A position counts as on it within maxErrorDistance.

    bool GetNearestPedestrianPosition(Vector3 position, Vector3& nearestPosition, float maxErrorDistance) const;
    bool GetNearestVehiclePosition(Vector3 position, Vector3& nearestPosition, float maxErrorDistance) const;
    /// Whether cars drive so near (m); everywhere while nobody has made ways.
    static bool IsRoad(Game& game, Vector3 position, float nearness);
    /// True also for a path that only leads part of the way. Without one the path is empty.
    bool IsReachableByPedestrian(Vector3 position, Vector3 target, std::vector<Vector3>& path,
                                 float maxErrorDistance) const;
    bool IsReachableByVehicle(Vector3 position, Vector3 target, std::vector<Vector3>& path,
                              float maxErrorDistance) const;
    std::vector<Vector3> CreateNavMeshVehiclePath(Vector3 position, Vector3 target) const;
    /// As a person would drive who looks along `heading`: on the right-hand lane wherever there are roads, in points a
    /// few metres apart. The ends are as in IsReachableByVehicle.
    void CreateDriverPath(Vector3 position, Vector3 heading, Vector3 target, std::vector<Vector3>& path,
                          float maxErrorDistance);

    // ---- The graph

    std::optional<Vector3> GetNearestRoadNode(Vector3 position) const;
    std::optional<Vector3> GetNearestPavementNode(Vector3 position) const;
    /// The middle of a zebra crossing.
    std::optional<Vector3> GetNearestZebraNode(Vector3 position) const;
    /// Along the middle of roads. Answered on a later frame.
    void CreateRoadPath(Vector3 position, Vector3 target, OnPath onComplete);
    /// Starts at a pavement node and crosses roads at zebras wherever it can. Without such a node there is no answer.
    void CreatePavementPath(Vector3 position, Vector3 target, OnPath onComplete);

    /// The way to drive along a road path: on the right-hand lane, round its corners.
    std::vector<Vector3> ProcessRoadPath(const std::vector<Vector3>& waypoints, const WaypointSettings& settings);
    std::vector<Vector3> ProcessRoadLanes(const std::vector<Vector3>& waypoints, const WaypointSettings& settings);
    std::vector<Vector3> ProcessRoadCorners(const std::vector<Vector3>& points);

    // ---- For who lays the nodes

    /// Takes the node objects of the scene into the graph.
    void UpdateGraph();
    /// Makes pavement nodes beside the road nodes wherever there is none yet.
    void GenerateNewPavements();

private:
    static bool GetNearestPosition(Vector3 position, Vector3& nearestPosition, float maxErrorDistance,
                                   NavMeshFilter filter);
    bool IsReachableThroughNavMesh(Vector3 position, Vector3 target, std::vector<Vector3>& path, float maxErrorDistance,
                                   NavMeshFilter filter) const;
    std::optional<Vector3> NearestNode(Vector3 position, int tag) const;
    /// Begins and ends a little beyond both places; empty where there is no road between them.
    std::vector<Vector3> CreateLane(Vector3 from, Vector3 heading, Vector3 to);

    NavMeshFilter _humanoidFilter;
    NavMeshFilter _vehicleFilter;
    std::vector<Handle<Object>> _roadNodes;
    std::vector<Handle<Object>> _pavementNodes;
    std::vector<Handle<Object>> _zebraNodes;
    std::array<int, 32> _pavementPenalties{};
    std::vector<Vector3> _bufferPath;
};

} // namespace game
