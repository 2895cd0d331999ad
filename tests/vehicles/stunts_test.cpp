/*
 * Puts a sedan through jumps, slides and a crash and checks which combo events its stunt detector
 * raises and what they score. The fixture lays the road, spawns the car, subscribes to the combo's
 * state controller and lets the car settle, so a test starts with an empty log. Tests set the
 * body's velocity directly, advance time with Run and read the log through Taken, which also
 * empties it. The stunt data is copied when a combo completes, so it describes the last one that
 * did.
 */
#include "platform/game.h"
#include "tests/vehicles/wishes.h"
#include "vehicles/cars/raycast_car.h"
#include "vehicles/cars/vehicle_parent.h"
#include "vehicles/stunts/stunt_detect.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

/// A sedan in the air or on a plain, whose motion the test sets; its stunts are heard.
class Stunts : public testing::Test
{
public:
    Stunts()
    {
        game.clock().SetStepLength(Step);
        // Nine boxes of 50 m, centred from z = -50 to 350, join into a road from -75 to 375 with
        // its top at y = 0. The test that moves the car to z = 200 relies on that length.
        for (int z = -1; z < 8; ++z)
        {
            Object& ground = game.world().Create("ground");
            ground.SetPosition({0, -0.5f, float(z) * 50});
            ground.Add<BoxCollider>().size = {50, 1, 50};
        }
        Object& made = game.world().Instantiate(*game.assets().FindTemplate("Sedan"), {0, 0.6f, 0}, {});
        car = made.Find<VehicleParent>();
        motor = made.Find<Motor>();
        motor->ignition = true;
        car->holdsHandBrakeWhenParked = false;
        car->handBrake = 0;
        detect = made.Find<StuntDetect>();
        detect->SetEnabled(true);
        StateController& combo = detect->GetCombo().GetStateController();
        listeners.Add(combo.OnStarted.Subscribe([this] { heard += "started "; }));
        listeners.Add(combo.OnCanceled.Subscribe([this] { heard += "cancelled "; }));
        listeners.Add(combo.OnComplete.Subscribe([this] {
            heard += "complete ";
            data = detect->GetCombo().GetData();
        }));
        // It settles on its springs.
        Run(0.5f);
        // Settling may itself be heard as a stunt, so the log is emptied before the test body
        // runs.
        heard.clear();
    }
    void Run(float seconds) { game.Frames(RoundToInt(seconds / Step), double(Step)); }
    std::string Taken() { return std::exchange(heard, {}); }

    static constexpr float Step = 1.0f / 60;
    Game game{{.assets = ASSETS_FOLDER, .seed = 1}};
    Handle<VehicleParent> car;
    Handle<Motor> motor;
    Handle<StuntDetect> detect;
    // Declared after game, so the subscriptions are destroyed before the world they listen to.
    Subscriptions listeners;
    std::string heard;
    StuntData data;
};

TEST_F(Stunts, AJumpWithARollCountsAsOneComboAndFillsTheBoost)
{
    motor->boost = 0;
    // With drag the roll would slow down and fall short of the full turn.
    car->body().SetAngularDrag(0);
    car->object().SetPosition({0, 1.2f, 0});
    // Two seconds in the air, and once round about the long axis.
    car->body().SetVelocity({0, 9.81f, 15});
    // 180 degrees a second for two seconds makes 360 degrees, which the title counts as two half
    // rolls.
    car->body().SetAngularVelocity({0, 0, 360 * DegreesToRadians / 2});
    Run(2.5f);
    EXPECT_EQ(Taken(), "started complete ");
    EXPECT_EQ(data.Title, "Jump <color=white>+</color> Barrel roll x 2");
    EXPECT_EQ(data.Count, 2);
    // (30 m + 2 s) * 20, and two half turns of 360 degrees * 2.
    EXPECT_NEAR(data.Score, 32 * 20 + 2 * 360 * 2, 90);
    // The score is rounded up first and then multiplied by the count of 2: exactly 2080 would give
    // 4160.
    EXPECT_EQ(data.GetTotalScore(), CeilToInt(data.Score) * 2);
    EXPECT_GT(motor->boost, 30);
    EXPECT_LE(motor->boost, motor->maxBoost);
}

TEST_F(Stunts, WhoLiesOnHisRoofOrWasMovedDoesNotJump)
{
    car->object().SetPose({0, 1, 0}, FromEuler({0, 0, 180}));
    Run(4);
    EXPECT_EQ(Taken().find("complete"), std::string::npos);
    car->object().SetPose({0, 0.6f, 0}, {});
    Run(1);
    EXPECT_EQ(Taken().find("complete"), std::string::npos);

    // The detector is off during the move and comes on with the car at 1.2 m, still falling. That
    // fall must not count as a jump.
    detect->SetEnabled(false);
    car->object().SetPosition({0, 1.2f, 200});
    detect->SetEnabled(true);
    heard.clear();
    Run(1);
    EXPECT_EQ(Taken(), "") << "he was set into a car that still came down";
    Wishes& wishes = game.world().Create("wishes").Add<Wishes>();
    // The reset event belongs to the input, so the car needs this input before the event is
    // raised.
    car->object().Find<RaycastCar>()->SetInput(wishes);
    wishes.ResetVehicle().Raise();
    Run(2);
    EXPECT_EQ(Taken(), "") << "it was put back on its wheels";
}

TEST_F(Stunts, ADriftMayPauseForHalfASecond)
{
    const auto slide = [&](float seconds) {
        for (float passed = 0; passed < seconds; passed += Step)
        {
            // Set anew before each step, because the tyres would soon take away the 8 m/s
            // sideways.
            car->body().SetVelocity({8, 0, 8});
            Run(Step);
        }
    };
    const auto rest = [&](float seconds) {
        for (float passed = 0; passed < seconds; passed += Step)
        {
            car->body().SetVelocity({0, 0, 8});
            Run(Step);
        }
    };
    slide(1);
    rest(0.3f);
    slide(1);
    // After 2.3 seconds nothing has completed: the rest of 0.3 s is shorter than the allowed
    // pause, so both slides are one drift.
    EXPECT_EQ(Taken(), "started ");
    rest(0.7f);
    EXPECT_EQ(Taken(), "complete ");
    EXPECT_EQ(data.Title, "Drift");
    EXPECT_EQ(data.Count, 1);
    // A hundred a second, times 0.3, times the speed aside.
    EXPECT_NEAR(data.Score, 2 * 100 * 0.3f * 8, 100);
}

TEST_F(Stunts, ACrashCancelsWhatRuns)
{
    Object& wall = game.world().Create("wall");
    wall.SetPosition({0, 3, 30});
    wall.Add<BoxCollider>().size = {20, 12, 1};
    car->object().SetPosition({0, 2, 0});
    // At 25 m/s the wall's face at z = 29.5 is reached in less than 1.2 s, before the car is down
    // again.
    car->body().SetVelocity({0, 5, 25});
    Run(2);
    EXPECT_EQ(Taken(), "started cancelled ") << "what is left of the jump is none";
}

TEST(StuntData, ScoresAreRoundedUpBeforeTheyAreMultiplied)
{
    const StuntData data{"", 12.2f, 3};
    // 12.2 becomes 13, and 13 * 3 = 39. Multiplying first would give 36.6 and so 37.
    EXPECT_EQ(data.GetScore(), 13);
    EXPECT_EQ(data.GetTotalScore(), 39);
}

} // namespace
