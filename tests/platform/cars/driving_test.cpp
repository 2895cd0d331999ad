/*
 * Puts whole cars on a flat road and checks their motion after some simulated seconds. `Chassis`
 * makes the body, `Wheels` hangs four hubs on it, and `Car` adds the parts of a `RaycastVehicle`;
 * two tests use plain `WheelCollider`s instead. Each test runs once for each step length, so its
 * limits must hold for both. Most checks first let the car settle on its springs, since it is
 * placed by hand.
 */
#include "platform/cars/raycastcar.h"
#include "platform/cars/wheels.h"
#include "platform/game.h"

#include <gtest/gtest.h>

using namespace platform;

namespace
{

constexpr float Shortest = 0.01f;
constexpr float Longest = 0.02f;

/// A road, and cars of 1400 kg on it, at one of the step lengths that the game uses.
class Driving : public testing::TestWithParam<float>
{
public:
    Driving()
    {
        // Set before anything is simulated, so the whole test runs at one step length.
        game.clock().SetStepLength(GetParam());
        // 24 slabs of 50 m laid end to end, from z = -225 to 975. Being 1 m thick and centred at
        // -0.5, they have their top at y = 0.
        for (int i = -4; i < 20; ++i)
            Ground({0, -0.5f, float(i) * 50}, {50, 1, 50});
    }
    Object& Ground(Vector3 position, Vector3 size, Vector3 angles = {})
    {
        Object& ground = game.world().Create("ground");
        ground.SetPose(position, FromEuler(angles));
        ground.Add<BoxCollider>().size = size;
        return ground;
    }
    // A frame is 0.02 s, which holds two of the short steps or one of the long ones. The rounding
    // keeps an inexact float such as 0.02 from losing a frame.
    void Seconds(float seconds) { game.Frames(RoundToInt(seconds * 50), 0.02); }

    /// A body whose origin stands 0.6 m above the road.
    Object& Chassis(Vector3 place, Vector3 angles = {})
    {
        Object& chassis = game.world().Create("car");
        // The lift of 0.6 is turned along with the car, so it points away from the road on a slope
        // too.
        chassis.SetPose(place + FromEuler(angles) * Vector3{0, 0.6f, 0}, FromEuler(angles));
        BoxCollider& box = chassis.Add<BoxCollider>();
        // The box reaches from 0.3 below the origin to 0.8 above it. Its underside thus clears the
        // road by 0.3 m, and on level ground just the wheels should touch.
        box.center = {0, 0.25f, 0};
        box.size = {1.8f, 1.1f, 4.2f};
        Body& body = chassis.Add<Body>();
        body.SetMass(1400);
        body.SetCenterOfMass({0, -0.2f, 0});
        return chassis;
    }
    template <class Wheel>
    std::vector<Wheel*> Wheels(Object& chassis)
    {
        std::vector<Wheel*> wheels;
        // Front pair first, then the rear; `Car` tells them apart by the sign of z.
        for (const Vector3 place :
             {Vector3{-0.8f, -0.17f, 1.35f}, {0.8f, -0.17f, 1.35f}, {-0.8f, -0.17f, -1.3f}, {0.8f, -0.17f, -1.3f}})
        {
            Object& hub = chassis.AddChild("wheel");
            hub.SetLocalPosition(place);
            wheels.push_back(&hub.Add<Wheel>());
        }
        return wheels;
    }
    RaycastVehicle& Car(Vector3 place, Vector3 angles = {})
    {
        Object& chassis = Chassis(place, angles);
        for (Suspension* const wheel : Wheels<Suspension>(chassis))
        {
            const bool isFront = wheel->object().localPosition().z > 0;
            wheel->steering = isFront ? 1 : 0;
            wheel->handBraked = !isFront;
            wheel->object().AddChild("rim").Add<CarWheel>();
        }
        chassis.Add<SteeringWheel>();
        chassis.Add<DrivingAssist>();
        chassis.Add<Balance>();
        Motor& motor = chassis.Add<Motor>();
        // The pull falls in a straight line from 5 at key 0 to nothing at 180, so it is 2.5 at 90.
        motor.pull.keys = {{0, 5, KeyShape::Linear, KeyShape::Linear}, {180, 0, KeyShape::Linear, KeyShape::Linear}};
        return chassis.Add<RaycastVehicle>();
    }

    Game game;
};

TEST_P(Driving, ACarOnWheelCollidersRestsWhateverItsTyresGive)
{
    // Settings divide the stiffness by a slip that is 0 at rest.
    for (const float stiffness : {1.0f, 10000.0f, INFINITY})
    {
        Object& chassis = Chassis({0, 0, 0});
        for (WheelCollider* const wheel : Wheels<WheelCollider>(chassis))
        {
            wheel->forwardFriction.stiffness = wheel->sidewaysFriction.stiffness = stiffness;
            wheel->brakeTorque = 1000;
        }
        const Body& body = *chassis.Find<Body>();
        Seconds(1);
        // Taken after a second of settling, so that sinking into the springs does not count as
        // creeping.
        const Vector3 place = chassis.position();
        Seconds(1);
        EXPECT_LT(Length(body.velocity()), 0.01f) << stiffness;
        EXPECT_LT(Distance(chassis.position(), place), 0.005f) << stiffness;
        EXPECT_NEAR(place.y, 0.6f, 0.03f) << stiffness;
        // The next car starts in the same place.
        chassis.Destroy();
    }
}

TEST_P(Driving, AMotorTurnsWheelCollidersAndTheyTheCar)
{
    Object& chassis = Chassis({0, 0, 0});
    const std::vector<WheelCollider*> wheels = Wheels<WheelCollider>(chassis);
    for (WheelCollider* const wheel : wheels)
        wheel->motorTorque = 1400 * 2 * wheel->radius / 4;
    Seconds(3);
    const float speed = chassis.Find<Body>()->velocity().z;
    EXPECT_NEAR(speed, 6, 0.6f) << "two metres a second squared";
    // Rolling without slip: speed over radius in radians a second, turned into rounds a minute.
    EXPECT_NEAR(wheels[0]->rpm(), speed / wheels[0]->radius * 60 / (2 * Pi), 3);
    for (WheelCollider* const wheel : wheels)
    {
        wheel->motorTorque = 0;
        wheel->brakeTorque = 5000;
    }
    Seconds(1.5f);
    EXPECT_NEAR(chassis.Find<Body>()->velocity().z, 0, 0.05f);
}

TEST_P(Driving, AParkedCarStaysOnASlopeAndSleeps)
{
    const Vector3 slope{-12, 0, 0};
    Ground({60, 0, 0}, {20, 1, 40}, slope);
    // The middle of the slab's upper face: half its thickness along its own, tilted up direction.
    const Vector3 top = Vector3{60, 0, 0} + FromEuler(slope) * Vector3{0, 0.5f, 0};
    for (const float heading : {0.0f, 90.0f})
    {
        RaycastVehicle& car = Car({0, 0, 0});
        // The heading is applied first, about the car's upright axis, and the slope after it, so
        // the car lies flat on the slab either way. At 90 degrees it stands across the slope and
        // has to be held by sideways grip.
        const Quaternion turned = FromEuler(slope) * AngleAxis(heading, Vector3::Up);
        car.object().SetPose(top + turned * Vector3{0, 0.62f, 0}, turned);
        Seconds(1);
        const Vector3 place = car.object().position();
        Seconds(8);
        EXPECT_LT(Distance(car.object().position(), place), 0.02f) << heading;
        EXPECT_TRUE(car.body().sleeping()) << heading;
        car.object().Destroy();
        Seconds(0.1f);
    }
}

TEST_P(Driving, PullingBackBrakesAndThenReverses)
{
    RaycastVehicle& car = Car({0, 0, 0});
    car.object().Find<Motor>()->ignition = true;
    Seconds(0.5f);
    car.body().SetVelocity({0, 0, 10});
    for (Suspension* const wheel : {car.suspensions()[0].get(), car.suspensions()[2].get()})
        wheel->spin = 10 / wheel->radius;
    car.accelerator = -0.6f;
    car.brake = 0.6f;
    Seconds(1);
    // One second of braking at 0.6 of full strength. The same input must drive the car backwards
    // once it has stopped.
    EXPECT_NEAR(car.localVelocity().z, 10 - 0.6f * car.brakes, 1);
    Seconds(3);
    EXPECT_LT(car.localVelocity().z, -2);
}

TEST_P(Driving, TheWheelFollowsAKerbAndTheBodyStaysLevelInABend)
{
    // Its top is at 0.15 and it begins at z = 30, so a car riding on it has its origin near 0.75.
    Ground({0, 0, 40}, {40, 0.3f, 20});
    RaycastVehicle& car = Car({0, 0, 0});
    car.object().Find<Motor>()->ignition = true;
    Seconds(0.5f);
    car.accelerator = 0.5f;
    int crashes = 0;
    // Kept in a named variable so that the subscription lasts for the whole drive.
    const Subscription counting = car.OnCrash.Subscribe([&](const Contact&) { ++crashes; });
    float highest = 0;
    // Looks after every frame, since a peak between two far-apart checks would be missed.
    for (int i = 0; i < 300; ++i)
    {
        Seconds(0.02f);
        highest = std::max(highest, car.object().position().y);
    }
    EXPECT_EQ(crashes, 0) << "wheels roll over a kerb";
    EXPECT_NEAR(highest, 0.75f, 0.15f);
    car.steering = 1;
    float tilt = 0;
    for (int i = 0; i < 150; ++i)
    {
        Seconds(0.02f);
        tilt = std::max(tilt, Angle(car.object().up(), Vector3::Up));
    }
    EXPECT_LT(tilt, 8);
    EXPECT_GT(car.localVelocity().z, 8) << "and it does not spin round";
}

TEST_P(Driving, ACrashIsATouchOfTheBodyThatTheNextStepHears)
{
    class Ear : public Component
    {
    public:
        // Adds 1 for each step in which the flag is set, so a total of 1 also proves that the flag
        // does not stay up.
        void EachStep() override { heard += object().Find<RaycastVehicle>()->crashed(); }
        int heard = 0;
    };
    RaycastVehicle& car = Car({0, 0, 0});
    Ear& ear = car.object().Add<Ear>();
    car.body().SetVelocity({0, -9, 0});
    Seconds(1);
    EXPECT_EQ(ear.heard, 0) << "landing on the wheels";
    // The near face of the wall is at z = 11.5 and the car's nose 2.1 ahead of its origin, so it
    // should be stopped around 9.4.
    Ground({0, 1, 12}, {10, 2, 1});
    car.body().SetVelocity({0, 0, 12});
    // Nobody is driving, and the hand brake could otherwise slow the car before it reaches the
    // wall.
    car.holdsHandBrakeWhenParked = false;
    Seconds(2);
    EXPECT_EQ(ear.heard, 1);
    EXPECT_LT(car.object().position().z, 10);
}

INSTANTIATE_TEST_SUITE_P(Steps, Driving, testing::Values(Shortest, Longest));

} // namespace
