/*
 * Checks the solvers and constraints that change a figure's pose after its animation: reaching,
 * bending, looking, aiming and copying another pose. Each test adds one of them to the fixture's
 * figure, places the shared goal in the figure's own space, runs a frame and reads the bones.
 * Frames of zero length keep the animation still where a test compares poses exactly, so that a
 * difference can only come from the solver.
 */
#include "platform/game.h"
#include "platform/people/rig.h"

#include <gtest/gtest.h>

using namespace platform;

namespace
{

/// A figure of the game at rest, a metre above its usual place, with things to reach for.
class Rigs : public testing::Test
{
public:
    Rigs()
    {
        // Away from the origin and turned by 90 degrees, so that mixing up world space and the
        // figure's own space shows as a wrong result.
        figure = &game.world().Instantiate(*game.assets().FindTemplate("Figure"), {2, 1, 0}, FromEuler({0, 90, 0}));
        animator = figure->Find<Animator>().get();
        goal = &game.world().Create("goal");
        // Runs one frame without time, so that tests which note the animated pose first read one
        // that a frame has produced.
        game.Frame(0);
    }
    // The text after << is only evaluated when the expectation fails, so back() is not called on
    // the log of a run without failures.
    ~Rigs() override { EXPECT_EQ(game.log().failures(), 0) << game.log().lines().back().text; }

    Object& Bone(HumanBone bone) { return *animator->Bone(bone); }
    /// From the figure's own point of view.
    void PutGoal(Vector3 place, Vector3 angles = {})
    {
        goal->SetPose(figure->ToWorldPoint(place), figure->rotation() * FromEuler(angles));
    }

    Game game{{.assets = ASSETS_FOLDER}};
    Object* figure;
    Animator* animator;
    Object* goal;
};

TEST_F(Rigs, HandsAndFeetReachTheirTargetsAndNothingStretches)
{
    BodySolver& solver = figure->Add<BodySolver>();
    struct Case
    {
        BodyEffector effector;
        HumanBone upper, lower, end;
        Vector3 target;
        bool inReach;
    };
    // The third target is 3 m to the side, beyond the arm: the hand must miss it, yet still turn
    // like it and leave the bones at their lengths.
    const Case cases[] = {
        {BodyEffector::LeftHand,
         HumanBone::LeftUpperArm,
         HumanBone::LeftLowerArm,
         HumanBone::LeftHand,
         {-0.1f, 1.3f, 0.4f},
         true},
        {BodyEffector::RightHand,
         HumanBone::RightUpperArm,
         HumanBone::RightLowerArm,
         HumanBone::RightHand,
         {0.3f, 1.7f, 0},
         true},
        {BodyEffector::RightHand,
         HumanBone::RightUpperArm,
         HumanBone::RightLowerArm,
         HumanBone::RightHand,
         {3, 1.2f, 0},
         false},
        {BodyEffector::LeftFoot,
         HumanBone::LeftUpperLeg,
         HumanBone::LeftLowerLeg,
         HumanBone::LeftFoot,
         {-0.1f, 0.5f, 0.3f},
         true},
        {BodyEffector::RightFoot,
         HumanBone::RightUpperLeg,
         HumanBone::RightLowerLeg,
         HumanBone::RightFoot,
         {0.2f, 0.4f, -0.2f},
         true},
    };
    for (const Case& test : cases)
    {
        SCOPED_TRACE(NameOf(test.effector));
        const float upper = Distance(Bone(test.upper).position(), Bone(test.lower).position());
        const float lower = Distance(Bone(test.lower).position(), Bone(test.end).position());
        // Without this the limbs of earlier cases would go on pulling at the same goal.
        solver.effectors.Clear();
        solver.effectors[test.effector] = {*goal, 1, 1};
        PutGoal(test.target, {30, 20, 10});
        game.Frame(0.02);
        // Compared with inReach rather than just expected, so a hand that arrives at the far
        // target, by stretching or otherwise, fails as well.
        EXPECT_EQ(Distance(Bone(test.end).position(), goal->position()) < 0.002f, test.inReach);
        EXPECT_NEAR(Angle(Bone(test.end).rotation(), goal->rotation()), 0, 0.1f);
        EXPECT_NEAR(Distance(Bone(test.upper).position(), Bone(test.lower).position()), upper, 0.001f);
        EXPECT_NEAR(Distance(Bone(test.lower).position(), Bone(test.end).position()), lower, 0.001f);
    }
}

TEST_F(Rigs, JointsBendTowardsTheirGoals)
{
    BodySolver& solver = figure->Add<BodySolver>();
    solver.effectors[BodyEffector::LeftHand] = {*goal, 1, 0};
    PutGoal({-0.17f, 1.32f, 0.35f});
    game.Frame(0.02);
    const auto elbow = [&] { return figure->ToLocalPoint(Bone(HumanBone::LeftLowerArm).position()); };
    EXPECT_LT(elbow().y, 1.25f) << "elbows hang by themselves";
    Object& above = game.world().Create("above");
    above.SetPosition(figure->ToWorldPoint({-0.17f, 3, 0.1f}));
    // The hand's goal stays at a height of 1.32; only the elbow changes, from below 1.25 to above
    // 1.45, because its bend goal hangs overhead at 3.
    solver.bends[LimbChain::LeftArm] = {above, 1};
    game.Frame(0.02);
    EXPECT_GT(elbow().y, 1.45f);
}

TEST_F(Rigs, WeightsDoNotAddUpAndWithoutThemTheAnimationIsBack)
{
    const Vector3 animated = Bone(HumanBone::LeftHand).position();
    const Quaternion upper = Bone(HumanBone::LeftUpperArm).localRotation();
    BodySolver& solver = figure->Add<BodySolver>();
    solver.effectors[BodyEffector::LeftHand] = {*goal, 0.5f, 0.5f};
    PutGoal({-0.2f, 1.4f, 0.4f});
    game.Frame(0);
    const Vector3 half = Bone(HumanBone::LeftHand).position();
    EXPECT_GT(Distance(half, animated), 0.1f);
    EXPECT_GT(Distance(half, goal->position()), 0.1f);
    // Paused, so that the animation itself stands still.
    game.Frames(20, 0);
    // If each frame started from the solved pose instead of the animated one, a weight of 0.5
    // would halve the remaining way every time and the hand would be at the goal after 20 frames.
    EXPECT_EQ(Bone(HumanBone::LeftHand).position(), half);
    solver.positionWeight = 0;
    game.Frame(0);
    // The effector keeps its own weight of 0.5, so the solver's weight has to switch it off alone,
    // and exactly.
    EXPECT_EQ(Bone(HumanBone::LeftHand).position(), animated);
    EXPECT_EQ(Bone(HumanBone::LeftUpperArm).localRotation(), upper);
}

TEST_F(Rigs, ABodyThatSinksLeavesFeetOnTheGroundUnlessTheyGoAlong)
{
    BodySolver& solver = figure->Add<BodySolver>();
    const Vector3 foot = Bone(HumanBone::RightFoot).position();
    PutGoal({0, 0.7f, 0});
    for (const bool along : {false, true})
    {
        // The last value says whether the feet follow the body. The hips go down by about 0.2 to a
        // height of 0.7: the foot moves by as much when it goes along and stays put otherwise.
        solver.effectors[BodyEffector::Body] = {*goal, 1, 0, along};
        game.Frame(0);
        EXPECT_EQ(Bone(HumanBone::Hips).position(), goal->position());
        EXPECT_NEAR(Distance(Bone(HumanBone::RightFoot).position(), foot), along ? 0.2f : 0, 0.02f);
    }
}

TEST_F(Rigs, HeadsTurnToWhatIsBesideThemAndLetGoOfWhatIsBehind)
{
    LookAtSolver& solver = figure->Add<LookAtSolver>();
    solver.target = *goal;
    // Runs a frame and returns the head's turn in degrees, 0 straight ahead and positive towards
    // the figure's +x. A goal at x = 1.5, z = 1.5 gives 45; the next one lies at about -93, which
    // the neck does not reach.
    const auto yaw = [&] {
        game.Frame(0);
        const Vector3 look = figure->ToLocalDirection(Bone(HumanBone::Head).forward());
        return std::atan2(look.x, look.z) * RadiansToDegrees;
    };
    PutGoal({1.5f, 1.55f, 1.5f});
    EXPECT_NEAR(yaw(), 45, 3);
    PutGoal({-2, 1.55f, -0.1f});
    EXPECT_NEAR(yaw(), -70, 5) << "as far as a neck turns";
    PutGoal({0, 1.55f, -2});
    EXPECT_NEAR(yaw(), 0, 6);
}

TEST_F(Rigs, HandsHoldTheWeaponThatIsAimed)
{
    Object& weapon = Bone(HumanBone::Chest).AddChild("weapon");
    weapon.SetLocalPosition({0.05f, 0.2f, 0.3f});
    // Left at the weapon's origin, so turning the weapon turns the grip without moving it.
    Object& grip = weapon.AddChild("grip");
    AimConstraint& aim = weapon.Add<AimConstraint>();
    aim.target = *goal;
    HandConstraint& hand = Bone(HumanBone::RightHand).Add<HandConstraint>();
    hand.target = grip;
    RigLayer& layer = figure->Add<RigLayer>();
    PutGoal({3, 1.4f, 6});
    game.Frames(3, 0.02);
    EXPECT_NEAR(Angle(weapon.forward(), goal->position() - weapon.position()), 0, 0.1f);
    EXPECT_NEAR(Distance(Bone(HumanBone::RightHand).position(), grip.position()), 0, 0.002f);
    // What code does to the weapon meanwhile holds.
    weapon.SetLocalPosition({0.05f, 0.15f, 0.3f});
    game.Frame(0.02);
    // The rig may put back the rotation it has changed, but not a position that the game has set
    // since.
    EXPECT_EQ(weapon.localPosition(), Vector3(0.05f, 0.15f, 0.3f));
    layer.weight = 0;
    game.Frame(0.02);
    EXPECT_EQ(weapon.localRotation(), Quaternion());
    EXPECT_GT(Distance(Bone(HumanBone::RightHand).position(), grip.position()), 0.1f);
}

TEST_F(Rigs, AFigureTakesOverThePoseOfAnother)
{
    Object& other = game.world().Instantiate(*game.assets().FindTemplate("Figure"));
    // With its animator off, the rotation set by hand below is not overwritten by an animation.
    other.Find<Animator>()->SetEnabled(false);
    Object& arm = *other.Find<Animator>()->Bone(HumanBone::LeftUpperArm);
    arm.SetLocalRotation(FromEuler({-90, 0, 0}));
    const Quaternion own = Bone(HumanBone::LeftUpperArm).localRotation();
    Poser& poser = figure->Add<Poser>();
    // AutoMapping takes no arguments, so the root has to be known before it is called.
    poser.root = other;
    poser.AutoMapping();
    game.Frame(0);
    EXPECT_NEAR(Angle(Bone(HumanBone::LeftUpperArm).localRotation(), arm.localRotation()), 0, 0.1f);
    poser.weight = 0;
    game.Frame(0);
    EXPECT_NEAR(Angle(Bone(HumanBone::LeftUpperArm).localRotation(), own), 0, 0.1f);
}

} // namespace
