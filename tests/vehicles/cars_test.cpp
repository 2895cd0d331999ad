/*
 * Drives cars and a motorbike by setting the wishes of a test driver and letting the game run for
 * some seconds, then checks speed, posture and state. A vehicle follows the wishes only after it
 * was given that driver as its input. Wishes stay as they are until the test changes them, so each
 * section begins with what the one before left behind, and the order of the steps matters.
 */
#include "platform/interface/interface.h"
#include "tests/vehicles/wishes.h"
#include "vehicles/cars/jump_assist.h"
#include "vehicles/cars/raycast_car.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

using Cars = DriverTest;

TEST_P(Cars, ARaycastCarDoesWhatItsDriverWantsAndParksWithoutOne)
{
    Object& object = Make("PoliceCar");
    RaycastCar& car = *object.Find<RaycastCar>();
    VehicleParent& vehicle = *object.Find<VehicleParent>();
    car.SetInput(driver());
    wishes.acceleration = 1;
    Run(3);
    EXPECT_GT(car.GetSpeed(), 30);
    EXPECT_TRUE(car.IsGrounded());
    EXPECT_GE(car.GetCurrentGear(), 2);
    const float boost = car.GetPowerShift();
    wishes.acceleration = 0;
    // One second of boosting uses up about 20 of the power, though the driver does not accelerate;
    // the vehicle's accelerator is pressed fully all the same.
    wishes.boosting = true;
    Run(1);
    EXPECT_NEAR(car.GetPowerShift(), boost - 20, 1) << "with the stick centred too";
    EXPECT_EQ(vehicle.accelerator, 1);
    wishes.boosting = false;

    wishes.siren.Raise();
    EXPECT_TRUE(object.FindChild("Beacons")->active());
    wishes.siren.Raise();
    EXPECT_FALSE(object.FindChild("Beacons")->active());
    // The siren goes on and off in turn, so this third time switches it on again before the object
    // is switched off.
    wishes.siren.Raise();
    object.SetActive(false);
    object.SetActive(true);
    EXPECT_FALSE(object.FindChild("Beacons")->active()) << "as silent as its siren";

    vehicle.StopCar(1);
    Run(0.5f);
    // Asked again halfway through the first stop; the car must still be nearly at rest 1.1 s
    // later.
    vehicle.StopCar(1);
    Run(1.1f);
    EXPECT_LT(car.GetSpeed(), 1.5f);

    // Almost on its roof and turned by 30 degrees. The reset has to put it upright and keep its
    // heading.
    object.SetRotation(FromEuler({0, 30, 170}));
    wishes.reset.Raise();
    Run(1.5f);
    EXPECT_LT(Angle(object.up(), Vector3::Up), 5);
    EXPECT_NEAR(object.eulerAngles().y, 30, 8);

    // An empty input means nobody drives; then the car must come to rest so fully that its body
    // sleeps.
    car.SetInput({});
    Run(6);
    EXPECT_TRUE(vehicle.body().sleeping());

    car.DeactivateVehicle();
    EXPECT_TRUE(vehicle.body().kinematic());
    EXPECT_FALSE(vehicle.enabled());
    car.ActivateVehicle();
    EXPECT_FALSE(vehicle.body().kinematic());
    EXPECT_TRUE(vehicle.enabled());
}

TEST_P(Cars, InTheAirTheStickTurnsACarOnlyOnceItWasLetGo)
{
    Object& object = Make("Sedan");
    object.Find<RaycastCar>()->SetInput(driver());
    // Puts the car level into the air without any speed, so that any turning afterwards comes from
    // the stick.
    const auto jump = [&] {
        object.SetPose({0, 20, 0}, {});
        object.Find<Body>()->SetVelocity({});
        object.Find<Body>()->SetAngularVelocity({});
        Run(0.2f);
    };
    wishes.acceleration = 1;
    Run(1);
    // The stick was already held on the ground, so it must not tilt the car now. In the second
    // jump it is let go for the first 0.2 s, and pressing it after that pitches the nose down.
    jump();
    Run(1);
    EXPECT_LT(Angle(object.up(), Vector3::Up), 3);
    wishes.acceleration = 0;
    jump();
    wishes.acceleration = 1;
    Run(1);
    EXPECT_GT(ToEuler(object.rotation()).x, 30) << "nose down";
}

TEST_P(Cars, ABikeLeansIntoItsBendAndStandsWhenItStops)
{
    Object& object = Make("Motorbike");
    RaycastCar& bike = *object.Find<RaycastCar>();
    bike.SetInput(driver());
    wishes.acceleration = 0.6f;
    Run(3);
    wishes.steering = 0.6f;
    wishes.acceleration = 0.2f;
    Run(1);
    const float lean = Angle(object.up(), Vector3::Up);
    EXPECT_GT(lean, 5);
    EXPECT_LT(lean, 35);
    // The cross product points to the right of the bike, so a positive result means that its top
    // tips to that side.
    EXPECT_GT(Dot(object.up(), Cross(Vector3::Up, object.forward())), 0.05f) << "to the right";
    wishes.steering = 0;
    wishes.acceleration = 0;
    wishes.braking = true;
    Run(5);
    EXPECT_LT(Angle(object.up(), Vector3::Up), 5);
}

TEST_P(Cars, ATurnWithTheHandBrakeEndsWithIt)
{
    for (const char* const kind : {"Sedan", "SportsCar"})
    {
        SCOPED_TRACE(kind);
        Object& object = Make(kind);
        object.Find<RaycastCar>()->SetInput(driver());
        const Body& body = *object.Find<Body>();
        wishes.acceleration = 1;
        // Runs until the car does 80 km/h, however long it takes; there is no limit, so a kind
        // that cannot get there would never finish.
        while (Length(body.velocity()) < 80 / 3.6f)
            Run(0.1f);
        wishes.acceleration = 0;
        wishes.steering = 1;
        wishes.braking = true;
        Run(1);
        wishes.steering = 0;
        wishes.braking = false;
        Run(1);
        EXPECT_LT(std::fabs(body.angularVelocity().y), 0.7f);
        // Takes the car off the road before the next kind is made.
        object.Destroy();
    }
}

TEST_P(Cars, ABikeLeansFromSideToSide)
{
    Object& object = Make("Motorbike");
    RaycastCar& bike = *object.Find<RaycastCar>();
    bike.SetInput(driver());
    // Degrees with a sign, positive to the right: when the bike leans that way its right side
    // dips, and a height of -0.5 gives 30 degrees.
    const auto lean = [&] { return -std::asin(object.right().y) * RadiansToDegrees; };
    for (const float gathering : {2.5f, 4.0f})
    {
        SCOPED_TRACE(gathering);
        object.SetPose({0, 0.6f, 0}, {});
        wishes.acceleration = 1;
        Run(gathering);
        wishes.acceleration = 0;
        // Each side is held for only 0.3 s, so the bike must change over before it has settled.
        // The last side is the left, which is why the lean checked after the loop is negative.
        for (const float side : {1.0f, -1.0f, 1.0f, -1.0f})
        {
            wishes.steering = side;
            Run(0.3f);
            EXPECT_LT(std::fabs(lean()), 35);
        }
        Run(0.3f);
        EXPECT_LT(lean(), -5);
        wishes.steering = 0;
        Run(1);
        EXPECT_NEAR(lean(), 0, 5);
    }
}

TEST_P(Cars, JumpAssistLiftsACarThatDrivesAtARamp)
{
    Object& object = Make("SportsCar");
    Body& body = *object.Find<Body>();
    JumpAssist& assist = *object.Find<JumpAssist>();
    assist.SetEnabled(true);
    assist.debug = true;
    Object& ramp = game.world().Create("ramp");
    ramp.SetLayer(game.layers().Number("Ground"));
    ramp.SetPose({0, 0, 20}, FromEuler({-40, 0, 0}));
    ramp.Add<BoxCollider>().size = {10, 0.2f, 10};
    Run(0.5f);
    // Starts the car at 60 m a second and returns its upward speed once it has gone 2 m. A frame
    // covers about 0.6 or 1.2 m, depending on the suite's value.
    const auto climbAt = [&](float z) {
        object.SetPose({0, 0.6f, z}, {});
        body.SetVelocity({0, 0, 60});
        body.SetAngularVelocity({});
        while (object.position().z < z + 2)
            game.Frame(double(GetParam()));
        return body.velocity().y;
    };
    // From z = 5 the ramp at 20 is too far ahead to matter, while from 16.9 the car must be
    // lifted.
    EXPECT_LT(climbAt(5), 0.1f);
    EXPECT_GT(climbAt(16.9f), 0.3f);
    EXPECT_FALSE(game.interface().Draw().vertices.empty()) << "shows its numbers";
}

INSTANTIATE_TEST_SUITE_P(Steps, Cars, testing::Values(0.01f, 0.02f));

} // namespace
