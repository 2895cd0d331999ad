#include "platform/ways/pointgraph.h"

#include <algorithm>

namespace platform
{

REFLECT(PointGraph, Component) { FIELDS(PointGraph, linkDistance) }

void PointGraph::SetNodes(std::vector<GraphNode> nodes)
{
    _nodes = std::move(nodes);
    _search.assign(_nodes.size(), {});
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
        for (auto other = std::ranges::lower_bound(byX, x(i) - linkDistance, {}, x);
             other != byX.end() && x(*other) <= x(i) + linkDistance; ++other)
        {
            const float distance = Distance(_nodes[std::size_t(i)].position, _nodes[std::size_t(*other)].position);
            if (*other != i && distance <= linkDistance)
                _links.push_back(*other);
        }
    }
    _firstLink.push_back(int(_links.size()));
}

const GraphNode* PointGraph::Nearest(Vector3 position, int tags) const
{
    const GraphNode* nearest = nullptr;
    float least = INFINITY;
    for (const GraphNode& node : _nodes)
    {
        const float distance = LengthSquared(node.position - position);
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
        const GraphRequest request = std::move(_requests.front());
        _requests.pop_front();
        Find(request);
        request.onComplete(_path);
    }
}

void PointGraph::Find(const GraphRequest& request)
{
    _path.clear();
    const GraphNode* const first = Nearest(request.from, request.tags);
    const GraphNode* const last = Nearest(request.to, request.tags);
    if (!first || !last)
        return;
    const int goal = int(last - _nodes.data());
    const auto estimate = [&](int node) { return Distance(_nodes[std::size_t(node)].position, last->position); };
    const auto cheapest = std::greater<std::pair<float, int>>();
    ++_number;
    _open.clear();
    const int start = int(first - _nodes.data());
    _search[std::size_t(start)] = {.cost = 0, .from = -1, .request = _number, .done = false};
    _open.emplace_back(estimate(start), start);
    while (!_open.empty())
    {
        std::ranges::pop_heap(_open, cheapest);
        const int node = _open.back().second;
        _open.pop_back();
        if (std::exchange(_search[std::size_t(node)].done, true))
            continue;
        if (node == goal)
            break;
        for (int link = _firstLink[std::size_t(node)]; link < _firstLink[std::size_t(node) + 1]; ++link)
        {
            const int next = _links[std::size_t(link)];
            const GraphNode& there = _nodes[std::size_t(next)];
            if (!there.walkable || (request.tags >> there.tag & 1) == 0)
                continue;
            const float cost = _search[std::size_t(node)].cost +
                               Distance(_nodes[std::size_t(node)].position, there.position) +
                               float(request.penalties[std::size_t(there.tag)]);
            Search& search = _search[std::size_t(next)];
            if (search.request == _number && (search.done || search.cost <= cost))
                continue;
            search = {.cost = cost, .from = node, .request = _number, .done = false};
            _open.emplace_back(cost + estimate(next), next);
            std::ranges::push_heap(_open, cheapest);
        }
    }
    if (_search[std::size_t(goal)].request != _number || !_search[std::size_t(goal)].done)
        return;
    for (int node = goal; node >= 0; node = _search[std::size_t(node)].from)
        _path.push_back(_nodes[std::size_t(node)].position);
    std::ranges::reverse(_path);
}

} // namespace platform
