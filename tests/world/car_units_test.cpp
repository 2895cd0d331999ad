#include "flow/player_handler.h"
#include "platform/ways/navmesh.h"
#include "tests/flow/game_play.h"
#include "vehicles/vehicles_catalog.h"
#include "vehicles/views/vehicle_passengers_rigs_view.h"
#include "world/units/spawn_manager.h"
#include "world/units/unit_data.h"

using namespace game;

namespace
{

struct Passenger : IVehiclePassenger
{
    const Life& life() const override { return _life; }
    Vector3 GetPosition() const override { return {}; }
    void OnEnterVehicle(const Handle<RigUniversal>&) override { isInside = true; }
    void OnExitVehicle() override { isInside = false; }
    bool isInside = false;

private:
    OwnLife _life;
};

struct CarUnits : GamePlay
{
    UnitManager<CarUnit>& pool = root->spawnManager().Car;
    VehiclesCatalog& catalog = game.assets().Get<VehiclesCatalog>("VehiclesCatalog");

    ~CarUnits() override { EXPECT_EQ(game.log().failures(), 0); }
};

} // namespace

TEST_F(CarUnits, HaveAllThatTheCityAsksOfThem)
{
    float x = -40;
    for (UnitSettings* const settings : catalog.All())
    {
        const CarUnit& car = pool.Pool(*settings, {x += 5, 0.7f, 20}, {});
        SCOPED_TRACE(settings->assetName());
        const Handle<ITargetPositionModifier> aim = car.transform()->Find<ITargetPositionModifier>();
        ASSERT_TRUE(aim) << "who fights the driver would walk into it";
        EXPECT_GT(aim->GetTargetPosition({x, 0.7f, 40}).z, car.transform()->position().z) << "on his side of it";
        const Handle<NavObstacle> obstacle = car.transform()->Find<NavObstacle>();
        EXPECT_TRUE(obstacle && obstacle->carving()) << "and no way leads through it";
        ASSERT_TRUE(car.transform()->Find<UnitData>());
        EXPECT_EQ(car.transform()->Find<UnitData>()->settings, settings);
        EXPECT_TRUE(car.enterableVehicle());
        EXPECT_TRUE(car.vehicle());
        EXPECT_TRUE(car.damage());
        ASSERT_TRUE(car.driverRig());
        EXPECT_TRUE(car.driverRig()->pivot);
        ASSERT_TRUE(car.passengersRigs());
        EXPECT_GT(car.passengersRigs()->rigs.size(), 0u);
        EXPECT_GT(car.GetRoofOffset(), 0.3f);
        EXPECT_EQ(catalog.GetById(settings->id), settings);
    }
    game.Frames(60, Frame);
}

TEST_F(CarUnits, ComeBackEmptyAndAtRestWhereverTheyAreNeeded)
{
    UnitSettings& sedan = *catalog.GetByName("SedanUnit");
    CarUnit& car = pool.Pool(sedan, {0, 0.7f, 20}, {});
    // Walls on both sides and a roof: nobody could open a door.
    for (const Vector3 wall : {Vector3{-1.3f, 0, 0}, Vector3{1.3f, 0, 0}, Vector3{0, 1.8f, 0}})
    {
        Object& object = game.world().Create("Wall");
        object.SetPosition(Vector3{0, 0.7f, 20} + wall);
        object.Add<BoxCollider>().size = wall.y > 0 ? Vector3{3, 0.2f, 6} : Vector3{0.2f, 3, 6};
    }
    game.Frames(30, Frame);
    Passenger passenger;
    ASSERT_TRUE(car.enterableVehicle()->EnterPassenger(passenger));
    Body& body = *car.transform()->Find<Body>();
    body.SetVelocity({0, 0, 20});
    pool.Release(car);
    EXPECT_FALSE(passenger.isInside);
    EXPECT_EQ(car.passengersRigs()->GetCount(), 0);
    EXPECT_FALSE(car.transform()->active());

    game.Frames(30, Frame);
    const float before = game.clock().time();
    EXPECT_EQ(&pool.Pool(sedan, {10, 0.7f, 20}, FromEuler({0, 90, 0})), &car);
    game.Frames(3, Frame);
    EXPECT_LT(Length(body.velocity()), 0.5f);
    EXPECT_LT(Distance(car.position(), {10, 0.7f, 20}), 0.1f);
    EXPECT_NEAR(car.transform()->eulerAngles().y, 90, 1);
    EXPECT_LE(car.lifetime(), game.clock().time() - before + 0.001f);
    EXPECT_TRUE(car.enterableVehicle()->CanEnter());
}
