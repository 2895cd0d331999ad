/*
 * Tests the driver that steers vehicles along waypoints, at two levels. AtTheWheel gives it a
 * kinematic car whose speed the test dictates, so its steering, horn and reset wishes can be
 * checked update by update. OnTheRoad puts it into a real car with physics and judges the outcome:
 * arrival, distances kept, and others left untouched. In both, the driver enters the vehicle
 * before it gets a route, and the brain must be updated before the game's frame so that the
 * physics acts on fresh wishes. Most loops end at the arrival or at a time limit, and the arrival
 * count tells which it was.
 */
#include "platform/physics/character.h"
#include "platform/scene/layers.h"
#include "tests/vehicles/plain_vehicle.h"
#include "tests/vehicles/wishes.h"
#include "vehicles/ai/car_driver_brain.h"
#include "vehicles/cars/raycast_car.h"
#include "vehicles/vehicle_enterable_view.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

/// A driver in a car that stays where it is put.
struct AtTheWheel : testing::Test
{
    AtTheWheel()
    {
        settings.manners = &game.assets().Get<DriverManners>("DriverManners");
        settings.checkObstaclesLayerMask = {"Vehicles"};
        settings.WhenLoaded(game);
        car.Add<Body>().SetKinematic(true);
        car.Add<VehicleEnterableView>();
    }
    // A failed assertion leaves only this function, not the test that called it. The input is
    // subscribed to after entering.
    void Enter()
    {
        ASSERT_TRUE(brain.EnterVehicle(car.Find<IEnterableVehicle>()));
        listeners.Add(vehicle.input->ActivateHorn().Subscribe([this] { ++horns; }));
        listeners.Add(vehicle.input->ResetVehicle().Subscribe([this] { ++resets; }));
    }

    // The order of these members matters: the car is created in the game's world, and the brain is
    // built from the settings, so each must come after what it uses. The fixed seed makes random
    // choices repeat.
    Game game{{.assets = ASSETS_FOLDER, .seed = 1}};
    DriverSettings settings;
    Object& car = game.world().Create("Car");
    PlainVehicle& vehicle = car.Add<PlainVehicle>();
    CarDriverBrain brain{settings};
    Subscriptions listeners;
    int horns = 0;
    int resets = 0;
};

/// A driver in a real car.
struct OnTheRoad : DriverTest
{
    Object& car = Make("Sedan");
    DriverSettings settings;
    CarDriverBrain brain{settings};
    int arrivals = 0;
    // Declared after the brain and the counter, so the subscription is gone before either of them.
    Subscription arriving = brain.ReachedDestination.Subscribe([this](CarDriverBrain&) { ++arrivals; });

    OnTheRoad()
    {
        settings.maxSpeed = 45;
        settings.manners = &game.assets().Get<DriverManners>("DriverManners");
        settings.checkObstaclesLayerMask = {"Vehicles"};
        settings.checkObstacleRadius = 9;
        settings.giveWayLayerMask = {"Vehicles", "Player"};
        settings.WhenLoaded(game);
        brain.EnterVehicle(car.Find<IEnterableVehicle>());
    }
    // One sixtieth of a second. Only the fixture's own brain is updated here; a test with a second
    // moving driver has to update that one itself before calling this.
    void Frame()
    {
        brain.Update(1.0f / 60);
        game.Frame(1.0 / 60);
    }
    float speed() const { return car.Find<RaycastCar>()->GetSpeed(); }
};

} // namespace

TEST_F(AtTheWheel, DodgesWhoeverIsAhead)
{
    Object& other = game.world().Create("Other");
    other.SetLayer(game.layers().Number("Vehicles"));
    other.SetPosition({2, 0, 15});
    other.Add<BoxCollider>();
    other.Add<Body>().SetKinematic(true);
    vehicle.speed = 10;
    Enter();
    brain.SetWaypoints({{0, 0, 500}}, false, false);
    // An eighth of a second is exact in binary, so the times do not drift. Only after the updates
    // at 1.125 s and 1.25 s does he steer, and to the left, since the other car stands 2 m to the
    // right.
    for (int step = 1; step <= 12; ++step)
    {
        brain.Update(0.125f);
        EXPECT_NEAR(vehicle.input->GetSteering(), step == 9 || step == 10 ? -0.8f : 0, 1e-4f) << step;
    }
    EXPECT_EQ(horns, 0) << "a parked car";
}

TEST_F(AtTheWheel, BacksOutToBothSidesInTurnAndThenPutsTheCarRight)
{
    Enter();
    brain.SetWaypoints({{0, 0, 500}}, true, false);
    std::vector<std::pair<float, int>> attempts;
    bool wasBacking = false;
    // The car never moves, so each attempt at backing out fails, until the driver asks for a
    // reset. The limit is 20 s.
    for (int step = 0; step < 200 && resets == 0; ++step)
    {
        brain.Update(0.1f);
        const bool backs = vehicle.input->GetAcceleration() < 0;
        // A new attempt begins when he starts to back or turns the wheel while backing. Looking at
        // the last attempt is allowed only because wasBacking is false as long as the list is
        // empty.
        if (backs && (!wasBacking || attempts.back().first != vehicle.input->GetSteering()))
            attempts.emplace_back(vehicle.input->GetSteering(), 0);
        if (backs)
            ++attempts.back().second;
        wasBacking = backs;
    }
    EXPECT_EQ(resets, 1);
    ASSERT_EQ(attempts.size(), 3u);
    EXPECT_EQ(attempts[0].first, -1);
    EXPECT_EQ(attempts[1].first, 1);
    EXPECT_EQ(attempts[2].first, -1);
    // Counted in updates of 0.1 s: about 1 s, 1.3 s and 1.6 s, so each attempt lasts 0.3 s longer
    // than the one before, give or take one update.
    EXPECT_NEAR(attempts[0].second, 10, 1);
    EXPECT_NEAR(attempts[1].second, 13, 1);
    EXPECT_NEAR(attempts[2].second, 16, 1);
}

TEST_F(AtTheWheel, PutsACarOnItsRoofRightAndSurvivesItsOwnArrival)
{
    Enter();
    car.SetRotation(FromEuler({0, 0, 180}));
    vehicle.speed = 5;
    brain.SetWaypoints({{0, 0, 500}}, false, false);
    // A little over three seconds on the roof, in which he may ask for only one reset.
    for (int step = 0; step < 31; ++step)
        brain.Update(0.1f);
    EXPECT_EQ(resets, 1);

    // A route of one point where the car is: no way to steer, and its owner takes the car away.
    int arrivals = 0;
    // The handler takes the driver out of the car while his own update is still running, so the
    // update must not count on having a vehicle after it reports the arrival.
    const Subscription arrival = brain.ReachedDestination.Subscribe([&](CarDriverBrain& driver) {
        ++arrivals;
        driver.ExitVehicle();
    });
    int left = 0;
    const Subscription leaving = brain.LeftCar.Subscribe([&](CarDriverBrain&) { ++left; });
    brain.SetWaypoints({car.position()}, false, false);
    brain.Update(0.1f);
    EXPECT_EQ(arrivals, 1);
    EXPECT_EQ(left, 1);
    EXPECT_FALSE(brain.HasVehicle());
    // Both an update without a vehicle and a second exit have to do nothing; leaving is told just
    // once.
    brain.Update(0.1f);
    brain.ExitVehicle();
    EXPECT_EQ(left, 1);
}

using Drivers = OnTheRoad;

TEST_P(Drivers, SlowDownForACornerAndKeepToTheWay)
{
    // Once round a corner of the street.
    const std::vector<Vector3> way{{0, 0, 0}, {0, 0, 60}, {0.6f, 0, 66}, {3, 0, 70}, {8, 0, 72}, {22, 0, 72}};
    brain.SetWaypoints(way, false, true);
    float fastest = 0;
    // Starts far above the limit below, so a car that never comes through the corner fails the
    // test as well.
    float inCorner = 100;
    float aside = 0;
    for (int frame = 0; frame < 60 * 40 && arrivals == 0; ++frame)
    {
        Frame();
        const Vector3 place = car.position();
        fastest = std::max(fastest, speed());
        if (place.z > 60 && place.x < 6)
            inCorner = std::min(inCorner, speed());
        // On the first leg the way runs along x = 0, so the distance is that of x. From z = 58 on
        // only going beyond the second leg at z = 72 counts: z = 73 gives 1, while cutting the
        // corner gives a negative number that max ignores.
        aside = std::max(aside, place.z < 58 ? std::fabs(place.x) : place.z - 72);
    }
    EXPECT_EQ(arrivals, 1);
    EXPECT_GT(fastest, 30);
    EXPECT_LT(inCorner, 25);
    EXPECT_GT(inCorner, 3);
    EXPECT_LT(aside, 1.2f);
    EXPECT_LT(speed(), 2);
    // Two more seconds show that he comes to rest and does not report the same arrival again.
    for (int frame = 0; frame < 120; ++frame)
        Frame();
    EXPECT_LT(speed(), 1);
    EXPECT_EQ(arrivals, 1);
}

TEST_P(Drivers, GetPastAParkedCar)
{
    Object& parked = Make("DeliveryVan");
    // The van stands 0.8 m beside the middle of the route, so driving straight on would hit it.
    parked.SetPosition({0.8f, 0.9f, 50});
    brain.SetWaypoints({{0, 0, 0}, {0, 0, 120}}, false, false);
    for (int frame = 0; frame < 60 * 60 && arrivals == 0; ++frame)
        Frame();
    EXPECT_EQ(arrivals, 1);
    EXPECT_GT(car.position().z, 110);
}

TEST_P(Drivers, StopForSomebodyOnTheRoadAndDriveOnAfterHim)
{
    Object& somebody = game.world().Create("Somebody");
    somebody.SetLayer(game.layers().Number("Player"));
    somebody.SetPosition({0.5f, 1, 70});
    somebody.Add<CharacterController>();
    brain.SetWaypoints({{0, 0, 0}, {0, 0, 120}}, false, false);
    // Twelve seconds are enough to reach him and stop; the car has to stand 3 to 10 m before him.
    for (int frame = 0; frame < 60 * 12; ++frame)
        Frame();
    EXPECT_GT(car.position().z, 60);
    EXPECT_LT(car.position().z, 67);
    EXPECT_LT(speed(), 1);
    // Six metres aside he is off the lane, and the same driver must go on by himself without a new
    // route.
    somebody.SetPosition({6, 1, 70});
    for (int frame = 0; frame < 60 * 12 && arrivals == 0; ++frame)
        Frame();
    EXPECT_EQ(arrivals, 1);
}

TEST_P(Drivers, PassWhoStandsAtTheEdgeOfTheirLaneWithoutLeavingIt)
{
    // One on either side, and so far apart that they are passed one after the other.
    for (const Vector3 place : {Vector3{1.6f, 1, 40}, Vector3{-1.6f, 1, 80}})
    {
        Object& somebody = game.world().Create("Somebody");
        somebody.SetLayer(game.layers().Number("Player"));
        somebody.SetPosition(place);
        somebody.Add<CharacterController>();
    }
    brain.SetWaypoints({{0, 0, 0}, {0, 0, 120}, {0, 0, 130}}, false, false);
    float aside = 0;
    float nearest = 100;
    for (int frame = 0; frame < 60 * 30 && arrivals == 0; ++frame)
    {
        Frame();
        const Vector3 place = car.position();
        aside = std::max(aside, std::fabs(place.x));
        // Only while the car is within 2.3 m of a person lengthwise does the sideways distance
        // count; otherwise 100 leaves the minimum as it is. With the car at x = 0.1, the person at
        // 1.6 is 1.5 away. The places repeat those above, as nobody moves here.
        for (const Vector3 person : {Vector3{1.6f, 1, 40}, Vector3{-1.6f, 1, 80}})
            nearest = std::min(nearest, std::fabs(person.z - place.z) < 2.3f ? std::fabs(person.x - place.x) : 100);
    }
    EXPECT_EQ(arrivals, 1);
    EXPECT_LT(aside, 1.3f);
    EXPECT_GT(nearest, 1.4f);
}

TEST_P(Drivers, GoRoundWhoStaysInTheWay)
{
    settings.patience = 4;
    Object& somebody = game.world().Create("Somebody");
    somebody.SetLayer(game.layers().Number("Player"));
    somebody.SetPosition({0.3f, 1, 40});
    somebody.Add<CharacterController>();
    Object& other = Make("Sedan");
    other.SetPose({0, 0.6f, 90}, {});
    // Somebody sits in this car but has no route and is never updated, so it stands with a driver
    // in it, unlike the empty parked cars of other tests.
    CarDriverBrain otherBrain(settings);
    otherBrain.EnterVehicle(other.Find<IEnterableVehicle>());
    brain.SetWaypoints({{0, 0, 0}, {0, 0, 120}, {0, 0, 130}}, false, false);
    float nearest = 100;
    for (int frame = 0; frame < 60 * 60 && arrivals == 0; ++frame)
    {
        Frame();
        // Measured between the centres, so it includes half the width of the car.
        nearest = std::min(nearest, Distance(car.position(), somebody.position()));
    }
    EXPECT_EQ(arrivals, 1);
    EXPECT_GT(nearest, 1.8f);
    EXPECT_NEAR(other.position().z, 90, 0.5f) << "untouched";
}

TEST_P(Drivers, PassAStandingCarWhenNobodyComesTowardsThem)
{
    settings.patience = 2;
    Object& standing = Make("Sedan");
    standing.SetPose({0, 0.6f, 40}, {});
    CarDriverBrain player(settings);
    player.EnterVehicle(standing.Find<IEnterableVehicle>());
    Object& other = Make("Sedan");
    // Faces the other way in the lane to the left, ready to come towards them.
    other.SetPose({-3.3f, 0.6f, 120}, LookRotation({0, 0, -1}));
    CarDriverBrain otherBrain(settings);
    otherBrain.EnterVehicle(other.Find<IEnterableVehicle>());
    brain.SetWaypoints({{0, 0, 0}, {0, 0, 120}, {0, 0, 130}}, false, false);
    float nearest = 100;
    for (int frame = 0; frame < 60 * 60 && arrivals == 0; ++frame)
    {
        // The oncoming car sets off only after four seconds, so that it is on its way while the
        // driver waits behind the standing one.
        if (frame == 60 * 4)
            otherBrain.SetWaypoints({{-3.3f, 0, 0}, {-3.3f, 0, -60}}, false, false);
        otherBrain.Update(1.0f / 60);
        Frame();
        nearest = std::min(nearest, Distance(car.position(), other.position()));
        // Until the oncoming car has come as far as z = 45, shortly before the standing car at 40,
        // the driver must not be far over to the left, where they would meet.
        if (other.position().z > 45)
            EXPECT_GT(car.position().x, -1.5f) << "in his lane";
    }
    EXPECT_EQ(arrivals, 1);
    EXPECT_GT(nearest, 2);
    EXPECT_NEAR(standing.position().z, 40, 0.5f) << "untouched";
}

TEST_P(Drivers, BrakeForWhoCrossesABusyStreet)
{
    // More than enough to hide one who came last.
    for (int i = 0; i < 120; ++i)
    {
        Object& parked = game.world().Create("Parked");
        parked.SetLayer(game.layers().Number("Vehicles"));
        // Two rows, one on either side, with a pair at each metre: i = 0 and 1 stand at z = 0, i =
        // 118 and 119 at z = 59.
        parked.SetPosition({i % 2 ? 6.0f : -6.0f, 0.5f, float(i / 2)});
        parked.Add<BoxCollider>();
        parked.Add<Body>().SetKinematic(true);
    }
    Object& somebody = game.world().Create("Somebody");
    somebody.SetLayer(game.layers().Number("Player"));
    somebody.SetPosition({-4, 1, 40});
    CharacterController& walker = somebody.Add<CharacterController>();
    brain.SetWaypoints({{0, 0, 0}, {0, 0, 120}}, false, false);
    float nearest = 100;
    for (int frame = 0; frame < 60 * 30 && arrivals == 0; ++frame)
    {
        // He steps out so that they would meet.
        if (car.position().z > 12 && somebody.position().x < 4)
            walker.Move({1.5f / 60, 0, 0});
        Frame();
        // In the car's own space the gap to its outline is simple: take half its width and half
        // its length off the person's place, and hold both at zero. A person at 1.95 to the side
        // and 3.2 ahead is 1 m away in each direction, so 1.41 m in all; inside the outline it is
        // 0. Height is left out.
        const Vector3 place = car.ToLocalPoint(somebody.position());
        nearest = std::min(
            nearest, std::hypot(std::max(std::fabs(place.x) - 0.95f, 0.0f), std::max(std::fabs(place.z) - 2.2f, 0.0f)));
    }
    EXPECT_EQ(arrivals, 1);
    EXPECT_GT(nearest, 0.5f);
}

TEST_P(Drivers, PassACarThatWasLeftCrosswise)
{
    Object& left = Make("Sedan");
    // Nobody sits in it. Turned by 60 degrees, it reaches further into the lane than its centre at
    // x = -1.8 suggests.
    left.SetPose({-1.8f, 0.6f, 50}, FromEuler({0, 60, 0}));
    brain.SetWaypoints({{0, 0, 0}, {0, 0, 120}, {0, 0, 130}}, false, false);
    for (int frame = 0; frame < 60 * 40 && arrivals == 0; ++frame)
        Frame();
    EXPECT_EQ(arrivals, 1);
    EXPECT_NEAR(left.position().z, 50, 0.3f) << "untouched";
}

TEST_P(Drivers, WarnWhoBlocksTheStreetOnceAndMakeRoomForHim)
{
    // Cars on both sides leave no way round.
    for (const float x : {-6.6f, -3.3f, 3.3f})
        Make("DeliveryVan").SetPose({x, 0.9f, 50}, {});
    Object& other = Make("Sedan");
    other.SetPose({0, 0.6f, 50}, LookRotation({0, 0, -1}));
    CarDriverBrain otherBrain(settings);
    otherBrain.EnterVehicle(other.Find<IEnterableVehicle>());
    // A chance of 1 leaves nothing to luck, so the horn can be counted exactly.
    settings.useHornChance = 1;
    int horns = 0;
    const Subscription horn = brain.GetVehicleInput()->ActivateHorn().Subscribe([&horns] { ++horns; });
    brain.SetWaypoints({{0, 0, 0}, {0, 0, 120}, {0, 0, 130}}, false, false);
    float farthest = 0;
    float back = 0;
    // This loop does not stop early: the whole minute has to pass so that a second horn would
    // show.
    for (int frame = 0; frame < 60 * 60; ++frame)
    {
        Frame();
        farthest = std::max(farthest, car.position().z);
        // How far he has backed from his farthest point: having been at 44 and now at 42, he is 2
        // back. The farthest point is updated first, so this is never negative.
        back = std::max(back, farthest - car.position().z);
    }
    EXPECT_EQ(horns, 1);
    EXPECT_GT(back, 1);
    EXPECT_LT(farthest, 46) << "untouched";
}

TEST_P(Drivers, GiveWayToWhoComesFromTheRight)
{
    Object& other = Make("Sedan");
    // It has 23 m to go to where the ways cross at x = 0 and z = 52, and the driver 24 m, so
    // without giving way they would arrive at nearly the same time.
    other.SetPose({23, 0.6f, 52}, LookRotation({-1, 0, 0}));
    car.SetPosition({0, 0.6f, 28});
    CarDriverBrain otherBrain(settings);
    otherBrain.EnterVehicle(other.Find<IEnterableVehicle>());
    otherBrain.SetWaypoints({{-23, 0, 52}}, false, false);
    brain.SetWaypoints({{0, 0, 120}}, false, false);
    float nearest = 100;
    for (int frame = 0; frame < 60 * 30 && arrivals == 0; ++frame)
    {
        otherBrain.Update(1.0f / 60);
        Frame();
        nearest = std::min(nearest, Distance(car.position(), other.position()));
        // The last metres before the crossing. By then the other car must have its centre past x =
        // 0.
        if (car.position().z > 49 && car.position().z < 51)
            EXPECT_LT(other.position().x, 0) << "the other one first";
    }
    EXPECT_EQ(arrivals, 1);
    EXPECT_GT(nearest, 3);
}

TEST_P(Drivers, WhoInsistOnTheirTurnHitNobodyUnderWay)
{
    // From the left, where he need not give way.
    Object& other = Make("Sedan");
    other.SetPose({-16, 0.6f, 6}, LookRotation({1, 0, 0}));
    game.Frames(30, 1.0 / 60);
    CarDriverWaypoints route;
    route.SetWaypoints({{0, 0, 60}}, false);
    // Asks for the safe speed directly, with no brain steering, so only the other car's place and
    // speed and the insisting decide the answer. Infinity means that nothing limits the speed.
    const auto safeSpeed = [&](bool insists) {
        return RoadAhead::Look(*car.Find<Body>(), route, settings, {.insists = insists}).SafeSpeed;
    };
    EXPECT_EQ(safeSpeed(true), INFINITY);
    other.Find<Body>()->SetVelocity({8, 0, 0});
    EXPECT_LT(safeSpeed(true), 3);
    EXPECT_EQ(safeSpeed(false), INFINITY);

    // Slowly, right before him: he creeps on, or both would wait for each other.
    other.SetPosition({-3, 0.6f, 4.8f});
    game.Frames(2, 1.0 / 60);
    // Set after the frames, because they would already have moved the car on and changed its
    // speed.
    other.Find<Body>()->SetVelocity({2, 0, 0});
    EXPECT_NEAR(safeSpeed(true), 1.3f, 0.1f);
    EXPECT_LT(safeSpeed(false), 0.1f);
}

TEST_P(Drivers, NameTheNearestOfThoseWhoStopThem)
{
    // They are found in another order as they change places.
    std::vector<Object*> people;
    for (int i = 0; i < 4; ++i)
    {
        people.push_back(&game.world().Create("Somebody"));
        people.back()->SetLayer(game.layers().Number("Player"));
        people.back()->Add<CharacterController>();
    }
    CarDriverWaypoints route;
    route.SetWaypoints({{0, 0, 60}}, false);
    for (int turn = 0; turn < 4; ++turn)
    {
        // Each turn gives the nearest place, z = 3.8, to the next person: in turn 3 person 3
        // stands there and person 0 follows at 4.4. So the obstacle named must be the one whose
        // index is the turn, whatever order the search finds them in.
        for (int i = 0; i < 4; ++i)
            people[std::size_t((turn + i) % 4)]->SetPosition({i % 2 ? 0.4f : -0.4f, 1, 3.8f + 0.6f * float(i)});
        game.Frames(2, 1.0 / 60);
        const RoadAhead road = RoadAhead::Look(*car.Find<Body>(), route, settings, {});
        EXPECT_EQ(road.SafeSpeed, 0);
        // Has to hold before the obstacle is looked into on the next line.
        ASSERT_TRUE(road.Obstacle);
        EXPECT_EQ(road.Obstacle->id, people[std::size_t(turn)]->id());
    }
}

// Each test runs once with either value, so its bounds must hold for both.
INSTANTIATE_TEST_SUITE_P(Steps, Drivers, testing::Values(0.01f, 0.02f));
