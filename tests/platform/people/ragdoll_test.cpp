/*
 * Drives a person with a ragdoll through a running game: he is hit, dropped, killed or run into on
 * a flat floor, then checked while lying and after getting up. The fixture builds the scene, lets
 * it settle for half a second and counts the losses and returns of balance that the ragdoll
 * reports. Time passes only in the frames a test asks for, so the tests alternate pushes and runs
 * and then compare the bones that are seen with the muscles that collide.
 */
#include "platform/game.h"
#include "platform/people/ragdoll.h"
#include "platform/scene/layers.h"

#include <gtest/gtest.h>

using namespace platform;

namespace
{

// The order of the members matters: game comes first because the references are taken out of its
// world, and the counters are set before the constructor subscribes to the events that raise them.
struct Ragdolls : testing::Test
{
    Game game{{.assets = ASSETS_FOLDER, .seed = 1}};
    Object& ground = game.world().Create("Ground");
    Object& person = game.world().Instantiate(*game.assets().FindTemplate("Person"));
    Object& figure = person.FindDown<Animator>()->object();
    Ragdoll& ragdoll = *person.Find<Ragdoll>();
    int lost = 0;
    int regained = 0;

    Ragdolls()
    {
        // Centred at -0.5 and 1 high, the floor has its top at y = 0, so heights in the tests are
        // heights above it.
        ground.SetPosition({0, -0.5f, 0});
        ground.Add<BoxCollider>().size = {60, 1, 60};
        ragdoll.OnLoseBalance.AddFor(person.life(), [this] { ++lost; });
        ragdoll.OnRegainBalance.AddFor(person.life(), [this] { ++regained; });
        Run(0.5f);
    }
    ~Ragdolls() override { EXPECT_EQ(game.log().failures(), 0); }

    // Rounds to whole frames: 2.2 seconds are 132 frames of 1/60 or 66 of 1/30.
    void Run(float seconds, double frame = 1.0 / 60) { game.Frames(RoundToInt(seconds / float(frame)), frame); }
    const Object& Bone(HumanBone bone) const { return *figure.Find<Animator>()->Bone(bone); }
};

TEST_F(Ragdolls, MusclesAreFoundWhereTheFigureIsSeen)
{
    figure.SetPosition({3, 0, 0});
    Run(0.1f);
    const RayHit hit = game.physics().Ray({3, 1.5f, 5}, {0, 0, -1}, 10);
    ASSERT_TRUE(hit);
    const Handle<Muscle> muscle = hit.body->object().Find<Muscle>();
    ASSERT_TRUE(muscle);
    EXPECT_EQ(muscle->bone, HumanBone::Head);
    EXPECT_LT(Distance(hit.transform->position(), Bone(HumanBone::Head).position()), 0.02f);
    EXPECT_EQ(muscle->ragdoll(), Handle<Ragdoll>(ragdoll));

    ragdoll.SetMode(RagdollMode::Disabled);
    EXPECT_FALSE(game.physics().Ray({3, 1.5f, 5}, {0, 0, -1}, 10));
    // Moved while disabled and asked again without a frame in between, so switching the mode must
    // itself bring the muscles to the figure.
    figure.SetPosition({-3, 0, 0});
    ragdoll.SetMode(RagdollMode::Kinematic);
    EXPECT_TRUE(game.physics().Ray({-3, 1.5f, 5}, {0, 0, -1}, 10));
}

TEST_F(Ragdolls, HitFromAnySideTheyFallWholeAndGetUpWhereTheyLie)
{
    for (const Vector3 direction : {Vector3{0, 0, 1}, Vector3{0, 0, -1}, Vector3{1, 0, 0}, Vector3{-1, 0, 0}})
    {
        for (const double frame : {1.0 / 60, 1.0 / 30})
        {
            SCOPED_TRACE(testing::Message() << direction.x << " " << direction.z << " " << frame);
            // All eight rounds, four directions at two frame lengths, share one person, so the
            // counters start again in each.
            lost = regained = 0;
            const Handle<Muscle> chest = ragdoll.MuscleOf(HumanBone::Chest);
            chest->Hit(1000, Normalized(direction + Vector3{0, 1, 0}) * 15000, chest->object().position());
            // Long enough to lie, and not yet to get up.
            Run(2.2f, frame);
            EXPECT_EQ(lost, 1);
            EXPECT_FALSE(ragdoll.balanced());
            // Kept from when he lies, to check at the end that he got up within 1.5 m of that
            // place.
            const Vector3 hips = Bone(HumanBone::Hips).position();
            EXPECT_LT(hips.y, 0.5f);
            EXPECT_LT(Length(Vector3{hips.x, 0, hips.z} - figure.position()), 0.3f);
            for (const Handle<Muscle>& muscle : ragdoll.muscles())
            {
                const Object& bone = Bone(muscle->bone);
                EXPECT_LT(Distance(bone.position(), muscle->object().position()), 0.06f) << NameOf(muscle->bone);
                EXPECT_GT(muscle->object().Find<Collider>()->bounds().min().y, -0.05f) << NameOf(muscle->bone);
            }
            Run(6, frame);
            EXPECT_EQ(regained, 1);
            EXPECT_TRUE(ragdoll.balanced());
            EXPECT_NEAR(Bone(HumanBone::Hips).position().y, 0.91f, 0.03f);
            EXPECT_GT(figure.up().y, 0.999f);
            EXPECT_LT(Length(figure.position() - Vector3{hips.x, 0, hips.z}), 1.5f);
        }
    }
}

TEST_F(Ragdolls, ThoseWhoHangOnACarComeOffItAndATwitchingLegKeepsNobodyDown)
{
    // It has driven slowly into him, and is flat enough for the torso to stay above it and the legs below.
    Object& car = game.world().Create("Car");
    // 0.6 high around y = 0.7, the slab spans 0.4 to 1.0; being kinematic, it stays there without
    // support.
    car.Add<BoxCollider>().size = {1.9f, 0.6f, 4.5f};
    car.Add<Body>().SetKinematic(true);
    car.SetPosition({0, 0.7f, 0});
    ragdoll.Fall();
    Run(2);
    for (const Handle<Muscle>& muscle : ragdoll.muscles())
        EXPECT_LT(Distance(Bone(muscle->bone).position(), muscle->object().position()), 0.25f) << NameOf(muscle->bone);
    car.SetActive(false);
    Run(1);
    EXPECT_FALSE(ragdoll.balanced());
    // Twelve kicks half a second apart fill six seconds, so he can only get up if one moving leg
    // does not count as still falling.
    for (int i = 0; i < 12; ++i)
    {
        ragdoll.MuscleOf(HumanBone::LeftLowerLeg)->body()->AddForce({0, 1, 0}, ForceMode::VelocityChange);
        Run(0.5f);
    }
    EXPECT_TRUE(ragdoll.balanced());
}

TEST_F(Ragdolls, BlowsThrowThemBackAndExplosionsNotOutOfSight)
{
    // Returns how far the hips went towards -z in 1.5 seconds. Standing him up and putting him at
    // the origin comes first, because the second call finds him lying where the first one threw
    // him.
    const auto fly = [&](float force, bool everywhere) {
        ragdoll.Stand();
        ragdoll.Teleport({0, 0, 0}, {});
        Run(0.5f);
        for (const Handle<Muscle>& muscle : ragdoll.muscles())
        {
            if (everywhere || muscle->bone == HumanBone::Chest)
                muscle->Hit(1000, Normalized(Vector3{0, 1, -1}) * force, muscle->object().position());
        }
        Run(1.5f);
        EXPECT_LT(Bone(HumanBone::Head).position().y, 0.4f);
        EXPECT_LT(Bone(HumanBone::Head).position().z, Bone(HumanBone::Hips).position().z) << "not folded";
        return -Bone(HumanBone::Hips).position().z;
    };
    const float punch = fly(1000, false);
    EXPECT_GT(punch, 0.5f);
    EXPECT_LT(punch, 2.5f);
    const float blast = fly(8000, true);
    EXPECT_GT(blast, 2.5f);
    EXPECT_LT(blast, 10);
}

TEST_F(Ragdolls, PutBackToStandingRegainBalanceOnceAndTheDeadStayDown)
{
    ragdoll.SetState(RagdollState::Dead);
    Run(8);
    EXPECT_EQ(lost, 1);
    EXPECT_LT(Bone(HumanBone::Head).position().y, 0.6f);
    ragdoll.Stand();
    ragdoll.SetState(RagdollState::Alive);
    ragdoll.Teleport({5, 0, 5}, {});
    // He stands already, so this second call must not raise the event again.
    ragdoll.Stand();
    EXPECT_EQ(regained, 1);
    Run(0.2f);
    EXPECT_NEAR(Bone(HumanBone::Hips).position().y, 0.91f, 0.03f);
    EXPECT_NEAR(Bone(HumanBone::Hips).position().x, 5, 0.05f);
    EXPECT_EQ(lost, 1);
}

struct Listener : Component, ContactListener
{
    void OnContactBegin(const Contact& contact) override
    {
        ++begins;
        speed = Length(contact.otherVelocity);
        transform = contact.transform;
    }
    int begins = 0;
    float speed = 0;
    const Object* transform = nullptr;
};

TEST_F(Ragdolls, HearKinematicBodiesAndFallOnlyWhenActive)
{
    Object& front = game.world().Create("Front");
    front.SetPosition({-2, 1.1f, 0});
    front.SetLayer(game.layers().Number("VehiclesRagdollDamager"));
    front.Add<BoxCollider>().size = {0.4f, 0.4f, 0.4f};
    Body& body = front.Add<Body>();
    body.SetKinematic(true);
    body.SetMass(80);
    Listener& arm = ragdoll.MuscleOf(HumanBone::LeftUpperArm)->object().Add<Listener>();
    ragdoll.MuscleOf(HumanBone::Chest)->object().Add<Listener>();
    // MoveTo gives the kinematic block the speed of its steps: at 10 m/s each frame moves it 10 /
    // 60 = 0.167 m. Putting it back at the end parts it from the figure, so the next pass begins a
    // new touch.
    const auto pass = [&](float speed) {
        front.SetPosition({-2, 1.1f, 0});
        for (float x = -2; x < 0; x += speed / 60)
        {
            body.MoveTo({x, 1.1f, 0});
            game.Frame(1.0 / 60);
        }
        front.SetPosition({-2, 1.1f, 0});
        Run(0.1f);
    };
    pass(2);
    EXPECT_TRUE(ragdoll.balanced());
    // Nor does who runs into it.
    front.SetPosition({0, 1.1f, 2});
    // Runs the figure at 8 m/s into the resting block at z = 2. The listeners must have heard it,
    // or the kept balance would prove nothing.
    for (float z = 0; z < 4; z += 8 / 60.0f)
    {
        figure.SetPosition({0, 0, z});
        game.Frame(1.0 / 60);
    }
    EXPECT_GT(arm.begins + ragdoll.MuscleOf(HumanBone::Chest)->object().Find<Listener>()->begins, 0);
    EXPECT_TRUE(ragdoll.balanced());
    figure.SetPosition({});
    // The same fast pass is made in both modes, so the mode alone decides whether he falls.
    ragdoll.SetMode(RagdollMode::Kinematic);
    pass(10);
    EXPECT_TRUE(ragdoll.balanced());
    ragdoll.SetMode(RagdollMode::Active);
    arm.begins = 0;
    pass(10);
    EXPECT_FALSE(ragdoll.balanced());
    EXPECT_EQ(arm.begins, 1);
    EXPECT_NEAR(arm.speed, 10, 0.01f);
    EXPECT_EQ(arm.transform, &front);
}

} // namespace
