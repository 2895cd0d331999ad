/*
 * Checks gear shifting, the horn's light switch and the reset of cars that obey a driver whose
 * wishes the test sets. A test makes a car from a template, hands it driver(), changes the fields
 * or raises the events of wishes, and lets time pass with Run. The fields keep their value until
 * they are changed, so a wish set once acts like a held pedal or button. The whole suite runs once
 * for each of two physics step lengths.
 */
#include "tests/vehicles/wishes.h"
#include "vehicles/cars/extra_lights.h"
#include "vehicles/cars/vehicle_control.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

using Saloon = DriverTest;

TEST_P(Saloon, ShiftsDrivesBacksUpAndStands)
{
    Object& object = Make("OldSaloon");
    VehicleControl& car = *object.Find<VehicleControl>();
    const Body& body = *object.Find<Body>();
    // It is spawned at 0.6 m and needs a second to settle before its place is noted.
    Run(1);
    const Vector3 place = object.position();
    Run(1);
    EXPECT_LT(Distance(object.position(), place), 0.01f);

    car.SetInput(driver());
    wishes.acceleration = 1;
    Run(8);
    EXPECT_GT(car.speed(), 55);
    EXPECT_GT(car.currentGear(), 1);
    EXPECT_GT(object.ToLocalDirection(body.velocity()).z, 20);

    wishes.acceleration = -1;
    // Waits at most 600 frames, ten seconds, for the car to brake and change out of its forward
    // gears.
    for (int i = 0; i < 600 && car.currentGear() != 0; ++i)
        Run(1.0f / 60);
    Run(2);
    EXPECT_EQ(car.currentGear(), 0);
    EXPECT_LT(object.ToLocalDirection(body.velocity()).z, -2);
}

TEST_P(Saloon, ByHandTheWayFromReverseLeadsThroughNeutral)
{
    Object& object = Make("OldSaloon");
    VehicleControl& car = *object.Find<VehicleControl>();
    car.carSetting.automaticGear = false;
    car.SetInput(driver());
    // The saloon was made as an automatic: it begins in reverse.
    struct Step
    {
        bool up;
        float wait;
        int gear;
        bool neutral;
    };
    // Gear 0 stands for both reverse and neutral, so neutralGear() has to tell them apart. From
    // reverse the steps lead to neutral, first, still first, neutral, reverse, still reverse.
    for (const Step& step : {Step{true, 1.1f, 0, true},
                             {true, 0.5f, 1, false},
                             {true, 0.6f, 1, false},
                             {false, 0.2f, 0, true},
                             {false, 0.2f, 0, false},
                             {false, 0.2f, 0, false}})
    {
        if (step.up)
            car.ShiftUp();
        else
            car.ShiftDown();
        // Checked before time passes, so a shift has to show at once; the wait only sets the gap
        // to the next one.
        EXPECT_EQ(car.currentGear(), step.gear);
        EXPECT_EQ(car.neutralGear(), step.neutral);
        Run(step.wait);
    }
}

TEST_P(Saloon, AHeldGearButtonShiftsOnce)
{
    VehicleControl& car = *Make("OldTruck").Find<VehicleControl>();
    EXPECT_TRUE(car.neutralGear());
    car.SetInput(driver());
    wishes.gearUp = true;
    Run(2.5f);
    EXPECT_EQ(car.currentGear(), 1);
    wishes.gearUp = false;
    wishes.gearDown = true;
    // Holding the button for half a second goes from first to neutral and not on into reverse.
    Run(0.5f);
    EXPECT_EQ(car.currentGear(), 0);
    EXPECT_TRUE(car.neutralGear());
}

TEST_P(Saloon, TheHornSwitchesTheLightBarAndAResetRightsTheCar)
{
    Object& object = Make("OldSaloon");
    object.Find<VehicleControl>()->SetInput(driver());
    wishes.horn.Raise();
    EXPECT_TRUE(object.Find<ExtraLights>()->State);
    wishes.horn.Raise();
    EXPECT_FALSE(object.Find<ExtraLights>()->State);
    wishes.horn.Raise();
    // The bar was just switched on for the third time; turning the object off and on must leave it
    // dark.
    object.SetActive(false);
    object.SetActive(true);
    EXPECT_FALSE(object.Find<ExtraLights>()->State);

    object.SetPose({0, 1, 0}, FromEuler({0, 40, 180}));
    Run(2);
    // Two seconds on the roof show that the car does not right itself without the reset.
    EXPECT_GT(Angle(object.up(), Vector3::Up), 90);
    wishes.reset.Raise();
    Run(3);
    EXPECT_LT(Angle(object.up(), Vector3::Up), 5);
    EXPECT_NEAR(object.position().y, 0.6f, 0.1f);
}

INSTANTIATE_TEST_SUITE_P(Steps, Saloon, testing::Values(0.01f, 0.02f));

} // namespace
