/*
 * Measures how each vehicle drives and compares the results with the bounds in its Feel: sprint,
 * braking, top speed, turning, drifting and jumping over a ramp. The fixture lays a long flat road
 * and sets the length of the physics step; Begin puts a fresh vehicle on it, Run lets time pass,
 * and Reach accelerates to a speed. Controls are set directly on the vehicle and stay set until
 * they are changed, so a section calls Begin to get rid of what the last one left behind.
 */
#include "platform/game.h"
#include "vehicles/cars/vehicle_parent.h"

#include <cstdio>
#include <gtest/gtest.h>
#include <ostream>

using namespace game;

namespace
{

/// What a driver would expect, within wide bounds: it shows when a change to tyres or springs spoils a vehicle.
struct Feel
{
    // Also the name of the template that is made, so it has to match one in the assets.
    const char* name;
    /// Seconds from rest to 100 km/h.
    float least;
    float most;
    /// Kilometres an hour.
    float topSpeed;
    /// Metres from 100 km/h to rest.
    float stopping;
    /// Metres across at walking pace, and degrees a second at 60 km/h.
    float circle;
    // The lowest rate allowed. The highest is 2.2 times as much, so 25 admits 25 to 55 degrees.
    float turning;
    // Whether the bounds on drifting apply; without it the drift is only printed.
    bool drifts;

    // Found by the test framework through the type of its argument; without it the parameter would
    // be shown as raw bytes.
    friend void PrintTo(const Feel& feel, std::ostream* out) { *out << feel.name; }
};

class DrivingFeel : public testing::TestWithParam<std::tuple<Feel, float>>
{
public:
    DrivingFeel()
    {
        game.clock().SetStepLength(std::get<1>(GetParam()));
        // Five tiles across and 62 along, 50 m each, with their top at height 0. The road goes on
        // to nearly 3 km because the run for the top speed may last 45 s.
        for (int x = -2; x <= 2; ++x)
        {
            for (int z = -2; z < 60; ++z)
            {
                Object& ground = game.world().Create("ground");
                ground.SetPosition({float(x) * 50, -0.5f, float(z) * 50});
                ground.Add<BoxCollider>().size = {50, 1, 50};
            }
        }
    }
    /// A new one at rest, with somebody at the wheel.
    void Begin()
    {
        // The old vehicle has to go first, since the new one is made at the same spot.
        if (car)
            car->object().Destroy();
        Object& made =
            game.world().Instantiate(*game.assets().FindTemplate(std::get<0>(GetParam()).name), {0, 0.62f, 0}, {});
        car = made.Find<VehicleParent>();
        made.Find<Motor>()->ignition = true;
        // Keeps the vehicle from braking by itself, which would spoil the measurements. The half
        // second after it lets the springs settle.
        car->holdsHandBrakeWhenParked = false;
        car->handBrake = 0;
        Run(0.5f);
    }
    // Rounds to whole frames of 0.02 s, so 0.3 s makes 15 frames in spite of the inexact fraction.
    // Less than half a frame would let no time pass.
    void Run(float seconds) { game.Frames(RoundToInt(seconds * 50), 0.02); }
    float speed() const { return Length(car->velocity()) * KilometresPerHour; }
    /// Seconds until the speed is reached, or the most.
    float Reach(float kilometres, float most)
    {
        // Stays fully pressed after the return, so the caller has to set it anew.
        car->accelerator = 1;
        float seconds = 0;
        for (; seconds < most && speed() < kilometres; seconds += 0.02f)
            Run(0.02f);
        return seconds;
    }
    // The angle between where the vehicle points and where it moves: 1 m a second sideways and 1
    // ahead make 45 degrees. Rolling straight back counts as no slide, because the sign of the
    // forward speed is dropped.
    float slide() const
    {
        const Vector3 velocity = car->localVelocity();
        return std::fabs(std::atan2(velocity.x, std::fabs(velocity.z))) * RadiansToDegrees;
    }

    Game game{{.assets = ASSETS_FOLDER, .seed = 1}};
    Handle<VehicleParent> car;
};

TEST_P(DrivingFeel, OnAPlainRoad)
{
    const Feel& feel = std::get<0>(GetParam());
    Begin();
    const float sprint = Reach(100, 30);
    EXPECT_GT(sprint, feel.least);
    EXPECT_LT(sprint, feel.most);
    // Joins two errors in one number: how far it strayed sideways and how far its heading turned,
    // both zero for a straight run.
    EXPECT_LT(Length(Vector2{car->object().position().x, car->object().right().z}), 0.5f) << "straight ahead";

    car->accelerator = -1;
    car->brake = 1;
    const Vector3 start = car->object().position();
    float stopping = 0;
    // Ends when the vehicle hardly moves ahead, or after ten seconds.
    for (int i = 0; i < 500 && car->localVelocity().z > 0.3f; ++i)
        Run(0.02f);
    stopping = Distance(start, car->object().position());
    EXPECT_LT(stopping, feel.stopping);

    Begin();
    // Asks for more than the vehicle should manage, so that it accelerates for the whole 45 s and
    // the speed then read is its highest.
    Reach(feel.topSpeed + 20, 45);
    const float top = speed();
    EXPECT_NEAR(top, feel.topSpeed, 12);

    // Round and round at walking pace.
    Begin();
    Reach(8, 5);
    car->steering = 1;
    car->accelerator = 0.08f;
    float left = INFINITY;
    float right = -INFINITY;
    // Twenty seconds at about 8 km/h are some 44 m, roughly once round a circle of 13 m. The
    // farthest points to the left and right then give its width.
    for (int i = 0; i < 1000; ++i)
    {
        Run(0.02f);
        left = std::min(left, car->object().position().x);
        right = std::max(right, car->object().position().x);
        // Keeps the speed between about 7 and 9 km/h; in between the accelerator stays as it was
        // last set.
        if (speed() > 9)
            car->accelerator = 0;
        else if (speed() < 7)
            car->accelerator = 0.2f;
    }
    const float circle = right - left;
    EXPECT_LT(circle, feel.circle);

    Begin();
    Reach(60, 20);
    car->steering = 1;
    car->accelerator = 0.3f;
    Run(0.5f);
    // Read after half a second of steering, so that the turn is already under way. The 50 frames
    // that follow last one second, so the angle gained is the rate.
    const float from = car->object().eulerAngles().y;
    float tilt = 0;
    for (int i = 0; i < 50; ++i)
    {
        Run(0.02f);
        tilt = std::max(tilt, Angle(car->object().up(), Vector3::Up));
    }
    // Wrapped into one full turn: from 350 to 15 degrees the difference is -335, which becomes 25.
    const float turning = Repeat(car->object().eulerAngles().y - from, 360);
    const float bendSlide = slide();
    EXPECT_GT(turning, feel.turning);
    EXPECT_LT(turning, feel.turning * 2.2f);
    EXPECT_LT(bendSlide, 20) << "it holds the road without the hand brake";
    EXPECT_LT(tilt, 35);

    // A tug at the hand brake throws the tail out; then the driver catches it.
    Begin();
    Reach(70, 20);
    car->steering = 1;
    car->accelerator = 0.6f;
    Run(0.3f);
    car->handBrake = 1;
    float drift = 0;
    for (int i = 0; i < 40; ++i)
    {
        Run(0.02f);
        drift = std::max(drift, slide());
    }
    car->handBrake = 0;
    car->steering = 0;
    car->accelerator = 0.5f;
    Run(2.5f);
    // The slide left 2.5 s after the hand brake was let go and the wheel straightened.
    const float caught = slide();
    if (feel.drifts)
    {
        EXPECT_GT(drift, 20);
        EXPECT_LT(drift, 110);
        EXPECT_LT(caught, 15);
    }
    std::printf("%s at %g s: 0 to 100 km/h %.1f s, top %.0f km/h, 100 to 0 in %.0f m, circle %.1f m, at 60 km/h %.0f "
                "degrees a second (slides %.0f, tilts %.0f), drift %.0f caught at %.0f\n",
                feel.name, double(std::get<1>(GetParam())), double(sprint), double(top), double(stopping),
                double(circle), double(turning), double(bendSlide), double(tilt), double(drift), double(caught));
}

TEST_P(DrivingFeel, OverTheDirtRamp)
{
    game.world().Instantiate(*game.assets().FindTemplate("DirtRamp"), {0, 0, 60}, {});
    // Near its edge half of the wheels miss it, and the car begins to roll.
    for (const auto [speed, place] : {std::pair(60.0f, 0.0f),
                                      {110.0f, 0.0f},
                                      {120.0f, 1.2f},
                                      {120.0f, 2.2f},
                                      {120.0f, -2.6f},
                                      {70.0f, 2.8f},
                                      {70.0f, -3.1f}})
    {
        // A fresh vehicle each time, so no speed or damage carries over from the jump before.
        Begin();
        car->object().SetPosition({place, 0.62f, 30});
        // The speeds in the list are in km/h, and the body takes metres a second.
        car->body().SetVelocity({0, 0, speed / KilometresPerHour});
        car->accelerator = 0.5f;
        float height = 0;
        float roll = 0;
        for (int i = 0; i < 200; ++i)
        {
            Run(0.02f);
            // The right side is at 90 degrees to the vertical when the vehicle is level, whatever
            // its pitch, so 70 degrees mean a roll of 20.
            roll = std::max(roll, std::fabs(90 - Angle(car->object().right(), Vector3::Up)));
            height = std::max(height, car->object().position().y);
        }
        // The motorbike passes beside it.
        if (std::fabs(place) < 2.7f)
            EXPECT_GT(height, std::fabs(place) > 2 ? 1.5f : 2.5f) << speed;
        // Holds for the whole four seconds, while the next check looks only at how the vehicle
        // stands at the end.
        EXPECT_LT(roll, 50) << speed << " " << place;
        EXPECT_LT(Angle(car->object().up(), Vector3::Up), 10) << speed << ": it lands on its wheels";
        // A jump from the middle must stay within a metre of the line; one that met the edge may
        // be thrown up to 12 m aside.
        EXPECT_LT(std::fabs(car->object().position().x), place == 0 ? 1 : 12) << speed;
    }
}

// Each vehicle is tested with both step lengths, ten cases for every test. The values follow the
// order of the fields in Feel, so a new field has to be added to each row.
INSTANTIATE_TEST_SUITE_P(Vehicles, DrivingFeel,
                         testing::Combine(testing::Values(Feel{"Sedan", 6, 8.5f, 180, 52, 13, 25, true},
                                                          Feel{"DeliveryVan", 8.5f, 14, 155, 60, 15, 22, true},
                                                          Feel{"SportsCar", 3, 5.5f, 250, 45, 13, 28, true},
                                                          Feel{"Motorbike", 3, 6, 220, 52, 13, 22, false},
                                                          Feel{"PoliceCar", 5, 7, 205, 52, 13, 25, true}),
                                          testing::Values(0.01f, 0.02f)));

} // namespace
