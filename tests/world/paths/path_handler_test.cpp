#include "world/paths/path_handler.h"

#include "platform/game.h"
#include "platform/physics/physics.h"
#include "world/paths/cutmul.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

using Points = std::vector<Vector3>;

class PathHandlerTest : public testing::Test
{
public:
    PathHandlerTest()
    {
        Object& object = game.world().Create("Paths");
        handler.pathfinder = object.Add<PointGraph>();
        handler.settings = &settings;
    }
    void Node(std::string_view tag, Vector3 position)
    {
        Object& node = game.world().Create(tag);
        node.SetTag(tag);
        node.SetPosition(position);
    }

    Game game;
    PathSettings& settings = game.assets().Add<PathSettings>("PathSettings");
    PathHandler& handler = game.world().Create("PathHandler").Add<PathHandler>();
};

void ExpectNear(const Points& points, const Points& expected)
{
    ASSERT_EQ(points.size(), expected.size());
    for (std::size_t i = 0; i < points.size(); ++i)
        EXPECT_LT(Distance(points[i], expected[i]), 0.002f) << i;
}

TEST_F(PathHandlerTest, LanesKeepRightAndRoundTheirCorners)
{
    const Points middle{{0, 0, 0}, {0, 0, 40}, {40, 0, 40}, {80, 0, 40}};
    const WaypointSettings exact{.SimpleRoadHalfWidth = 2.5f};
    ExpectNear(handler.ProcessRoadLanes(middle, exact),
               {{2.5f, 0, 0}, {1.768f, 0, 38.232f}, {40, 0, 37.5f}, {80, 0, 37.5f}});
    ExpectNear(handler.ProcessRoadPath(middle, exact), {{2.5f, 0, 0},
                                                        {3.766f, 0, 13.734f},
                                                        {8.149f, 0, 24.351f},
                                                        {15.649f, 0, 31.851f},
                                                        {26.266f, 0, 36.234f},
                                                        {40, 0, 37.5f},
                                                        {80, 0, 37.5f}});
    // Straight on there are no corners, in a bend there is one.
    ExpectNear(handler.ProcessRoadCorners({{0, 0, 0}, {0, 0, 10}, {0, 0, 20}, {10, 0, 30}}),
               {{0, 0, 0}, {0, 0, 20}, {10, 0, 30}});
    ExpectNear(handler.ProcessRoadPath({{0, 0, 0}, {0, 0, 10}}, exact), {{2.5f, 0, 0}, {2.5f, 0, 10}});
    EXPECT_TRUE(handler.ProcessRoadPath({}, exact).empty());
    EXPECT_TRUE(handler.ProcessRoadPath({{1, 0, 1}}, exact).empty());
}

TEST_F(PathHandlerTest, OnlyInnerPointsDeviateAndNoSharpCorner)
{
    game.random().Queue(0.4);
    game.random().Queue(1.5);
    const WaypointSettings loose{.WaypointDeviationChance = 0.5f, .WaypointDeviation = 2, .SimpleRoadHalfWidth = 1};
    ExpectNear(handler.ProcessRoadLanes({{0, 0, 0}, {0, 0, 10}, {0, 0, 20}, {-10, 0, 20}}, loose),
               {{1, 0, 0}, {2.5f, 0, 10}, {0.7071f, 0, 20.7071f}, {-10 + 0.7071f, 0, 20.7071f}});
}

TEST_F(PathHandlerTest, ReachabilityForgivesATargetThreeTimesAsMuch)
{
    Object& ground = game.world().Create("Ground");
    ground.SetPosition({0, -0.5f, 0});
    ground.Add<BoxCollider>().size = {40, 1, 40};
    game.world().Create("Ways").Add<NavMeshes>();
    handler.Init();
    const float edge = 20 - 0.35f;
    Points path;
    EXPECT_TRUE(handler.IsReachableByVehicle({0, 0, 0}, {edge + 2.5f, 0, 0}, path, 1));
    EXPECT_NEAR(path.back().x, edge, 0.3f);
    EXPECT_FALSE(handler.IsReachableByVehicle({edge + 2.5f, 0, 0}, {0, 0, 0}, path, 1));
    EXPECT_TRUE(path.empty());
    Vector3 nearest{1, 1, 1};
    EXPECT_FALSE(handler.GetNearestPedestrianPosition({0, 9, 0}, nearest, 5));
    EXPECT_EQ(nearest, Vector3::Zero);
    EXPECT_TRUE(handler.CreateNavMeshVehiclePath({0, 0, 0}, {50, 0, 0}).empty());
}

TEST_F(PathHandlerTest, DriversAreLedOnTheRightHandLaneAndUpToTheirGoal)
{
    Object& ground = game.world().Create("Ground");
    ground.SetPosition({0, -0.5f, 0});
    ground.Add<BoxCollider>().size = {200, 1, 200};
    game.world().Create("Ways").Add<NavMeshes>();
    // Two roads that cross.
    for (float along = -90; along <= 90; along += 10)
    {
        Node("NodeRoad", {0, 0, along});
        if (along != 0)
            Node("NodeRoad", {along, 0, 0});
    }
    handler.Init();
    struct Ride
    {
        Vector3 from;
        Vector3 heading;
        Vector3 to;
        /// From there he may be.
        float end;
    };
    const Vector3 south = -Vector3::Forward;
    for (const Ride& ride : {Ride{{1, 0, -60}, Vector3::Forward, {60, 0, -6}, 6}, // to the right
                             Ride{{3, 0, -60}, Vector3::Forward, {-60, 0, 6}, 6}, // to the left
                             Ride{{-2, 0, 62}, south, {60, 0, 5}, 10},            // to the left, where it lies beyond
                             Ride{{1, 0, -60}, Vector3::Forward, {30, 0, 40}, 1}, // off the road
                             Ride{{40, 0, -40}, south, {-50, 0, 40}, 1}})         // from there, and back to it
    {
        Points path;
        handler.CreateDriverPath(ride.from, ride.heading, ride.to, path, 10);
        ASSERT_GT(path.size(), 10u);
        EXPECT_LT(Distance(path.front(), ride.from), 6);
        EXPECT_LT(Distance(path.back(), ride.to), ride.end);
        for (std::size_t i = 1; i < path.size(); ++i)
        {
            const Vector3 at = path[i];
            const Vector3 way = Normalized(at - path[i - 1]);
            // Others come towards him, also out of the roads into which he turns.
            if (std::fabs(at.x) < 4 && std::fabs(at.z) > 5.5f)
                EXPECT_GT(at.x * way.z, 0) << at.x << ' ' << at.z;
            if (std::fabs(at.z) < 4 && std::fabs(at.x) > 5.5f)
                EXPECT_LT(at.z * way.x, 0) << at.x << ' ' << at.z;
            EXPECT_TRUE(i < 2 || Dot(way, Normalized(path[i - 1] - path[i - 2])) > 0) << at.x << ' ' << at.z;
        }
    }

    // Nor does it lead against the houses while he turns round.
    for (const Vector3 heading : {Vector3::Forward, Vector3{-0.6f, 0, 0.8f}, Vector3{-0.8f, 0, 0.6f}, -Vector3::Right})
    {
        Points path;
        handler.CreateDriverPath({0, 0, -30}, heading, {-3, 0, -80}, path, 10);
        ASSERT_GT(path.size(), 10u);
        for (const Vector3 at : path)
            EXPECT_LT(std::fabs(at.x), 5) << heading.z << ": " << at.x << ' ' << at.z;
    }
}

TEST_F(PathHandlerTest, PavementsAreLaidBesideRoadsAndWalkedFirst)
{
    settings.pavementOffset = 8;
    for (float z = 0; z <= 40; z += 10)
        Node("NodeRoad", {0, 0, z});
    Points answer;
    const auto keep = [&](const Points& path) { answer = path; };
    handler.Init();
    handler.CreatePavementPath({8, 0, 0}, {8, 0, 40}, keep);
    game.Frame(1.0 / 60);
    EXPECT_TRUE(answer.empty());
    EXPECT_FALSE(handler.GetNearestPavementNode({0, 0, 0}));

    handler.GenerateNewPavements();
    EXPECT_EQ(game.world().FindByTag("NodePavement").size(), 12u);
    handler.GenerateNewPavements();
    EXPECT_EQ(game.world().FindByTag("NodePavement").size(), 12u);

    handler.CreatePavementPath({1, 0, 0}, {8, 0, 40}, keep);
    game.Frame(1.0 / 60);
    ExpectNear(answer, {{8, 0, 0}, {8, 0, 10}, {8, 0, 20}, {8, 0, 30}, {8, 0, 40}});
    handler.CreateRoadPath({8, 0, 0}, {-8, 0, 40}, keep);
    game.Frame(1.0 / 60);
    ExpectNear(answer, {{0, 0, 0}, {0, 0, 10}, {0, 0, 20}, {0, 0, 30}, {0, 0, 40}});

    // People go out of their way to a zebra, which is no road for cars.
    Node("NodeZebra", {0, 0, 21});
    handler.Init();
    handler.CreatePavementPath({8, 0, 10}, {-8, 0, 10}, keep);
    game.Frame(1.0 / 60);
    ExpectNear(answer, {{8, 0, 10}, {8, 0, 20}, {0, 0, 21}, {-8, 0, 20}, {-8, 0, 10}});
    handler.CreateRoadPath({0, 0, 0}, {0, 0, 21}, keep);
    game.Frame(1.0 / 60);
    ExpectNear(answer, {{0, 0, 0}, {0, 0, 10}, {0, 0, 20}});
}

} // namespace
