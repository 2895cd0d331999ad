/*
 * Fills a straight pavement with pedestrians and checks where they appear and when they are given
 * back. The fixture builds ground, navmesh and path nodes and switches the worker on before it
 * calls Init; each test then calls Starting and lets frames run. Handler and unit pool are watched
 * together, because people leave the handler's list as their units return to the pool.
 */
#include "world/streets/pedestrians_handler.h"

#include "flow/player_handler.h"
#include "platform/ways/navmesh.h"
#include "platform/ways/pointgraph.h"
#include "tests/flow/game_play.h"
#include "world/paths/path_handler.h"
#include "world/units/spawn_manager.h"

#include <algorithm>

using namespace game;

namespace
{

/// A pavement of 240 m that leads away from the player.
class Pavement : public GamePlay
{
public:
    Pavement()
    {
        Object& field = game.world().Create("Field");
        field.SetPosition({0, -0.4f, 0});
        field.Add<BoxCollider>().size = {60, 1, 540};
        game.world().Create("Ways").Add<NavMeshes>();
        PathHandler& paths = *game.world().Find<PathHandler>();
        std::vector<GraphNode> pavement;
        // Both ends count: 25 nodes 10 m apart, from z = 0 to z = 240.
        for (int i = 0; i <= 24; ++i)
            pavement.push_back({.position = {4, 0.1f, float(i) * 10}, .tag = 2});
        paths.pathfinder->SetNodes(pavement);
        game.assets().Get<WorkerSettings>("PedestriansWorker").enabled = true;
        handler.Init(root->playerHandler(), paths, root->spawnManager().Npc, root->dayNightCycleHandler());
    }

    PedestriansHandler handler{*root, game.assets().Get<PedestriansManagerData>("PedestriansManagerData")};
};

} // namespace

TEST_F(Pavement, StreetsAreFullWhenThePlayerArrivesAndNobodyAppearsInSightLater)
{
    handler.Starting();
    game.Frames(60, Frame);
    const std::size_t first = handler.pedestrians().size();
    EXPECT_GE(first, 8u);

    // Half of them go; behind a house others take their place.
    Object& house = game.world().Create("House");
    house.SetPosition({0, 2.5f, 60});
    house.Add<BoxCollider>().size = {58, 5, 1};
    // This one hides nobody.
    Object& post = game.world().Create("Post");
    post.SetPosition({0.3f, 2.5f, 3});
    post.Add<BoxCollider>().size = {0.2f, 5, 0.2f};
    game.Frame(Frame);
    // The front is asked for anew on each turn: releasing a unit takes its pedestrian off the
    // list.
    for (std::size_t i = 0; i < first / 2; ++i)
        root->spawnManager().Npc.Release(handler.pedestrians().front()->humanBotUnit());
    int later = 0;
    const Subscription spawns = root->spawnManager().Npc.OnSpawned.Subscribe([&](const HumanBotUnit& unit) {
        ++later;
        // The house is 1 m deep around z = 60, so its near face lies at 59.5 and whoever spawns
        // must be beyond it.
        EXPECT_GT(unit.position().z, 59.5f);
    });
    game.Frames(1200, Frame);
    EXPECT_GT(later, 0);
    EXPECT_EQ(game.log().failures(), 0);
}

TEST_F(Pavement, WhoIsLeftBehindGoesBack)
{
    handler.Starting();
    game.Frames(60, Frame);
    ASSERT_FALSE(handler.pedestrians().empty());
    // The nearest node is now 250 m away, and he looks away from it.
    root->playerHandler().Teleport({0, 1.2f, -250}, FromEuler({0, 180, 0}));
    game.Frames(900, Frame);
    EXPECT_TRUE(handler.pedestrians().empty());
    EXPECT_TRUE(std::ranges::none_of(root->spawnManager().Npc.All(), &HumanBotUnit::isSpawned));
}
