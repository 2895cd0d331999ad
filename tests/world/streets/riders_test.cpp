/*
 * Lets cars with drivers appear on a grid of roads and checks how they drive, lose their driver
 * and go away. The fixture builds the graph, then the pedestrians' handler, then the riders'
 * handler that is given it, and runs frames until a first rider is there. Each rider ties a car of
 * one pool to a driver of another, so the tests compare the riders' list with the number of seated
 * actors.
 */
#include "world/streets/riders_handler.h"

#include "flow/damage/damage.h"
#include "flow/player_handler.h"
#include "platform/ways/navmesh.h"
#include "platform/ways/pointgraph.h"
#include "tests/flow/game_play.h"
#include "world/paths/path_handler.h"
#include "world/streets/pedestrians_handler.h"
#include "world/units/spawn_manager.h"

#include <algorithm>

using namespace game;

namespace
{

/// Roads every 100 m on a plain.
struct Traffic : GamePlay
{
    SpawnManager& units = root->spawnManager();
    PathHandler& paths = *game.world().Find<PathHandler>();
    // Both are optional because they are made in the constructor body, once ground and settings
    // are ready. The riders use the pedestrians, so they are declared later and destroyed first.
    std::optional<PedestriansHandler> pedestrians;
    std::optional<RidersHandler> handler;

    Traffic()
    {
        Object& field = game.world().Create("Field");
        field.SetPosition({0, -0.6f, 0});
        field.Add<BoxCollider>().size = {700, 1, 700};
        std::vector<GraphNode> nodes;
        for (int x = -30; x <= 30; ++x)
        {
            for (int z = -30; z <= 30; ++z)
            {
                // Indices count steps of 10 m, so a multiple of 10 is a road: x = 10 is the road
                // at 100 m, while x = 13 with z = 4 lies between roads and gets no node.
                if (x % 10 == 0 || z % 10 == 0)
                    nodes.push_back({.position = {float(x) * 10, 0, float(z) * 10}, .tag = 1});
            }
        }
        paths.pathfinder->SetNodes(nodes);
        game.assets().Get<WorkerSettings>("TrafficWorker").enabled = true;
        pedestrians.emplace(*root, game.assets().Get<PedestriansManagerData>("PedestriansManagerData"));
        pedestrians->Init(root->playerHandler(), paths, units.Npc, root->dayNightCycleHandler());
        handler.emplace(*root, game.assets().Get<RidersManagerData>("RidersManagerData"));
        handler->Init(root->playerHandler(), paths, *pedestrians, units);
        root->RegisterUpdater(*handler);
        handler->Starting();
        // Stops at the first rider, or gives up after 3600 frames; tests that need a rider
        // therefore assert that there is one.
        for (int i = 0; i < 3600 && handler->riders().empty(); ++i)
            game.Frame(Frame);
    }
    // Runs before the members are destroyed, so root doesn't keep an updater that is gone.
    ~Traffic() override { root->UnregisterUpdater(*handler); }

    long DriversSeated() const
    {
        return std::ranges::count_if(units.Actor.All(), [](const auto& actor) { return actor->isSpawned(); });
    }
};

} // namespace

TEST_F(Traffic, ComesUnseenKeepsRightAndGoesBackUnseen)
{
    ASSERT_FALSE(handler->riders().empty());
    StreetRider& rider = *handler->riders().front();
    const CarUnit& car = rider.carUnit();
    const Vector3 start = car.position();
    EXPECT_GT(Distance(start, player().position()), 30);
    game.Frames(240, Frame);
    EXPECT_TRUE(rider.CanMove());
    EXPECT_GT(Distance(car.position(), start), 10);
    // On the right-hand lane of whichever road it is on, once it is past the crossing.
    const auto toRoad = [](float value) { return value - std::round(value / 100) * 100; };
    const auto isAtCrossing = [&] {
        return std::fabs(toRoad(car.position().x)) < 25 && std::fabs(toRoad(car.position().z)) < 25;
    };
    for (int i = 0; i < 1200 && isAtCrossing(); ++i)
        game.Frame(Frame);
    const Vector3 offset{toRoad(car.position().x), 0, toRoad(car.position().z)};
    const Vector3 right = car.transform()->right();
    // The larger part of the car's right axis tells which way is across the road. Going along +z,
    // right is +x and an offset of 1.8 counts as 1.8; going back, right is -x and -1.8 counts as
    // 1.8 too. A car on the left would give a negative number.
    const float aside = std::fabs(right.x) > std::fabs(right.z) ? offset.x * right.x : offset.z * right.z;
    EXPECT_NEAR(aside, 1.8f, 1);

    // Its driver goes with it, and nobody appears in the street.
    const Life brain = rider.brain().life();
    root->playerHandler().Teleport({-320, 1.2f, -320}, FromEuler({0, 225, 0}));
    for (int i = 0; i < 2400 && brain.alive(); ++i)
        game.Frame(Frame);
    EXPECT_FALSE(brain.alive());
    // One driver for each rider left: the driver of the car that went has gone too.
    EXPECT_EQ(DriversSeated(), long(handler->riders().size()));
    EXPECT_TRUE(pedestrians->pedestrians().empty());
    EXPECT_EQ(game.log().failures(), 0);
}

TEST_F(Traffic, LosesADriverWhoIsPulledOutOrHurt)
{
    ASSERT_FALSE(handler->riders().empty());
    StreetRider& rider = *handler->riders().front();
    game.Frames(60, Frame);
    const long drivers = DriversSeated();
    // Whole-number arithmetic; the car keeps about a twentieth of its full health, but the rider
    // can't go on.
    rider.carUnit().damage()->DoDamage(rider.carUnit().damage()->GetMaxHealth() * 95 / 100, player(), false);
    EXPECT_FALSE(rider.CanMove());
    EXPECT_EQ(DriversSeated(), drivers - 1);
    ASSERT_EQ(pedestrians->pedestrians().size(), 1u);
    const HumanBotUnit& fugitive = pedestrians->pedestrians().front()->humanBotUnit();
    EXPECT_LT(Distance(fugitive.position(), rider.GetPosition()), 4);
    game.Frames(10, Frame);
    EXPECT_TRUE(fugitive.brain()->fleeing());

    // Somebody else gives the car back: the driver is not given back twice.
    const std::size_t riders = handler->riders().size();
    // Goes past the riders' handler straight to the pool. The list must still lose the rider, and
    // the count of drivers must not drop again.
    units.Car.Release(rider.carUnit());
    EXPECT_EQ(handler->riders().size(), riders - 1);
    EXPECT_EQ(DriversSeated(), drivers - 1);
    EXPECT_EQ(game.log().failures(), 0);
}

TEST_F(Traffic, MakesRoomWhereItIsStuckAsSoonAsNobodyLooks)
{
    ASSERT_FALSE(handler->riders().empty());
    StreetRider& rider = *handler->riders().front();
    const Life role = rider.brain().life();
    // It can't get away from a place near him.
    Object& car = *rider.carUnit().transform();
    // Puts the car back before each frame, so it never gets on. With yaw 180 the player looks away
    // from it, with 0 towards it. The loop ends with the role, so the car isn't touched
    // afterwards.
    const auto wait = [&](int seconds, float yaw) {
        root->playerHandler().Teleport({5, 1.2f, 5}, FromEuler({0, yaw, 0}));
        for (int i = 0; i < seconds * 60 && role.alive(); ++i)
        {
            car.SetPose({2, 0.6f, 40}, {});
            game.Frame(Frame);
        }
    };
    wait(40, 180);
    EXPECT_TRUE(role.alive()) << "others also wait for a while";
    wait(20, 0);
    EXPECT_TRUE(role.alive()) << "he sees it";
    // Forty unseen seconds were too few, but after sixty seconds in one place a short look away is
    // enough.
    wait(5, 180);
    EXPECT_FALSE(role.alive());
    EXPECT_EQ(DriversSeated(), long(handler->riders().size()));
}

TEST_F(Traffic, TakesADriverWithoutAMindOut)
{
    // This kind of unit has no brain, and the handler has to run its frames with it without
    // logging a failure.
    HumanBotUnit& driver =
        pedestrians->SpawnWanderer(game.assets().Get<UnitSettings>("BrunoActor"), {5, 0.1f, 5}, Quaternion());
    EXPECT_FALSE(driver.brain());
    game.Frames(10, Frame);
    EXPECT_EQ(game.log().failures(), 0);
}
