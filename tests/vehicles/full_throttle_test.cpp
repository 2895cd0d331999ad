/*
 * Drives road vehicles over a street of boxes with key-like input and checks bends, kerbs, slowing
 * down, light obstacles, boost and a fall from an edge. Begin puts a new vehicle on the road and
 * leaves the throttle fully open, Reach runs until a speed is met, and Turn, speed and slide
 * measure the outcome. Input travels through the shared wishes, which a test changes between calls
 * of Run. Begin resets just steering and acceleration there, so a test that sets something else
 * has to put it back itself.
 */
#include "tests/vehicles/wishes.h"
#include "vehicles/cars/jump_assist.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

/// Every kind of vehicle with all of its throttle, by keys: the wheel is turned all the way or not at all.
class FullThrottle : public DriverTest
{
public:
    // The boxes are 50 metres square with their tops at y = 0. Their middles run from x = -100 to
    // 200 and from z = -100 to 1150, so the road ends at x = 225 and z = 1175; the quay test
    // relies on that eastern edge.
    FullThrottle()
    {
        // The old saloon needs a long road.
        for (int z = -2; z < 24; ++z)
        {
            for (int x = -2; x < 5; ++x)
                Ground({float(x) * 50, -0.5f, float(z) * 50}, {50, 1, 50}, 0);
        }
    }
    Object& Ground(Vector3 middle, Vector3 size, float heading)
    {
        Object& ground = game.world().Create("ground");
        ground.SetTag("street");
        ground.SetLayer(game.layers().Number("Ground"));
        ground.SetPose(middle, AngleAxis(heading, Vector3::Up));
        ground.Add<BoxCollider>().size = size;
        return ground;
    }
    void Begin(const char* kind, Vector3 place, float heading)
    {
        // The handle is empty in the first round of a test; later the vehicle of the round before
        // has to leave the road.
        if (car)
            car->Destroy();
        car = Handle<Object>(Make(kind));
        car->SetPose(place, AngleAxis(heading, Vector3::Up));
        car->Find<IVehicle>()->SetInput(driver());
        if (const Handle<JumpAssist> assist = car->Find<JumpAssist>())
            assist->SetEnabled(true);
        // The vehicle settles for 0.3 seconds without input before the throttle opens, so that the
        // drop from its starting height does not count in what is measured.
        wishes.steering = wishes.acceleration = 0;
        Run(0.3f);
        wishes.acceleration = 1;
    }
    Body& body() const { return *car->Find<Body>(); }
    float speed() const { return Length(Flat(body().velocity())) * 3.6f; }
    // Gives up silently after 1500 rounds of 1/60 second, which is 25 seconds. A vehicle that
    // never gets so fast goes on with the speed it has.
    void Reach(float kilometres)
    {
        for (int i = 0; i < 1500 && speed() < kilometres; ++i)
            Run(1.0f / 60);
    }
    /// Degrees by which it turns, right positive.
    float Turn(float seconds)
    {
        const float before = car->eulerAngles().y;
        Run(seconds);
        // Wraps the difference into -180 to 180, so that passing north does no harm: from 350 to
        // 10 degrees gives -340 + 180 = -160, repeated to 200, less 180 is 20. A turn of more than
        // half a circle in one call would be misread.
        return Repeat(car->eulerAngles().y - before + 180, 360) - 180;
    }
    // Degrees between where the nose points and where the vehicle really moves; near 0 it rolls
    // straight, and it grows as the tail drifts.
    float slide() const { return Angle(Flat(car->forward()), Flat(body().velocity())); }

    Handle<Object> car;
};

constexpr const char* Kinds[] = {"Sedan",     "DeliveryVan", "SportsCar", "ArmedBuggy",
                                 "PoliceCar", "Motorbike",   "OldSaloon"};

TEST_P(FullThrottle, ABendEndsWhenTheKeyIsLetGo)
{
    for (const char* const kind : Kinds)
    {
        SCOPED_TRACE(kind);
        for (const float kilometres : {50.0f, 110.0f})
        {
            SCOPED_TRACE(kilometres);
            Begin(kind, {0, 0.6f, -60}, 0);
            Reach(kilometres);
            wishes.steering = 1;
            // The tap counts the 0.3 seconds with the key down and the second after it, since the
            // vehicle may still be straightening. The second after that must add no more than half
            // a degree.
            float tap = Turn(0.3f);
            wishes.steering = 0;
            tap += Turn(1);
            EXPECT_GT(tap, 4);
            EXPECT_LT(tap, 20);
            EXPECT_NEAR(Turn(1), 0, 0.5f);
            wishes.steering = 1;
            // The first 0.3 seconds, in which the bend builds up, are thrown away. The rest is
            // divided by its length to get degrees a second: 14 degrees in 0.7 seconds are 20.
            Turn(0.3f);
            const float bend = Turn(0.7f) / 0.7f;
            EXPECT_GT(bend, kilometres > 100 ? 12 : 17);
            EXPECT_LT(bend, kilometres > 100 ? 25 : 40) << "the faster, the wider";
            EXPECT_LT(slide(), 8);
            wishes.steering = 0;
            Turn(0.7f);
            EXPECT_NEAR(Turn(0.7f), 0, 0.5f);
            EXPECT_LT(slide(), 2);
        }
    }
}

TEST_P(FullThrottle, NeitherKerbsNorEdgesOfTheGroundThrowAVehicle)
{
    for (const char* const kind : Kinds)
    {
        SCOPED_TRACE(kind);
        for (const float heading : {0.0f, 20.0f, 45.0f, 65.0f})
        {
            SCOPED_TRACE(heading);
            // x = -25 is itself a seam between two columns of boxes, and the heading of 10 degrees
            // takes the vehicle slantwise over it and over the seams across the road.
            Begin(kind, {-25, 0.6f, -80}, 10);
            const Vector3 ahead = car->forward();
            Reach(75);
            // Without a kerb only the edges between the boxes are met.
            const Vector3 place = Flat(car->position()) + ahead * 40;
            // The box is 1 metre high with its middle at -0.35, so it stands 0.15 above the road.
            // It is 20 metres deep, so the vehicle has to climb it and come down again.
            const Handle<Object> kerb =
                heading == 0 ? nullptr : Handle<Object>(Ground({place.x, -0.35f, place.z}, {160, 1, 20}, heading));
            float blow = 0;
            float tilt = 0;
            float aside = 0;
            // Three seconds at 75 kilometres an hour are some 62 metres, enough to get past the
            // kerb, whose middle is 40 metres ahead.
            for (int i = 0; i < 180; ++i)
            {
                const Vector3 before = body().velocity();
                Run(1.0f / 60);
                // The largest change of level velocity within one round of 1/60 second; a wheel or
                // hull that catches on an edge shows here even if the speed recovers later.
                blow = std::max(blow, Length(Flat(body().velocity() - before)));
                tilt = std::max(tilt, Angle(car->up(), Vector3::Up));
                aside = std::max(aside, Angle(Flat(body().velocity()), ahead));
            }
            EXPECT_LT(blow, 0.6f);
            EXPECT_LT(tilt, 8);
            EXPECT_LT(aside, 2);
            EXPECT_GT(speed(), 80);
            if (kerb)
                kerb->Destroy();
        }
    }
}

TEST_P(FullThrottle, WithoutThrottleAVehicleSlowsDown)
{
    for (const char* const kind : Kinds)
    {
        SCOPED_TRACE(kind);
        Begin(kind, {0, 0.6f, -60}, 0);
        Reach(60);
        wishes.acceleration = 0;
        const float before = speed();
        Run(4);
        EXPECT_LT(speed(), before - 10);
        EXPECT_LT(slide(), 2);

        // Starts far up the road, because it now backs towards the end at z = -125.
        Begin(kind, {0, 0.6f, 400}, 0);
        wishes.acceleration = -1;
        Run(8);
        EXPECT_GT(speed(), 5);
        wishes.acceleration = 0;
        Run(6);
        // speed() is a length and has no sign, so this asks for a near standstill and not merely
        // for an end of reversing.
        EXPECT_LT(speed(), 1) << "backwards the low gear holds it";
    }
}

TEST_P(FullThrottle, WhatIsLightInTheStreetGivesWay)
{
    for (const char* const name :
         {"StreetBench", "SignBoard", "CafeTable", "BeachParasol", "Lounger", "FlowerTub", "FlowerBed", "Hedge", "Bush",
          "BikeRack", "ParkingSign", "LitterBin", "FruitStall"})
    {
        SCOPED_TRACE(name);
        for (const char* const kind : {"SportsCar", "Motorbike"})
        {
            SCOPED_TRACE(kind);
            // From its middle, and metres before it.
            for (const auto& [aside, runUp] : {std::pair(0.0f, 1.0f), {0, 90}, {0.15f, 90}, {0.8f, 1}, {0.8f, 90}})
            {
                SCOPED_TRACE(testing::Message() << aside << " aside, from " << runUp);
                const Handle<Object> thing(
                    game.world().Instantiate(*game.assets().FindTemplate(name), {aside, 0, 100}, {}));
                Begin(kind, {0, 0.6f, 97 - runUp}, 0);
                float before = 0;
                float least = INFINITY;
                float tilt = 0;
                for (int i = 0; i < 900 && car->position().z < 106; ++i)
                {
                    Run(1.0f / 60);
                    // Up to z = 96.5 the last speed is kept as the one before the blow; from there
                    // on the lowest one counts.
                    if (car->position().z < 96.5f)
                        before = speed();
                    else
                        least = std::min(least, speed());
                    tilt = std::max(tilt, Angle(car->up(), Vector3::Up));
                }
                // This also guards the next check: a vehicle that never got to 96.5 would leave
                // least infinite and pass it.
                EXPECT_GT(car->position().z, 105);
                EXPECT_GT(least, before - 3);
                EXPECT_LT(tilt, 3);
                thing->Destroy();
            }
        }
    }
}

TEST_P(FullThrottle, BoostIsFasterFromRest)
{
    for (const char* const kind : Kinds)
    {
        SCOPED_TRACE(kind);
        const auto way = [&](bool boosting) {
            Begin(kind, {0, 0.6f, -60}, 0);
            // Set after Begin, so both runs settle alike, and cleared below because Begin would
            // carry it into the next run.
            wishes.boosting = boosting;
            Run(10);
            wishes.boosting = false;
            return car->position().z + 60;
        };
        const float plain = way(false);
        EXPECT_GT(way(true), plain + 2);
    }
}

TEST_P(FullThrottle, WhoStandsHalfOverTheEdgeOfAQuayFalls)
{
    for (const char* const kind : Kinds)
    {
        // The road ends at x = 225, so the vehicle's middle is 0.3 metres beyond it while its
        // inner side is still over the ground.
        Begin(kind, {225.3f, 0.6f, 0}, 0);
        // Begin has just opened the throttle; closing it before time runs on keeps the vehicle
        // from driving away along the edge.
        wishes.acceleration = 0;
        Run(4);
        EXPECT_LT(car->position().y, -3) << kind;
    }
}

INSTANTIATE_TEST_SUITE_P(Steps, FullThrottle, testing::Values(0.01f, 0.02f));

} // namespace
