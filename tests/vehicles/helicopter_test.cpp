/*
 * Flies a helicopter through take-off, flight, landing, damage and a reset, with input from the
 * shared wishes. The fixture lets it settle on the ground first, and Climb then raises or lowers
 * the engine force, which keeps its value once the stick is released. The tests read that force
 * together with the pose and velocity of the body.
 */
#include "flow/damage/damage.h"
#include "tests/vehicles/wishes.h"
#include "vehicles/helicopter/helicopter_controller.h"

using namespace game;

namespace
{

class Helicopters : public DriverTest
{
public:
    // The members below are initialised before this body runs, so the helicopter already exists
    // and uses these two seconds to come to rest.
    Helicopters() { Run(2); }
    /// Raises the lift by some metres a second squared.
    void Climb(float seconds)
    {
        wishes.climb = seconds > 0 ? 1 : -1;
        Run(std::abs(seconds));
        wishes.climb = 0;
    }

    Object& object = game.world().Instantiate(*game.assets().FindTemplate("Helicopter"), {0, 1.1f, 0}, {});
    HelicopterController& helicopter = *object.Find<HelicopterController>();
    const Body& body = *object.Find<Body>();
};

} // namespace

TEST_P(Helicopters, TakeOffFlyAndLand)
{
    helicopter.SetInput(driver());
    wishes.acceleration = wishes.steering = 1;
    // The force grows by 5 a second: 2.5 seconds give 12.5, too little to lift off, and the 1.2
    // seconds further down bring it to about 18.5.
    Climb(2.5f);
    EXPECT_TRUE(helicopter.IsGrounded());
    EXPECT_NEAR(helicopter.engineForce(), 12.5f, 0.3f);
    EXPECT_NEAR(object.position().y, 1, 0.1f);
    EXPECT_LT(Length(body.velocity()), 0.1f) << "on the ground the first stick does nothing";

    wishes.acceleration = wishes.steering = 0;
    Climb(1.2f);
    Run(5);
    EXPECT_FALSE(helicopter.IsGrounded());
    EXPECT_GT(object.position().y, 6);
    EXPECT_LT(Angle(object.up(), Vector3::Up), 2);

    wishes.acceleration = 1;
    Run(4);
    EXPECT_GT(body.velocity().z, 12);
    const float tilt = ToEuler(object.rotation()).x;
    EXPECT_GT(tilt, 5) << "nose down";
    EXPECT_LT(tilt, 40);
    wishes.acceleration = 0;
    wishes.steering = 1;
    Run(1);
    EXPECT_GT(body.angularVelocity().y, 0.2f) << "to the right";
    wishes.steering = 0;
    Run(6);
    EXPECT_LT(Angle(object.up(), Vector3::Up), 3);

    // Each round takes half a second of lift away until the ground is met; 60 rounds keep a
    // helicopter that never lands from hanging the test.
    for (int i = 0; i < 60 && !helicopter.IsGrounded(); ++i)
        Climb(-0.5f);
    EXPECT_TRUE(helicopter.IsGrounded());
    EXPECT_EQ(helicopter.engineForce(), 0);
    Run(1);
    EXPECT_NEAR(object.position().y, 1, 0.1f);

    // An empty input means that nobody flies it, and its body must then be able to fall asleep.
    helicopter.SetInput({});
    Run(4);
    EXPECT_TRUE(body.sleeping());
}

TEST_P(Helicopters, LosePowerWithTheirHealthAndWithTheirDriver)
{
    const Handle<IDamage> damage = object.Find<IDamage>();
    helicopter.SetInput(driver());
    // Six seconds would give 30, so this also shows the upper limit of 20.
    Climb(6);
    EXPECT_EQ(helicopter.engineForce(), 20);
    const int full = damage->GetMaxHealth();
    // The product comes first, as 6 / 10 alone is 0 in whole numbers. With 100 points, 40 are left
    // at full force, and the next blow leaves 30 and a force of 15.
    damage->DoDamage(full * 6 / 10, {}, false);
    EXPECT_NEAR(helicopter.engineForce(), 20, 0.01f);
    damage->DoDamage(full / 10, {}, false);
    EXPECT_NEAR(helicopter.engineForce(), 15, 0.01f);
    EXPECT_EQ(helicopter.GetCurrentGear(), 1);

    helicopter.SetInput({});
    EXPECT_EQ(helicopter.engineForce(), 0);
    EXPECT_TRUE(helicopter.IsNeutralGear());
    EXPECT_FALSE(object.FindDown<RotorController>()->enabled());
}

TEST_P(Helicopters, AResetRightsThem)
{
    helicopter.SetInput(driver());
    // Rolled by 170 degrees it lies almost on its back; the reset must right it and roughly keep
    // the heading of 40.
    object.SetPose({0, 2, 0}, FromEuler({0, 40, 170}));
    Run(2);
    wishes.reset.Raise();
    Run(3);
    EXPECT_LT(Angle(object.up(), Vector3::Up), 3);
    EXPECT_NEAR(object.eulerAngles().y, 40, 10);
}

INSTANTIATE_TEST_SUITE_P(Steps, Helicopters, testing::Values(0.01f, 0.02f));
