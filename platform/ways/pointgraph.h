#pragma once

#include "platform/scene/scene.h"

#include <array>
#include <deque>
#include <functional>
#include <vector>

namespace platform
{

struct GraphNode
{
    Vector3 position;
    /// 0 to 31.
    int tag = 0;
    bool walkable = true;
    Handle<Object> object;
};

struct GraphRequest
{
    Vector3 from;
    Vector3 to;
    /// Tags of the nodes that the path may use, one bit each.
    int tags = -1;
    /// Metres that each node of a tag costs on top of the way.
    std::array<int, 32> penalties{};
    /// Metres that a quarter turn costs on top of the way, for who sets out looking along `heading`; turning round costs
    /// four times as much.
    float turnCost = 0;
    Vector3 heading = Vector3::Forward;
    /// The nodes' positions in order, empty when there is no path.
    std::function<void(const std::vector<Vector3>&)> onComplete;
};

/// Places joined by straight ways, for the long paths of crowd and traffic. Its nodes are laid before play.
class PointGraph : public Component
{
    REFLECTED(PointGraph)
public:
    /// Requests that a frame answers; the rest wait for the next.
    static constexpr int AnswersPerFrame = 4;

    /// Nodes no farther apart are joined (m).
    float linkDistance = 12.5f;

    /// In place of the old ones, joined inside the call.
    void SetNodes(std::vector<GraphNode> nodes);
    const std::vector<GraphNode>& nodes() const { return _nodes; }

    /// Among the walkable ones of these tags; null when there is none.
    const GraphNode* Nearest(Vector3 position, int tags = -1) const;
    /// Those of this tag at which more than two ways of it meet.
    std::vector<Vector3> Junctions(int tag) const;
    /// Answered on a later frame, never after the graph has gone.
    void FindPath(GraphRequest request) { _requests.push_back(std::move(request)); }
    /// Inside the call; good until the next answer.
    const std::vector<Vector3>& FindPathNow(const GraphRequest& request);

    void EachFrame() override;

private:
    /// Who has come to a node, looking along one of the four axes where turns cost anything.
    struct Search
    {
        float cost;
        int from;
        int request = 0;
        bool done;
    };

    std::vector<GraphNode> _nodes;
    /// Neighbours of all nodes in a row; those of node i begin at _firstLink[i].
    std::vector<int> _links;
    std::vector<int> _firstLink;
    std::deque<GraphRequest> _requests;

    // Kept for the next search.
    std::vector<Search> _search;
    std::vector<std::pair<float, int>> _open;
    std::vector<Vector3> _path;
    int _number = 0;
};

} // namespace platform
