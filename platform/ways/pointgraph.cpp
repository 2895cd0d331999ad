/*
 * Finds the cheapest way through a graph of points with A*, where turns may cost extra. SetNodes
 * joins near nodes and sizes the search table, so it must run before a search can find anything.
 * FindPath only queues; EachFrame takes a few requests from the front and gives each to
 * FindPathNow, which picks both end nodes with Nearest and searches along `_links`. The table, the
 * heap and the path are members that each search reuses.
 */
#include "platform/ways/pointgraph.h"

#include <algorithm>

namespace platform
{

REFLECT(PointGraph, Component) { FIELDS(PointGraph, linkDistance) }

namespace
{

/// Along which of the four axes on the ground a way leads, clockwise from +z.
int Axis(Vector3 way)
{
    // Height plays no part, and an exact diagonal counts as along z: (3, 0, -3) gives 2.
    if (std::fabs(way.x) > std::fabs(way.z))
        return way.x > 0 ? 1 : 3;
    return way.z < 0 ? 2 : 0;
}

// Opposite axes have an even sum: 1 and 3 give 2 quarters, while 0 and 3, neighbours across the
// wrap, give 1.
int QuartersBetween(int from, int to) { return from == to ? 0 : (from + to) % 2 == 0 ? 2 : 1; }

} // namespace

void PointGraph::SetNodes(std::vector<GraphNode> nodes)
{
    _nodes = std::move(nodes);
    // One entry for each node and axis. Their request number 0 matches no search, as `_number` is
    // raised before its first use.
    _search.assign(4 * _nodes.size(), {});
    _links.clear();
    _firstLink.clear();
    // Along x only nodes of a narrow strip can be near.
    std::vector<int> byX(_nodes.size());
    for (int i = 0; i < int(byX.size()); ++i)
        byX[std::size_t(i)] = i;
    const auto x = [this](int node) { return _nodes[std::size_t(node)].position.x; };
    std::ranges::sort(byX, {}, x);
    for (int i = 0; i < int(_nodes.size()); ++i)
    {
        _firstLink.push_back(int(_links.size()));
        // `linkDistance` is used only in this method, so a change to it takes effect with the next
        // SetNodes.
        for (auto other = std::ranges::lower_bound(byX, x(i) - linkDistance, {}, x);
             other != byX.end() && x(*other) <= x(i) + linkDistance; ++other)
        {
            const float distance = Distance(_nodes[std::size_t(i)].position, _nodes[std::size_t(*other)].position);
            if (*other != i && distance <= linkDistance)
                _links.push_back(*other);
        }
    }
    // One entry past the last node, so that _firstLink[i + 1] ends the row of every node i.
    _firstLink.push_back(int(_links.size()));
}

const GraphNode* PointGraph::Nearest(Vector3 position, int tags) const
{
    const GraphNode* nearest = nullptr;
    float least = INFINITY;
    for (const GraphNode& node : _nodes)
    {
        const float distance = LengthSquared(node.position - position);
        // Squared distances order the nodes just as well without a root. Tags of 5 have bits 0 and
        // 2 set and so admit nodes of tag 0 or 2.
        if (distance < least && node.walkable && (tags >> node.tag & 1) != 0)
        {
            least = distance;
            nearest = &node;
        }
    }
    return nearest;
}

std::vector<Vector3> PointGraph::Junctions(int tag) const
{
    std::vector<Vector3> junctions;
    for (std::size_t i = 0; i < _nodes.size(); ++i)
    {
        // Two neighbours of the tag are a way that passes through; a third makes a junction.
        const auto ways = std::count_if(_links.begin() + _firstLink[i], _links.begin() + _firstLink[i + 1],
                                        [&](int link) { return _nodes[std::size_t(link)].tag == tag; });
        if (_nodes[i].tag == tag && ways > 2)
            junctions.push_back(_nodes[i].position);
    }
    return junctions;
}

void PointGraph::EachFrame()
{
    for (int i = 0; i < AnswersPerFrame && !_requests.empty(); ++i)
    {
        // Taken out of the queue before the answer, so that `onComplete` may queue a new request.
        // It must be set, since calling an empty std::function throws.
        const GraphRequest request = std::move(_requests.front());
        _requests.pop_front();
        request.onComplete(FindPathNow(request));
    }
}

const std::vector<Vector3>& PointGraph::FindPathNow(const GraphRequest& request)
{
    _path.clear();
    const GraphNode* const first = Nearest(request.from, request.tags);
    const GraphNode* const last = Nearest(request.to, request.tags);
    if (!first || !last)
        return _path;
    // The nodes come once for each axis.
    const int count = int(_nodes.size());
    // Without a turn cost all states share axis 0, which spares searching each node up to four
    // times.
    const auto axis = [&](Vector3 way) { return request.turnCost > 0 ? Axis(way) : 0; };
    // The straight line is never longer than the way that remains, so the first arrival at the
    // goal is the cheapest as long as no penalty is negative.
    const auto estimate = [&](int node) { return Distance(_nodes[std::size_t(node)].position, last->position); };
    const auto cheapest = std::greater<std::pair<float, int>>();
    // Makes all entries of earlier searches stale at once, without clearing the table.
    ++_number;
    _open.clear();
    const int goal = int(last - _nodes.data());
    const int start = int(first - _nodes.data());
    // A state is node + count * axis: with 100 nodes, node 7 on axis 2 is 207, and 207 % 100 and
    // 207 / 100 give both back.
    const int facing = start + count * axis(request.heading);
    _search[std::size_t(facing)] = {.cost = 0, .from = -1, .request = _number, .done = false};
    _open.emplace_back(estimate(start), facing);
    while (!_open.empty())
    {
        std::ranges::pop_heap(_open, cheapest);
        const int state = _open.back().second;
        _open.pop_back();
        // A state is pushed again when a cheaper way to it turns up; the dearer copies left in the
        // heap are skipped here.
        if (std::exchange(_search[std::size_t(state)].done, true))
            continue;
        const int node = state % count;
        if (node == goal)
        {
            for (int step = state; step >= 0; step = _search[std::size_t(step)].from)
                _path.push_back(_nodes[std::size_t(step % count)].position);
            std::ranges::reverse(_path);
            break;
        }
        for (int link = _firstLink[std::size_t(node)]; link < _firstLink[std::size_t(node) + 1]; ++link)
        {
            const int next = _links[std::size_t(link)];
            const GraphNode& there = _nodes[std::size_t(next)];
            if (!there.walkable || (request.tags >> there.tag & 1) == 0)
                continue;
            const Vector3 way = there.position - _nodes[std::size_t(node)].position;
            const int ahead = axis(way);
            const int quarters = QuartersBetween(state / count, ahead);
            // For 10 m, a penalty of 5 and a turn cost of 3, a quarter turn makes 18 and turning
            // round 27.
            const float cost = _search[std::size_t(state)].cost + Length(way) +
                               float(request.penalties[std::size_t(there.tag)]) +
                               request.turnCost * float(quarters * quarters);
            Search& search = _search[std::size_t(next + count * ahead)];
            if (search.request == _number && (search.done || search.cost <= cost))
                continue;
            search = {.cost = cost, .from = state, .request = _number, .done = false};
            _open.emplace_back(cost + estimate(next), next + count * ahead);
            std::ranges::push_heap(_open, cheapest);
        }
    }
    return _path;
}

} // namespace platform
