/*
 * Sends a walker across a road and checks that he lets cars go first. The fixture builds two
 * pavements and a navmesh, and WalkOver sets him off towards the far side. One test drives a car
 * past him, the other keeps asking people to wait through Crossings; both then let him finish the
 * crossing.
 */
#include "platform/ways/navmesh.h"
#include "tests/flow/game_play.h"
#include "vehicles/ai/crossings.h"
#include "world/units/spawn_manager.h"

using namespace game;

namespace
{

/// A road between two pavements, and somebody who is about to cross it.
struct AtTheKerb : GamePlay
{
    AtTheKerb()
    {
        // The pavements cover x from 20 to 25 and from 35 to 40, which leaves a road of 10 m.
        // Their tops are at 0.25, where the walker is placed.
        for (const float x : {22.5f, 37.5f})
        {
            Object& pavement = game.world().Create("Pavement");
            pavement.SetPosition({x, 0.15f, 0});
            pavement.Add<BoxCollider>().size = {5, 0.2f, 100};
        }
        Object& ways = game.world().Create("Ways");
        // Inactive until the seeds are set, so the component doesn't start without them.
        ways.SetActive(false);
        ways.Add<NavMeshes>().seeds = {{30, 0.1f, 0}};
        ways.SetActive(true);
    }
    HumanBotUnit& WalkOver()
    {
        HumanBotUnit& person = root->spawnManager().Npc.Pool(game.assets().Get<UnitSettings>("Alma"), {36, 0.25f, 0},
                                                             LookRotation({-1, 0, 0}));
        Npc& mind = *person.brain();
        mind.SetWaypoints({{22, 0.25f, 0}}, WaypointsType::Loop);
        mind.SetWanderType(WanderType::Waypoints);
        mind.SetWalkSpeed(1.5f);
        return person;
    }
};

} // namespace

TEST_F(AtTheKerb, WhoCrossesLetsANearCarPassFirst)
{
    HumanBotUnit& person = WalkOver();
    Npc& mind = *person.brain();
    // He would step off the kerb right before it.
    constexpr float Speed = 8;
    // 2.35 s before the walker's line: 18.8 m at 8 m/s.
    const CarUnit& car = root->spawnManager().Car.Pool(game.assets().Get<UnitSettings>("SedanBlueUnit"),
                                                       {31.7f, 0.8f, -2.35f * Speed}, {});
    for (int i = 0; i < 360; ++i)
    {
        // Set before each frame, so that nothing slows the car down.
        car.vehicle()->GetRigidBody()->SetVelocity({0, 0, Speed});
        game.Frame(Frame);
    }
    EXPECT_GT(car.position().z, 10);
    EXPECT_EQ(mind.health(), mind.startingHealth());
    game.Frames(600, Frame);
    EXPECT_LT(person.position().x, 24);
}

TEST_F(AtTheKerb, WhoCrossesWaitsBeforeTheWayOfADriverWhoseTurnItIs)
{
    const CarUnit& car =
        root->spawnManager().Car.Pool(game.assets().Get<UnitSettings>("SedanBlueUnit"), {31.7f, 0.8f, -8}, {});
    const HumanBotUnit& person = WalkOver();
    ASSERT_TRUE(Crossings::Instance);
    for (int i = 0; i < 360; ++i)
    {
        // The car stands still; the request, repeated each frame, is what holds him. Once it
        // stops, he crosses.
        Crossings::Instance->AskPeople(*car.vehicle()->GetRigidBody(), {31.7f, 0.1f, 0}, {0, 0, 1});
        game.Frame(Frame);
    }
    EXPECT_GT(person.position().x, 33.5f);
    game.Frames(600, Frame);
    EXPECT_LT(person.position().x, 24);
}
