#include "world/streets/manual_spawner_controller.h"

#include "flow/event_machine.h"
#include "flow/player_handler.h"
#include "platform/ways/navmesh.h"
#include "tests/flow/game_play.h"
#include "vehicles/vehicles_catalog.h"
#include "world/units/spawn_manager.h"

using namespace game;

TEST_F(GamePlay, ACalledVehicleStandsAcrossTheViewOrNotAtAll)
{
    ManualSpawnerController& spawner = root->manualSpawnerController();
    UnitSettings& sedan = *game.assets().Get<VehiclesCatalog>("VehiclesCatalog").GetByName("SedanUnit");
    int notices = 0;
    const Subscription notice =
        services.eventMachine().OnFailNotify().Subscribe([&](const Phrase&) { ++notices; });
    EXPECT_FALSE(spawner.CanSpawnVehicle());
    EXPECT_EQ(spawner.TrySpawnVehicle(sedan), nullptr);
    EXPECT_EQ(notices, 1);

    game.world().Create("Ways").Add<NavMeshes>();
    ASSERT_TRUE(spawner.CanSpawnVehicle());
    const Object& view = *root->playerHandler().GetMovingTransform();
    for (const double drawn : {0.2, 0.8})
    {
        game.random().Queue(drawn);
        CarUnit* const car = spawner.TrySpawnVehicle(sedan);
        ASSERT_TRUE(car);
        EXPECT_LT(Distance(car->position(), view.position() + view.forward() * 10), 2.5f);
        EXPECT_NEAR(Dot(car->transform()->forward(), view.right()), drawn > 0.5 ? -1 : 1, 1e-3f);
        root->spawnManager().Car.Release(*car);
    }
    const CarUnit& first = *spawner.TrySpawnVehicle(sedan);
    game.Frames(60, Frame);
    const CarUnit* const second = spawner.TrySpawnVehicle(sedan);
    ASSERT_TRUE(second);
    EXPECT_GT(Length(Flat(second->position() - first.position())), 4) << "not on its roof";
    EXPECT_EQ(notices, 1);
    EXPECT_EQ(game.log().failures(), 0);
}

TEST_F(GamePlay, ACalledVehicleCanDriveOffBetweenRailings)
{
    game.world().Create("Ways").Add<NavMeshes>();
    const Object& view = *root->playerHandler().GetMovingTransform();
    Object& pier = game.world().Create("Pier");
    pier.SetPose(view.position(), view.rotation());
    for (const float side : {-1.0f, 1.0f})
    {
        BoxCollider& railing = pier.Add<BoxCollider>();
        railing.center = {side * 3, 0, 10};
        railing.size = {0.2f, 2, 30};
    }
    const CarUnit* const car = root->manualSpawnerController().TrySpawnVehicle(
        *game.assets().Get<VehiclesCatalog>("VehiclesCatalog").GetByName("SedanUnit"));
    ASSERT_TRUE(car);
    EXPECT_GT(std::fabs(Dot(car->transform()->forward(), view.forward())), 0.99f);
}
