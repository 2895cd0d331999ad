#include "platform/ways/navmesh.h"

#include "platform/game.h"
#include "platform/physics/physics.h"
#include "platform/picture/mesh.h"
#include "tests/temporary_folder.h"

#include <gtest/gtest.h>

using namespace platform;

namespace
{

class NavMeshTest : public testing::Test
{
public:
    Object& Box(Vector3 position, Vector3 size, Object* parent = nullptr)
    {
        Object& object = parent ? parent->AddChild("Box") : game.world().Create("Box");
        object.SetPosition(position);
        object.Add<BoxCollider>().size = size;
        return object;
    }
    /// Ground whose upper side lies at height 0.
    Object& Ground(Vector3 center, float width, float length)
    {
        return Box(center - Vector3{0, 0.5f, 0}, {width, 1, length});
    }
    void Bake(const std::vector<Vector3>& seeds = {})
    {
        Object& object = game.world().Create("Ways");
        object.SetActive(false);
        meshes = object.Add<NavMeshes>();
        meshes->seeds = seeds;
        object.SetActive(true);
    }
    NavAgent& Agent(Vector3 position)
    {
        Object& object = game.world().Create("Walker");
        object.SetPosition(position);
        return object.Add<NavAgent>();
    }
    void Run(float seconds, double frame = 1.0 / 60) { game.Frames(int(seconds / frame), frame); }

    Game game;
    Handle<NavMeshes> meshes;
};

TEST_F(NavMeshTest, NearestPointLiesWithinTheDistanceNotWithinItsBox)
{
    Ground({0, 0, 0}, 20, 20);
    Bake();
    const Vector3 corner = meshes->Nearest({20, 0, 20}, 30).value();
    EXPECT_NEAR(corner.x, 9.5f, 0.3f);
    EXPECT_NEAR(corner.y, 0, 0.02f);
    const Vector3 asked = corner + Vector3{3, 0, 3};
    EXPECT_FALSE(meshes->Nearest(asked, 4));
    ASSERT_TRUE(meshes->Nearest(asked, 4.3f));
    EXPECT_LT(Distance(*meshes->Nearest(asked, 4.3f), corner), 0.01f);
    EXPECT_FALSE(meshes->Nearest(asked, 10, {.agentType = 7}));
    EXPECT_FALSE(meshes->Nearest(asked, 10, {.areas = 0}));
}

TEST_F(NavMeshTest, PathsLeadAroundWallsAndSayHowFarTheyCome)
{
    Ground({0, 0, 0}, 40, 40);
    Box({0, 1, 4}, {1, 3, 32});
    Ground({60, 0, 0}, 10, 10);
    Bake();
    std::vector<Vector3> corners;
    EXPECT_EQ(meshes->FindPath({-5, 1, 5}, {5, 0, 5}, corners), PathStatus::Complete);
    ASSERT_GE(corners.size(), 4u);
    EXPECT_LT(Distance(corners.front(), {-5, 0, 5}), 0.02f);
    EXPECT_LT(corners[1].z, -12);

    EXPECT_EQ(meshes->FindPath({5, 0, 5}, {60, 0, 0}, corners), PathStatus::Partial);
    EXPECT_GT(corners.back().x, 18);
    EXPECT_EQ(meshes->FindPath({5, 0, 5}, {30, 0, 0}, corners), PathStatus::Invalid);
    EXPECT_TRUE(corners.empty());
}

TEST_F(NavMeshTest, OnlyGroundConnectedWithTheStreetsStays)
{
    Ground({0, 0, 0}, 60, 60);
    // A closed courtyard of 6 m.
    for (const float side : {-3.5f, 3.5f})
    {
        Box({side, 1, 0}, {1, 4, 8});
        Box({0, 1, side}, {8, 4, 1});
    }
    Bake({{20, 0, 20}});
    EXPECT_FALSE(meshes->Nearest({0, 0, 0}, 3));
    EXPECT_TRUE(meshes->Nearest({20, 0, -20}, 0.1f));
    std::vector<Vector3> corners;
    EXPECT_EQ(meshes->FindPath({-20, 0, -20}, {20, 0, 20}, corners), PathStatus::Complete);
}

TEST_F(NavMeshTest, CarsKeepToTheRoadsAndLeaveThemWhereTheyMust)
{
    // A road round a yard that lies a kerb higher.
    Ground({0, 0, 0}, 60, 60);
    Box({0, 0.05f, 0}, {40, 0.2f, 40});
    NavMeshSettings& settings = game.assets().Add<NavMeshSettings>("NavMeshSettings");
    settings.builds = {{.radius = 1, .step = 0.2f, .roadStep = 0.1f, .openGroundCost = 5}};
    Bake({{25, 0, 25}});
    EXPECT_FALSE(meshes->Nearest({0, 0, 0}, 5, {.areas = NavMeshFilter::Roads}));
    EXPECT_TRUE(meshes->Nearest({0, 0, 0}, 1));
    std::vector<Vector3> corners;
    const auto isOnYard = [](Vector3 corner) { return std::abs(corner.x) < 18 && std::abs(corner.z) < 18; };
    EXPECT_EQ(meshes->FindPath({-25, 0, 0}, {25, 0, 0}, corners), PathStatus::Complete);
    EXPECT_TRUE(std::ranges::any_of(corners, [](Vector3 corner) { return std::abs(corner.z) > 20; })) << "around";
    EXPECT_EQ(meshes->FindPath({-25, 0, 0}, {5, 0, 0}, corners), PathStatus::Complete);
    EXPECT_TRUE(isOnYard(corners.back()));
}

TEST_F(NavMeshTest, FilesBringBackTheSameMeshes)
{
    Ground({0, 0, 0}, 40, 40);
    Box({0, 1, 4}, {1, 3, 32});
    Bake();
    std::vector<Vector3> before;
    meshes->FindPath({-5, 0, 5}, {5, 0, 5}, before);
    const TemporaryFolder folder;
    meshes->Save(folder.path() / "Test.ways");
    NavMeshes& other = game.world().Create("Other").Add<NavMeshes>();
    ASSERT_TRUE(other.Load(folder.path() / "Test.ways"));
    std::vector<Vector3> after;
    EXPECT_EQ(other.FindPath({-5, 0, 5}, {5, 0, 5}, after), PathStatus::Complete);
    EXPECT_EQ(before, after);
    EXPECT_FALSE(other.Load(folder.path() / "None.ways"));
}

TEST_F(NavMeshTest, AgentStopsAtItsDistanceFromTheVeryDestination)
{
    Ground({0, 0, 0}, 40, 40);
    Bake();
    for (const double frame : {1.0 / 60, 1.0 / 30, 0.07})
    {
        NavAgent& agent = Agent({-8, 0, 0});
        agent.SetStoppingDistance(1.5f);
        agent.SetDestination({8, 1.2f, 0});
        Run(3, frame);
        EXPECT_NEAR(agent.velocity().x, 1.4f, 0.05f);
        EXPECT_NEAR(agent.object().eulerAngles().y, 90, 5);
        Run(15, frame);
        EXPECT_TRUE(agent.arrived());
        EXPECT_NEAR(agent.object().position().x, 8 - 0.9f, 0.05f);
        EXPECT_EQ(agent.destination(), (Vector3{8, 1.2f, 0}));
        agent.object().Destroy();
    }
}

TEST_F(NavMeshTest, AgentsWalkOnHillsThatTheMeshCutsThroughAndNotOnCrates)
{
    Ground({0, 0, 0}, 40, 40);
    Mesh cone;
    cone.parts = {{.shape = Shape::Cone, .size = {16, 3, 16}, .position = {0, 1.5f, 0}, .segments = 32}};
    cone.Build();
    game.world().Create("Hill").Add<MeshCollider>().mesh = &cone;
    // A bridge over the hill.
    Box({0, 5.1f, 0}, {4, 0.2f, 40});
    Bake();
    Object& crate = Box({10, 0.4f, 0}, {0.8f, 0.8f, 0.8f});
    crate.Add<Body>().SetKinematic(true);
    NavAgent& agent = Agent({-12, 0, 0});
    agent.SetDestination({12, 0, 0});
    float farthest = 0;
    for (int i = 0; i < 60 * 20; ++i)
    {
        game.Frame(1.0 / 60);
        const Vector3 place = agent.object().position();
        const float hill = 3 * std::max(1 - std::hypot(place.x, place.z) / 8, 0.0f);
        farthest = std::max(farthest, std::fabs(place.y - hill));
    }
    EXPECT_TRUE(agent.arrived());
    EXPECT_LT(farthest, 0.15f);
}

TEST_F(NavMeshTest, AgentStandsStillWithTheGame)
{
    Ground({0, 0, 0}, 40, 40);
    Bake();
    NavAgent& agent = Agent({0, 0, 0});
    agent.SetDestination({8, 0, 0});
    Run(2);
    const Vector3 place = agent.object().position();
    game.clock().SetTimeScale(0);
    Run(2);
    EXPECT_EQ(agent.object().position(), place);
    game.clock().SetTimeScale(1);
    agent.SetStopped(true);
    Run(3);
    EXPECT_LT(Distance(agent.object().position(), place), 0.4f);
    agent.SetStopped(false);
    Run(8);
    EXPECT_TRUE(agent.arrived());
}

TEST_F(NavMeshTest, AgentLeavesTheCrowdAndComesBackWhereItsObjectIs)
{
    Ground({0, 0, 0}, 40, 40);
    Bake();
    NavAgent& agent = Agent({0, 0, 0});
    EXPECT_TRUE(agent.active());
    for (int i = 0; i < 500; ++i)
    {
        agent.object().SetActive(false);
        EXPECT_FALSE(agent.active());
        agent.object().SetPosition({float(i % 10), 0, 5});
        agent.object().SetActive(true);
        ASSERT_TRUE(agent.active());
    }
    Run(0.5f);
    EXPECT_LT(Distance(agent.object().position(), {9, 0, 5}), 0.05f);

    agent.object().SetRotation(FromEuler({40, 60, 20}));
    EXPECT_TRUE(agent.Warp({-5, 0.3f, 2}));
    EXPECT_LT(Distance(agent.object().position(), {-5, 0, 2}), 0.05f);
    EXPECT_LT(Angle(agent.object().rotation(), FromEuler({0, 60, 0})), 0.1f);
    EXPECT_FALSE(agent.Warp({-5, 30, 2}));
}

TEST_F(NavMeshTest, AgentsPassEachOtherAndThePlayer)
{
    Ground({0, 0, 0}, 40, 40);
    Bake();
    Object& player = game.world().Create("Player");
    player.SetPosition({0, 1, 0});
    NavObstacle& own = player.Add<NavObstacle>();
    own.size = {0.6f, 2, 0.6f};
    std::vector<NavAgent*> agents;
    for (const float side : {-6.0f, 6.0f})
    {
        agents.push_back(&Agent({side, 0, 0}));
        agents.back()->SetDestination({-side, 0, 0});
    }
    float nearest = 100;
    for (int i = 0; i < 1200; ++i)
    {
        game.Frame(1.0 / 60);
        nearest = std::min(nearest, Distance(agents[0]->object().position(), agents[1]->object().position()));
        for (const NavAgent* const agent : agents)
            nearest = std::min(nearest, Distance(agent->object().position(), {0, 0, 0}));
    }
    EXPECT_GT(nearest, 0.45f);
    EXPECT_TRUE(agents[0]->arrived() && agents[1]->arrived());
    EXPECT_EQ(player.position(), (Vector3{0, 1, 0}));
}

TEST_F(NavMeshTest, ObstacleCutsTheMeshOnlyWhileItCarvesAndRests)
{
    Ground({0, 0, 0}, 40, 40);
    // A wall with a gap of 3 m.
    Box({-10.75f, 1, 0}, {18.5f, 3, 1});
    Box({10.75f, 1, 0}, {18.5f, 3, 1});
    Bake();
    Object& door = game.world().Create("Door");
    door.SetPosition({0, 1, 0});
    door.SetEulerAngles({0, 90, 0});
    NavObstacle& obstacle = door.Add<NavObstacle>();
    obstacle.size = {0.2f, 2, 3};
    std::vector<Vector3> corners;
    const auto isOpen = [&] {
        game.Frame(1.0 / 60);
        return meshes->FindPath({0, 0, -5}, {0, 0, 5}, corners) == PathStatus::Complete;
    };
    EXPECT_TRUE(isOpen());
    obstacle.SetCarving(true);
    game.Frame(1.0 / 60);
    EXPECT_FALSE(isOpen());
    // While it moves it cuts nothing; turned by 90 degrees it leaves room on both sides.
    door.SetEulerAngles({0, 0, 0});
    EXPECT_TRUE(isOpen());
    EXPECT_TRUE(meshes->Nearest({0, 0, 0}, 0.05f));
    EXPECT_TRUE(isOpen());
    EXPECT_FALSE(meshes->Nearest({0, 0, 0}, 0.3f));
    obstacle.SetCarving(false);
    EXPECT_TRUE(isOpen());
    EXPECT_TRUE(meshes->Nearest({0, 0, 0}, 0.05f));
}

TEST_F(NavMeshTest, WhoStandsWhereAHoleIsCutLeavesItStepByStep)
{
    Ground({0, 0, 0}, 40, 40);
    Bake();
    NavAgent& agent = Agent({0, 0, 0.2f});
    Run(0.1f);
    NavObstacle& obstacle = game.world().Create("Crate").Add<NavObstacle>();
    obstacle.size = {2, 2, 2};
    obstacle.SetCarving(true);
    float longest = 0;
    Vector3 last = agent.object().position();
    for (int i = 0; i < 60; ++i)
    {
        game.Frame(1.0 / 60);
        const Vector3 place = agent.object().position();
        longest = std::max(longest, Distance(place, std::exchange(last, place)));
    }
    EXPECT_LT(longest, 0.2f);
    EXPECT_GT(Length(last), 1.2f);
}

} // namespace
