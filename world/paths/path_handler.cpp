/*
 * Answers questions about ways from two sources: the navigation mesh for exact ground positions,
 * and a graph of tagged road, pavement and zebra nodes for long routes. Init has to run first,
 * since it sets the agent filters, the price of walking on roads and the graph itself. A driver's
 * path joins both sources: ground up to the kerb, a lane made from road nodes, then ground again
 * to the target. The lane steps share one buffer and return copies of it, so a later call does not
 * change an earlier result.
 */
#include "world/paths/path_handler.h"

#include "core/helpers/geometry_utils.h"
#include "platform/game.h"
#include "vehicles/ai/crossings.h"
#include "world/paths/cutmul.h"

#include <algorithm>

namespace game
{

REFLECT(PathSettings, Asset)
{
    FIELDS(PathSettings, roadTagName, pavementTagName, zebraTagName, roadTagIndex, pavementTagIndex, zebraTagIndex,
           pavementOffset, laneOffset, turnCost)
}
REFLECT(PathHandler, Component) { FIELDS(PathHandler, pathfinder, settings) }

namespace
{

/// Turns of the way on the ground, in degrees.
float TurnBetween(Vector3 before, Vector3 after) { return std::fabs(SignedAngle(before, after, Vector3::Up)); }

// Looks the agent up by name among the mesh builds; an unknown name gives type 0 rather than an
// error.
int AgentType(Game& game, std::string_view name)
{
    const std::vector<NavMeshBuild>& builds = NavMeshes::Builds(game);
    const auto build = std::ranges::find(builds, name, &NavMeshBuild::name);
    return build == builds.end() ? 0 : build->agentType;
}

/// Sharper corners of a road take their side from the chord.
constexpr float SharpCorner = 80;
/// Sharper corners of a lane are rounded; below the other one there is no corner.
constexpr float RoundedCorner = 70;
constexpr float NoCorner = 0.1f;
// Steps of 0.2 along the curve, which leave four points between its ends.
constexpr int CornerSubdivisions = 5;
/// Between the points of a driver's way (m).
constexpr float DriverStep = 2;
/// From a road's nodes to its kerb, and to the houses beside it (m).
constexpr float Kerb = 7;
constexpr float Roadside = 10;
/// Who is off the roads leaves for the one that lies nearest to a place so far ahead (m).
constexpr float WayOutAhead = 15;
/// Half the way from node to node.
constexpr float HalfLink = 5;
/// Points of the lane that he leaves out where he comes onto it across a kerb.
constexpr int TurnPoints = 3;
/// Who has to turn round is led round a corner so far ahead, which is rounded (m): the nearer, the less he looks back
/// along his lane, until from this cosine on he just turns into it.
constexpr float RoundAhead = 24;
// Compared with the negated dot product of lane and heading, so rounding starts where the two are
// more than 120 degrees apart.
constexpr float RoundFrom = 0.5f;

} // namespace

// A quadratic Bezier curve made of nested Lerps: p1 pulls the curve but does not lie on it. With
// p0 (0, 0), p1 (10, 0) and p2 (10, 10), t = 0.5 blends (5, 0) and (10, 5) into (7.5, 2.5).
std::vector<Vector3> Cutmul::SmoothCorner(Vector3 p0, Vector3 p1, Vector3 p2, int subdivisions)
{
    std::vector<Vector3> curve;
    for (float t = 0; t <= 1; t += 1 / float(subdivisions))
        curve.push_back(Lerp(Lerp(p0, p1, t), Lerp(p1, p2, t), t));
    return curve;
}

void PathHandler::Init()
{
    _humanoidFilter.agentType = AgentType(game(), HumanoidAgentName);
    _vehicleFilter.agentType = AgentType(game(), VehicleAgentName);
    // The other entries stay zero, so in pavement paths only road nodes cost extra. The tag index
    // is used as an array index here and as a bit number in masks, so it has to lie within 0 to
    // 31.
    _pavementPenalties[std::size_t(settings->roadTagIndex)] = PathSettings::DefaultPenalty;
    UpdateGraph();
}

bool PathHandler::GetNearestPedestrianPosition(Vector3 position, Vector3& nearestPosition, float maxErrorDistance) const
{
    return GetNearestPosition(position, nearestPosition, maxErrorDistance, _humanoidFilter);
}

bool PathHandler::GetNearestVehiclePosition(Vector3 position, Vector3& nearestPosition, float maxErrorDistance) const
{
    // On the road if there is one: elsewhere a car may stand among people.
    const NavMeshFilter onRoads{_vehicleFilter.agentType, NavMeshFilter::Roads};
    // The wider filter is asked only after the road filter has failed, and its answer then
    // overwrites nearestPosition.
    return GetNearestPosition(position, nearestPosition, maxErrorDistance, onRoads) ||
           GetNearestPosition(position, nearestPosition, maxErrorDistance, _vehicleFilter);
}

bool PathHandler::IsRoad(Game& game, Vector3 position, float nearness)
{
    const NavMeshFilter roads{AgentType(game, VehicleAgentName), NavMeshFilter::Roads};
    return !NavMeshes::Instance || NavMeshes::Instance->Nearest(position, nearness, roads);
}

bool PathHandler::GetNearestPosition(Vector3 position, Vector3& nearestPosition, float maxErrorDistance,
                                     NavMeshFilter filter)
{
    const std::optional<Vector3> nearest =
        NavMeshes::Instance ? NavMeshes::Instance->Nearest(position, maxErrorDistance, filter) : std::nullopt;
    // On failure the output becomes the zero vector, which is also a valid place, so callers have
    // to go by the returned bool.
    nearestPosition = nearest.value_or(Vector3::Zero);
    return nearest.has_value();
}

bool PathHandler::IsReachableByPedestrian(Vector3 position, Vector3 target, std::vector<Vector3>& path,
                                          float maxErrorDistance) const
{
    return IsReachableThroughNavMesh(position, target, path, maxErrorDistance, _humanoidFilter);
}

bool PathHandler::IsReachableByVehicle(Vector3 position, Vector3 target, std::vector<Vector3>& path,
                                       float maxErrorDistance) const
{
    return IsReachableThroughNavMesh(position, target, path, maxErrorDistance, _vehicleFilter);
}

bool PathHandler::IsReachableThroughNavMesh(Vector3 position, Vector3 target, std::vector<Vector3>& path,
                                            float maxErrorDistance, NavMeshFilter filter) const
{
    // Cleared first, so that a start or target off the mesh leaves no old path behind.
    path.clear();
    Vector3 from;
    Vector3 to;
    // The order matters: GetNearestPosition fails without a NavMeshes instance, so the last
    // operand is not reached with a null one. With an error distance of 2 m the start may be 2 m
    // off the mesh and the target 6 m.
    return GetNearestPosition(position, from, maxErrorDistance, filter) &&
           GetNearestPosition(target, to, maxErrorDistance * TargetErrorMultiplier, filter) &&
           NavMeshes::Instance->FindPath(from, to, path, filter) != PathStatus::Invalid;
}

// Hands both places over as they are, without first moving them onto the mesh as the IsReachable
// methods do.
std::vector<Vector3> PathHandler::CreateNavMeshVehiclePath(Vector3 position, Vector3 target) const
{
    std::vector<Vector3> path;
    if (NavMeshes::Instance)
        NavMeshes::Instance->FindPath(position, target, path, _vehicleFilter);
    return path;
}

// Builds the plain ground path first, then tries to replace it with approach, lane and exit. Each
// early return leaves the ground path in `path` as the answer, so the better one is assembled in
// `way` and moved over only at the end.
void PathHandler::CreateDriverPath(Vector3 position, Vector3 heading, Vector3 target, std::vector<Vector3>& path,
                                   float maxErrorDistance)
{
    // Makes a test for one reach: whether the road node nearest to a point is closer than that.
    const auto isNear = [this](float reach) {
        return [this, reach](Vector3 point) {
            const std::optional<Vector3> node = GetNearestRoadNode(point);
            return node && Distance(*node, point) < reach;
        };
    };
    const auto crossGround = [&](Vector3 from, Vector3 to) {
        std::vector<Vector3> corners;
        IsReachableByVehicle(from, to, corners, maxErrorDistance);
        return GeometryUtils::MakeSegments(corners, DriverStep);
    };
    path = crossGround(position, target);
    const bool startsThere = isNear(Roadside)(position);
    const bool endsThere = isNear(Roadside)(target);
    // With both ends off the roads, one point of the ground path near a road is enough to use the
    // lanes. True also means that a road node was found, which the dereferences below rely on.
    const bool usesRoads = startsThere || endsThere || std::ranges::any_of(path, isNear(Kerb));
    if (path.empty() || !usesRoads)
        return;
    // By the nearest way before him onto the roads, and from them to the target.
    std::vector<Vector3> way;
    std::vector<Vector3> rest;
    if (!startsThere)
    {
        way = crossGround(position, *GetNearestRoadNode(position + heading * WayOutAhead));
        // Keeps only the part before the first point on the road; from there the lane takes over.
        way.erase(std::ranges::find_if(way, isNear(Kerb)), way.end());
    }
    if (!endsThere)
    {
        rest = crossGround(*GetNearestRoadNode(target), target);
        // Searches backwards for the last point on the road and drops everything up to and
        // including it. If there is none, base() is the beginning and nothing is erased.
        rest.erase(rest.begin(), std::find_if(rest.rbegin(), rest.rend(), isNear(Kerb)).base());
    }
    // An empty approach or exit means that the lane has to serve the position or the target
    // itself.
    const Vector3 first = way.empty() ? position : way.back();
    const Vector3 last = rest.empty() ? target : rest.front();
    if (way.size() > 1)
        heading = Normalized(first - way[way.size() - 2]);
    // After an approach, the heading is that of its last step, not the one he set out with, so the
    // lane is chosen for the way he reaches the road.
    const std::vector<Vector3> lane = CreateLane(first, heading, last);
    const auto nearest = [&lane](Vector3 place) {
        const auto missing = [place](Vector3 point) { return Length(Flat(point - place)); };
        // An index into the lane, measured without height. An empty lane gives 0, which the length
        // check below catches.
        return std::ranges::min_element(lane, {}, missing) - lane.begin();
    };
    // Across a kerb he turns into it, and out of it.
    const auto begin = nearest(first) + (startsThere ? 0 : TurnPoints);
    // Three points at steps of 2 m leave about 6 m in which to turn across the kerb.
    const auto end = nearest(last) - (endsThere ? 0 : TurnPoints);
    // Also catches an end that lies before the beginning, where the lane would have to be driven
    // backwards. Past this check lane[begin] and lane[begin + 1] exist.
    if (end - begin < 2)
        return;
    // Round along the road: what lies before who stands across it are houses.
    const Vector3 joins = lane[std::size_t(begin)];
    const Vector3 onwards = Normalized(lane[std::size_t(begin) + 1] - joins);
    // 1 when he looks straight against the lane, 0 at 120 degrees from it. A negated dot product
    // of 0.75 gives 0.5, which puts the middle point of the curve 12 m back along the lane, ahead
    // of him. `way` is still empty if he starts at a road, so the curve overwrites nothing.
    const float round = InverseLerp(RoundFrom, 1, -Dot(onwards, heading));
    if (startsThere && round > 0)
        way = Cutmul::SmoothCorner(first, Lerp(first, joins, 0.5f) - onwards * (round * RoundAhead), joins,
                                   CornerSubdivisions);
    way.insert(way.end(), lane.begin() + begin, lane.begin() + end);
    way.insert(way.end(), rest.begin(), rest.end());
    path = std::move(way);
}

std::vector<Vector3> PathHandler::CreateLane(Vector3 from, Vector3 heading, Vector3 to)
{
    // Starts the search half a link behind him, so that the lane already runs past his place when
    // the nearest point is looked up. The tag mask admits road nodes only.
    std::vector<Vector3> road = pathfinder->FindPathNow({.from = from - heading * HalfLink,
                                                         .to = to,
                                                         .tags = 1 << settings->roadTagIndex,
                                                         .turnCost = settings->turnCost,
                                                         .heading = heading});
    // The target may lie beyond the last node.
    if (road.size() > 1)
        road.push_back(road.back() + (road.back() - road[road.size() - 2]) * 0.5f);
    // Cut into short steps last, since the corner rounding needs the long legs between nodes to
    // judge turns.
    return GeometryUtils::MakeSegments(ProcessRoadPath(road, {.SimpleRoadHalfWidth = settings->laneOffset}),
                                       DriverStep);
}

std::optional<Vector3> PathHandler::NearestNode(Vector3 position, int tag) const
{
    // Tags are indices, but the graph takes a bit mask: tag 2 becomes 4.
    const GraphNode* const node = pathfinder->Nearest(position, 1 << tag);
    return node ? std::optional(node->position) : std::nullopt;
}

std::optional<Vector3> PathHandler::GetNearestRoadNode(Vector3 position) const
{
    return NearestNode(position, settings->roadTagIndex);
}

std::optional<Vector3> PathHandler::GetNearestPavementNode(Vector3 position) const
{
    return NearestNode(position, settings->pavementTagIndex);
}

std::optional<Vector3> PathHandler::GetNearestZebraNode(Vector3 position) const
{
    return NearestNode(position, settings->zebraTagIndex);
}

void PathHandler::CreateRoadPath(Vector3 position, Vector3 target, OnPath onComplete)
{
    // Excludes two tags instead of naming the road tag, so nodes with other tags stay open. With
    // pavement 1 and zebra 2 the excluded bits are 2 | 4 = 6.
    pathfinder->FindPath({.from = position,
                          .to = target,
                          .tags = ~(1 << settings->pavementTagIndex | 1 << settings->zebraTagIndex),
                          .onComplete = std::move(onComplete)});
}

void PathHandler::CreatePavementPath(Vector3 position, Vector3 target, OnPath onComplete)
{
    // The start is moved to a pavement node, while the target goes in as given. Roads are not
    // forbidden, only made dear by the penalties from Init, so a route without a zebra can still
    // be found.
    if (const std::optional<Vector3> start = GetNearestPavementNode(position))
        pathfinder->FindPath(
            {.from = *start, .to = target, .penalties = _pavementPenalties, .onComplete = std::move(onComplete)});
}

std::vector<Vector3> PathHandler::ProcessRoadPath(const std::vector<Vector3>& waypoints,
                                                  const WaypointSettings& waypointSettings)
{
    // Lanes come first, because the corners have to be judged on the shifted points. The lanes
    // arrive as a copy, so the second step can refill _bufferPath while it reads them.
    return ProcessRoadCorners(ProcessRoadLanes(waypoints, waypointSettings));
}

// Moves each waypoint to the right of its direction of travel. Fewer than two waypoints have no
// direction and give an empty result.
std::vector<Vector3> PathHandler::ProcessRoadLanes(const std::vector<Vector3>& waypoints,
                                                   const WaypointSettings& waypointSettings)
{
    _bufferPath.clear();
    Vector3 right;
    for (std::size_t i = 0; i + 1 < waypoints.size(); ++i)
    {
        Vector3 direction = Normalized(waypoints[i + 1] - waypoints[i]);
        float deviation = 0;
        if (i > 0)
        {
            Random& random = game().random();
            // At a right-angled turn the point moves off square to the line between its
            // neighbours, that is diagonally, instead of square to the outgoing road alone. Such
            // corners get no random deviation, and neither do the first and last points.
            if (TurnBetween(waypoints[i] - waypoints[i - 1], direction) > SharpCorner)
                direction = Normalized(waypoints[i + 1] - waypoints[i - 1]);
            else if (waypointSettings.WaypointDeviationChance > 0 &&
                     random.Float(0, 1) < waypointSettings.WaypointDeviationChance)
                deviation = random.Float(0, waypointSettings.WaypointDeviation);
        }
        right = AngleAxis(90, Vector3::Up) * direction;
        _bufferPath.push_back(waypoints[i] + right * (waypointSettings.SimpleRoadHalfWidth + deviation));
    }
    // The last waypoint has no onward direction, so it takes the side of the leg before it, kept
    // in `right` after the loop.
    if (waypoints.size() > 1)
        _bufferPath.push_back(waypoints.back() + right * waypointSettings.SimpleRoadHalfWidth);
    return _bufferPath;
}

std::vector<Vector3> PathHandler::ProcessRoadCorners(const std::vector<Vector3>& points)
{
    // Without an inner point there is no corner to work on.
    if (points.size() < 3)
        return points;
    _bufferPath.assign(1, points.front());
    for (std::size_t i = 1; i + 1 < points.size(); ++i)
    {
        const float turn = TurnBetween(points[i] - points[i - 1], points[i + 1] - points[i]);
        // Points on a straight line add nothing and are dropped; turns from 0.1 up to 70 degrees
        // keep their point.
        if (turn < NoCorner)
            continue;
        if (turn < RoundedCorner)
        {
            _bufferPath.push_back(points[i]);
            continue;
        }
        // From 70 degrees on, four points of the curve stand in for the corner, which is itself
        // left out.
        const std::vector<Vector3> curve =
            Cutmul::SmoothCorner(points[i - 1], points[i], points[i + 1], CornerSubdivisions);
        // Its ends are the neighbours, which come by themselves.
        for (std::size_t inner = 1; inner < std::size_t(CornerSubdivisions); ++inner)
            _bufferPath.push_back(curve[inner]);
    }
    _bufferPath.push_back(points.back());
    return _bufferPath;
}

// Gathers the tagged objects afresh and hands the graph a whole new list, so nodes added to the
// scene later need another call.
void PathHandler::UpdateGraph()
{
    _roadNodes = game().world().FindByTag(settings->roadTagName);
    _pavementNodes = game().world().FindByTag(settings->pavementTagName);
    _zebraNodes = game().world().FindByTag(settings->zebraTagName);
    std::vector<GraphNode> nodes;
    for (const Handle<Object>& node : _roadNodes)
        nodes.push_back({.position = node->position(), .tag = settings->roadTagIndex, .object = node});
    for (const Handle<Object>& node : _pavementNodes)
        nodes.push_back({.position = node->position(), .tag = settings->pavementTagIndex, .object = node});
    for (const Handle<Object>& node : _zebraNodes)
        nodes.push_back({.position = node->position(), .tag = settings->zebraTagIndex, .object = node});
    pathfinder->SetNodes(std::move(nodes));
    // Comes after SetNodes, because the junctions are worked out from the graph's nodes. A
    // Crossings component is optional.
    if (const Handle<Crossings> crossings = object().Find<Crossings>())
        crossings->SetPlaces(pathfinder->Junctions(settings->roadTagIndex));
}

void PathHandler::GenerateNewPavements()
{
    // The nodes already in the scene have to be known first, or pavements would be laid on top of
    // them.
    UpdateGraph();
    // With an offset of 5 m, a place within 4 m of another node is refused. The road node itself
    // is 5 m away, so it does not block its own pavements.
    const float least = 0.8f * settings->pavementOffset;
    std::vector<Vector3> taken;
    for (const GraphNode& node : pathfinder->nodes())
        taken.push_back(node.position);
    // Tries all four sides, as a node does not tell where the road goes on; places along the road
    // drop out where a neighbouring node is close.
    for (const Handle<Object>& road : _roadNodes)
    {
        const Vector3 right = road->right() * settings->pavementOffset;
        const Vector3 forward = road->forward() * settings->pavementOffset;
        for (const Vector3 offset : {right, -right, forward, -forward})
        {
            const Vector3 place = road->position() + offset;
            if (std::ranges::any_of(taken, [&](Vector3 other) { return Distance(other, place) <= least; }))
                continue;
            // New places count at once, so that two road nodes do not both fill the same spot.
            taken.push_back(place);
            Object& pavement = object().AddChild(settings->pavementTagName);
            // The tag is what the closing UpdateGraph searches by; without it the new node would
            // not enter the graph.
            pavement.SetTag(settings->pavementTagName);
            pavement.SetPose(place, road->rotation());
        }
    }
    UpdateGraph();
}

} // namespace game
