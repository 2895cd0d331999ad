#include "platform/ways/pointgraph.h"

#include "platform/game.h"

#include <gtest/gtest.h>

using namespace platform;

namespace
{

/// Three nodes of tag 1 straight ahead, and a detour of tag 2 that leads so far to the side.
class PointGraphTest : public testing::Test
{
public:
    PointGraphTest() { graph.linkDistance = 10; }
    void Lay(float detour)
    {
        std::vector<GraphNode> nodes{{.position = {15, 0, 5}, .walkable = false}};
        for (const float x : {7.5f, 15.0f, 22.5f})
            nodes.push_back({.position = {x, 0, 0}, .tag = 1});
        for (float z = 0; z <= detour; z += 10)
        {
            nodes.push_back({.position = {0, 0, z}, .tag = 2});
            nodes.push_back({.position = {30, 0, z}, .tag = 2});
        }
        nodes.push_back({.position = {10, 0, detour}, .tag = 2});
        nodes.push_back({.position = {20, 0, detour}, .tag = 2});
        graph.SetNodes(std::move(nodes));
    }
    std::vector<Vector3> Ask(GraphRequest request)
    {
        std::optional<std::vector<Vector3>> answer;
        request.onComplete = [&](const std::vector<Vector3>& path) { answer = path; };
        graph.FindPath(std::move(request));
        EXPECT_FALSE(answer);
        game.Frame(1.0 / 60);
        return answer.value();
    }

    Game game;
    PointGraph& graph = game.world().Create("Graph").Add<PointGraph>();
};

TEST_F(PointGraphTest, PenaltiesCountAsMetres)
{
    GraphRequest request{.from = {-1, 0, 0}, .to = {31, 0, 1}};
    EXPECT_TRUE(Ask(request).empty());
    Lay(90);
    EXPECT_EQ(Ask(request).size(), 5u);
    request.penalties[1] = 300;
    EXPECT_EQ(Ask(request)[1].z, 10);
    // 1,010 m around against 30 m and three penalties.
    Lay(490);
    EXPECT_EQ(Ask(request).size(), 5u);
}

TEST_F(PointGraphTest, OnlyAllowedAndWalkableNodesAreUsed)
{
    Lay(50);
    EXPECT_TRUE(Ask({.from = {0, 0, 0}, .to = {30, 0, 0}, .tags = 1 << 5}).empty());
    const std::vector<Vector3> roads{{7.5f, 0, 0}, {15, 0, 0}, {22.5f, 0, 0}};
    EXPECT_EQ(Ask({.from = {0, 0, 0}, .to = {30, 0, 0}, .tags = 1 << 1}), roads);
    EXPECT_EQ(Ask({.from = {0, 0, 0}, .to = {30, 0, 0}, .tags = 1 << 2}).size(), 14u);
    EXPECT_EQ(graph.Nearest({15, 0, 5})->position, (Vector3{15, 0, 0}));
    EXPECT_EQ(graph.Nearest({15, 0, 5}, 1 << 5), nullptr);
}

TEST_F(PointGraphTest, WhoMindsTurnsGoesStraightOnForLong)
{
    // Three by three blocks.
    std::vector<GraphNode> nodes;
    for (int x = 0; x <= 3; ++x)
    {
        for (int z = 0; z <= 3; ++z)
            nodes.push_back({.position = Vector3(float(x), 0, float(z)) * 10});
    }
    graph.SetNodes(std::move(nodes));
    GraphRequest request{.to = {30, 0, 30}, .turnCost = 5};
    EXPECT_EQ(graph.FindPathNow(request)[3], (Vector3{0, 0, 30}));
    request.heading = Vector3::Right;
    EXPECT_EQ(graph.FindPathNow(request)[3], (Vector3{30, 0, 0}));
    // Round the block rather than round on the spot, which is shorter by 20 m.
    request = {.from = {10, 0, 10}, .to = {10, 0, 0}, .turnCost = 5};
    EXPECT_EQ(graph.FindPathNow(request).size(), 2u);
    request.turnCost = 25;
    EXPECT_EQ(graph.FindPathNow(request).size(), 4u);
}

TEST_F(PointGraphTest, AFrameAnswersAFewRequests)
{
    Lay(50);
    int answers = 0;
    for (int i = 0; i < 10; ++i)
        graph.FindPath({.to = {30, 0, 0}, .onComplete = [&](const auto&) { ++answers; }});
    game.Frame(1.0 / 60);
    EXPECT_EQ(answers, PointGraph::AnswersPerFrame);
    game.Frames(2, 1.0 / 60);
    EXPECT_EQ(answers, 10);
}

} // namespace
