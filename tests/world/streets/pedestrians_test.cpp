#include "world/streets/pedestrians_handler.h"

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
        for (int i = 0; i <= 24; ++i)
            pavement.push_back({.position = {4, 0.1f, float(i) * 10}, .tag = 2});
        paths.pathfinder->SetNodes(pavement);
        game.assets().Get<WorkerSettings>("PedestriansWorker").enabled = true;
        handler.Init(root->playerHandler(), paths, root->spawnManager().Npc);
    }

    const HumanBotUnit* AwaitSomebody()
    {
        handler.Starting();
        for (int i = 0; i < 1800 && handler.pedestrians().empty(); ++i)
            game.Frame(Frame);
        return handler.pedestrians().empty() ? nullptr : &handler.pedestrians().front()->humanBotUnit();
    }

    PedestriansHandler handler{*root, game.assets().Get<PedestriansManagerData>("PedestriansManagerData")};
};

} // namespace

TEST_F(Pavement, PeopleComeFromFarAwayAndGoBackUnseen)
{
    const HumanBotUnit* const first = AwaitSomebody();
    ASSERT_TRUE(first);
    const Vector3 start = first->position();
    EXPECT_GT(Distance(start, player().position()), 90);
    EXPECT_NEAR(start.x, 4, 2);
    game.Frames(300, Frame);
    EXPECT_GT(Distance(first->position(), start), 3);
    EXPECT_NEAR(first->position().x, 4, 2.5f);

    root->playerHandler().Teleport({0, 1.2f, -250}, FromEuler({0, 180, 0}));
    game.Frames(1800, Frame);
    EXPECT_FALSE(first->isSpawned());
    EXPECT_TRUE(std::ranges::none_of(handler.pedestrians(),
                                     [&](const auto& pedestrian) { return &pedestrian->humanBotUnit() == first; }));
    EXPECT_EQ(game.log().failures(), 0);
}

TEST_F(Pavement, WhoIsAloneMeetsSomebodyRoundTheNextCorner)
{
    Object& house = game.world().Create("House");
    house.SetPosition({0, 2.5f, 17});
    house.Add<BoxCollider>().size = {58, 5, 1};
    const HumanBotUnit* const first = AwaitSomebody();
    ASSERT_TRUE(first);
    EXPECT_GT(Distance(first->position(), player().position()), 18);
    EXPECT_LT(Distance(first->position(), player().position()), 70);
}
