/*
 * Checks where a vehicle lets its driver out and who may take the seat from whom. The fixture
 * builds a car as a plain box on a floor, with an exit point at its left, and tests wall it in
 * step by step with AddBox. Drivers and door events write to one shared log, so the order of
 * leaving and entering can be compared as a list.
 */
#include "flow/damage/damage.h"
#include "platform/game.h"
#include "tests/vehicles/plain_vehicle.h"
#include "vehicles/vehicle_enterable_view.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

struct Driver : IVehicleDriver
{
    explicit Driver(std::vector<std::string>& log, std::string name, bool gives) : log(log), name(name), gives(gives) {}
    const Life& life() const override { return own; }
    Handle<IVehicleInput> GetVehicleInput() const override { return {}; }
    // The vehicle pointer is cleared before Exit is called again, so the second call cannot lead
    // to a third from here.
    void OnExitVehicle() override
    {
        log.push_back(name + " out");
        // Asks again, as who is told of his way out may do.
        if (vehicle)
            std::exchange(vehicle, nullptr)->Exit();
    }
    // Decides whether another driver who enters may push this one out.
    bool CanForceExitVehicle() const override { return gives; }

    std::vector<std::string>& log;
    std::string name;
    bool gives;
    VehicleEnterableView* vehicle = nullptr;
    OwnLife own;
};

struct Doors : testing::Test
{
    Game game{{.assets = ASSETS_FOLDER}};
    Object& car = game.world().Create("Car");
    PlainVehicle& body = car.Add<PlainVehicle>();
    VehicleEnterableView& doors = car.Add<VehicleEnterableView>();
    std::vector<std::string> log;

    Doors()
    {
        // The floor's top is at y = -0.5, level with the underside of the car's box.
        AddBox({0, -0.6f, 0}, {100, 0.2f, 100});
        car.Add<BoxCollider>().size = {1.8f, 1, 4};
        Object& exit = car.AddChild("Exit");
        exit.SetLocalPosition({-1.5f, -0.1f, 0.3f});
        doors.exitPoint = exit;
    }
    Collider& AddBox(Vector3 position, Vector3 size)
    {
        Object& object = game.world().Create("Box");
        object.SetPosition(position);
        BoxCollider& box = object.Add<BoxCollider>();
        // The size is changed while the object is off, so the collider comes back on with its
        // final size.
        object.SetActive(false);
        box.size = size;
        object.SetActive(true);
        return box;
    }
};

} // namespace

TEST_F(Doors, LetPeopleOutWhereTheyCanStand)
{
    // The exit point is at y = -0.1, but the result is 1 m above the floor: -0.5 + 1 = 0.5.
    EXPECT_LT(Distance(doors.GetExitPosition(), {-1.5f, 0.5f, 0.3f}), 1e-3f);
    // Asked from the right, it gives the exit point mirrored across the car, x = 1.5 in place of
    // -1.5.
    EXPECT_LT(Distance(doors.GetNearExitPosition({5, 0, 0}), {1.5f, 0.5f, 0.3f}), 1e-3f);
    // Volumes are no walls.
    AddBox({-1.5f, 0, 0}, {0.2f, 3, 10}).SetTrigger(true);
    EXPECT_LT(doors.GetExitPosition().x, 0);
    AddBox({-1.5f, 0, 0}, {0.2f, 3, 10});
    EXPECT_LT(Distance(doors.GetExitPosition(), {1.5f, 0.5f, 0.3f}), 1e-3f);
    AddBox({1.5f, 0, 0}, {0.2f, 3, 10});
    // Onto the roof.
    EXPECT_NEAR(doors.GetExitPosition().y, 1.5f, 1e-3f);
    // The ceiling's underside at 2.4 leaves 1.9 m above the roof at 0.5, too little to stand in.
    AddBox({0, 2.5f, 0}, {10, 0.2f, 10});
    EXPECT_FALSE(doors.CanExit());
    // With no way out the bare exit point is returned, so the position alone does not tell whether
    // leaving is possible; CanExit() does.
    EXPECT_EQ(doors.GetExitPosition(), doors.exitPoint->position());
}

TEST_F(Doors, ThrowOutOnlyWhoGivesWay)
{
    const Subscription enters = doors.OnEnter().Subscribe([&] { log.push_back("enter"); });
    const Subscription exits = doors.OnExit().Subscribe([&] { log.push_back("exit"); });
    Driver ai(log, "ai", true);
    Driver player(log, "player", false);
    EXPECT_TRUE(doors.Enter(ai));
    EXPECT_TRUE(doors.Enter(player));
    EXPECT_FALSE(doors.Enter(ai));
    // The player's entry first puts the ai out and only then counts as an entry. The refused third
    // attempt leaves no trace.
    EXPECT_EQ(log, (std::vector<std::string>{"enter", "ai out", "exit", "enter"}));

    log.clear();
    player.vehicle = &doors;
    doors.Exit();
    // The player calls Exit again from within his own exit, and still he is told only once.
    EXPECT_EQ(std::ranges::count(log, "player out"), 1);
    EXPECT_FALSE(doors.HasDriver());

    // Nobody can get out below a ceiling: then nobody else gets in.
    EXPECT_TRUE(doors.Enter(ai));
    AddBox({-1.5f, 0, 0}, {0.2f, 3, 10});
    AddBox({1.5f, 0, 0}, {0.2f, 3, 10});
    AddBox({0, 2, 0}, {10, 0.2f, 10});
    // The ai would give way, but it has nowhere to go, so the seat stays taken.
    EXPECT_FALSE(doors.Enter(player));

    doors.Lock();
    EXPECT_FALSE(doors.CanEnter());
    car.SetActive(false);
    car.SetActive(true);
    // Turning the car off and on lifts the lock.
    EXPECT_TRUE(doors.CanEnter());
}
