/*
 * Steps an Animator by frames of exact length and compares the pose, the events called and the log
 * with values worked out by hand. The fixture writes clips, controllers and a template into a
 * temporary folder, opens a game on it and builds a figure whose parts the clips address by name.
 * A test sets parameters or calls Play, and the next Frame shows the effect in the parts and the
 * hit counter. Later tests measure the feet of the sample figure on the ground, and the last one
 * evaluates a Curve without a game.
 */
#include "platform/base/files.h"
#include "platform/game.h"
#include "platform/people/animation.h"
#include "platform/picture/render.h"

#include "tests/temporary_folder.h"

#include <gtest/gtest.h>

using namespace platform;

namespace
{

// Target of the clips' events, which call it as HitCounter.Hit; the tests read from hits how often
// they got through.
class HitCounter : public Component
{
    REFLECTED(HitCounter)
public:
    void Hit()
    {
        // Counted before the throw, so that a call that failed can be told from one that never
        // came.
        ++hits;
        if (breaks)
            throw std::runtime_error("broken");
    }
    int hits = 0;
    bool breaks = false;
};
REFLECT(HitCounter, Component) { type.Operation("Hit", &HitCounter::Hit); }

// Keys that come in pairs are Linear, so a pose is plain proportion: SwingClip at 0.75 has the arm
// at 7.5. A track with a single key holds a constant pose. Numbers in here, such as the speed 2 of
// the state Swing, go into the values the tests expect, so change both together.
constexpr const char* Animations = R"({
    "SwingClip": {"type": "AnimationClip", "name": "Swing", "length": 1,
        "tracks": [{"path": "Arm", "part": "Position", "keys": [
            {"time": 0, "value": [0, 0, 0], "out": "Linear"}, {"time": 1, "value": [10, 0, 0], "in": "Linear"}]}],
        "events": [{"time": 0, "call": "HitCounter.Hit"}, {"time": 0.5, "call": "HitCounter.Hit"},
                   {"time": 1, "call": "HitCounter.Hit"}]},
    "WalkClip": {"type": "AnimationClip", "looped": true,
        "tracks": [{"path": "Leg", "keys": [
            {"time": 0, "value": [0, 0, 0], "out": "Linear"}, {"time": 1, "value": [0, 360, 0], "in": "Linear"}]}],
        "events": [{"time": 0.25, "call": "HitCounter.Hit"}]},
    "WaveClip": {"type": "AnimationClip", "tracks": [{"path": "Arm", "part": "Position", "keys": [
            {"time": 0, "value": [0, 7, 0]}]}]},
    "NearClip": {"type": "AnimationClip", "looped": true, "length": 1, "tracks": [
        {"path": "Arm", "part": "Position", "keys": [{"time": 0, "value": [0, 0, 0], "out": "Linear"},
                                                     {"time": 1, "value": [1, 0, 0], "in": "Linear"}]},
        {"path": "Leg", "keys": [{"time": 0, "value": [0, 350, 0]}]}],
        "events": [{"time": 0.5, "call": "HitCounter.Hit"}]},
    "FarClip": {"type": "AnimationClip", "looped": true, "length": 0.5, "tracks": [
        {"path": "Arm", "part": "Position", "keys": [{"time": 0, "value": [0, 0, 0], "out": "Linear"},
                                                     {"time": 0.5, "value": [3, 0, 0], "in": "Linear"}]},
        {"path": "Leg", "keys": [{"time": 0, "value": [0, 30, 0]}]}],
        "events": [{"time": 0.25, "call": "HitCounter.Hit"}]},
    "Blender": {"type": "AnimatorController",
        "parameters": [{"name": "Ahead", "kind": "Float"}, {"name": "Pace", "kind": "Float", "value": 1}],
        "layers": [{"states": [
            {"name": "Mix", "blendX": "Ahead", "speedParameter": "Pace",
             "blend": [{"clip": "NearClip", "x": 1}, {"clip": "FarClip", "x": 3}]},
            {"name": "Steps", "blendX": "Ahead", "keepsPace": true,
             "blend": [{"clip": "NearClip", "x": 1}, {"clip": "FarClip", "x": 3}]}]}]},
    "Figure": {"type": "AnimatorController",
        "parameters": [{"name": "State", "kind": "Int"}, {"name": "speed", "kind": "Float"},
                       {"name": "Wave", "kind": "Bool"}, {"name": "Swing", "kind": "Trigger"}],
        "layers": [
            {"states": [
                {"name": "Idle", "transitions": [
                    {"to": "Walk", "blend": 0, "conditions": [{"parameter": "speed", "is": "Greater", "value": 0.5}]}]},
                {"name": "Walk", "clip": "WalkClip", "transitions": [
                    {"to": "Idle", "blend": 1, "conditions": [{"parameter": "speed", "is": "Less", "value": 0.5}]}]},
                {"name": "Swing", "clip": "SwingClip", "speed": 2, "transitions": [
                    {"to": "Idle", "exitTime": 1, "blend": 0}]}],
             "transitions": [{"to": "Swing", "blend": 0, "conditions": [{"parameter": "Swing"}]}]},
            {"states": [
                {"name": "Down", "transitions": [{"to": "Up", "blend": 0, "conditions": [{"parameter": "Wave"}]}]},
                {"name": "Up", "clip": "WaveClip"}]}]}})";

// The bone's path starts at the object that carries HumanBones and leads through Body down to
// Head.
constexpr const char* Person = R"({
    "name": "Person",
    "components": [{"type": "Animator", "controller": "Figure"},
                   {"type": "HumanBones", "bones": {"Head": "./Body/Head"}}],
    "children": [{"name": "Arm"}, {"name": "Leg"}, {"name": "Body", "children": [{"name": "Head"}]}]})";

// The raw pointers lead into the world of the game and are good only as long as it lives.
class Animations : public testing::Test
{
public:
    Animations()
    {
        // Inside the class its own name hides the constant, hence the leading colons.
        WriteFileSafely(folder.path() / "collections/figure.json", ::Animations);
        WriteFileSafely(folder.path() / "templates/Person.json", Person);
        game = std::make_unique<Game>(GameOptions{.assets = folder.path()});
        Object& figure = game->world().Create("figure");
        arm = &figure.AddChild("Arm");
        leg = &figure.AddChild("Leg");
        counter = &figure.Add<HitCounter>();
        animator = &figure.Add<Animator>();
        animator->controller = &game->assets().Get<AnimatorController>("Figure");
    }
    // Runs after each test of the fixture, so a logged failure makes it fail unless the test has
    // set the expected number.
    ~Animations() override { EXPECT_EQ(game->log().failures(), failures); }

    // Declared before the game and therefore destroyed after it: the files outlive whoever reads
    // them.
    TemporaryFolder folder;
    std::unique_ptr<Game> game;
    Object* arm;
    Object* leg;
    HitCounter* counter;
    Animator* animator;
    int failures = 0;
};

TEST_F(Animations, PlayStatesAndCallTheirEventsOnce)
{
    // The length is that of the clip itself; the state's speed of 2 does not halve it.
    EXPECT_EQ(animator->ClipLength("Swing"), 1);
    game->Frame(0.25);
    animator->SetTrigger("Swing");
    // The frame that takes the transition enters the clip at 0 without advancing it, so the arm is
    // still at rest while the event at time 0 is called.
    game->Frame(0.25);
    EXPECT_EQ(arm->localPosition(), Vector3::Zero);
    EXPECT_EQ(counter->hits, 1);
    // At speed 2 these 0.125 s are 0.25 of the clip, which puts the arm at 2.5.
    game->Frame(0.125);
    EXPECT_EQ(arm->localPosition(), Vector3(2.5f, 0, 0));
    EXPECT_EQ(counter->hits, 1);
    // From 0.25 to 0.75 of the clip: the event at 0.5 is passed on the way.
    game->Frame(0.25);
    EXPECT_EQ(arm->localPosition(), Vector3(7.5f, 0, 0));
    EXPECT_EQ(counter->hits, 2);
    // The end leads back to where nothing moves the arm; its event is not lost.
    game->Frame(0.125);
    EXPECT_EQ(counter->hits, 3);
    EXPECT_EQ(arm->localPosition(), Vector3::Zero);

    // From any time, also while it plays already.
    animator->Play("Swing", -1, 0.5f);
    // Play shows its start time first, so the arm is at 5, not further. The event exactly at 0.5
    // is called, the skipped one at 0 is not: 3 hits become 4.
    game->Frame(0.25);
    EXPECT_EQ(arm->localPosition(), Vector3(5, 0, 0));
    EXPECT_EQ(counter->hits, 4);
    counter->breaks = true;
    // Hit will throw once. The game logs that as a failure and the frame still poses the arm; the
    // destructor expects exactly this one.
    failures = 1;
    animator->Play("Swing");
    game->Frame(0.25);
    EXPECT_EQ(arm->localPosition(), Vector3::Zero);
    EXPECT_EQ(counter->hits, 5);
}

TEST_F(Animations, LoopAndBlendIntoTheNextState)
{
    animator->SetFloat("speed", 1);
    // A frame of no length takes the transition to Walk, so that the next one counts from the
    // clip's start.
    game->Frame(0);
    game->Frame(0.25);
    EXPECT_NEAR(leg->localEulerAngles().y, 90, 0.01f);
    EXPECT_EQ(counter->hits, 1);
    // Two seconds are two whole rounds: the leg is back at 90 degrees and the event at 0.25 was
    // called twice more.
    game->Frames(8, 0.25);
    EXPECT_NEAR(leg->localEulerAngles().y, 90, 0.01f);
    EXPECT_EQ(counter->hits, 3);
    animator->SetFloat("speed", 0);
    game->Frame(0);
    EXPECT_NEAR(leg->localEulerAngles().y, 90, 0.01f);
    // Half of the blend of 1 s turns 90 into 45. The pose is held while it fades; had the clip run
    // on to 0.75, the leg would come from 270 degrees instead.
    game->Frame(0.5);
    EXPECT_NEAR(leg->localEulerAngles().y, 45, 0.01f);
    game->Frame(0.5);
    EXPECT_NEAR(leg->localEulerAngles().y, 0, 0.01f);
    // Nothing writes the pose of a figure at rest.
    leg->SetLocalPosition({0, 3, 0});
    game->Frame(0.5);
    EXPECT_EQ(leg->localPosition(), Vector3(0, 3, 0));
}

TEST_F(Animations, UpperLayersGoFirstAndSwitchedOffThePoseHolds)
{
    animator->Play("Swing");
    animator->SetBool("Wave", true);
    // Both layers move the arm. WaveClip on layer 1 wins over SwingClip on layer 0.
    game->Frame(0.25);
    EXPECT_EQ(arm->localPosition(), Vector3(0, 7, 0));
    animator->Play("Down", 1);
    // Down is left again in the same frame because its condition is still true, so the arm never
    // drops.
    game->Frame(0.25);
    EXPECT_EQ(arm->localPosition(), Vector3(0, 7, 0)) << "the bool still holds";
    animator->SetBool("Wave", false);
    animator->Play("Down", 1);
    // Down has no clip, so with layer 1 back there the pose of layer 0 shows: half of the swing,
    // 5.
    animator->Play("Swing", 0, 0.5f);
    game->Frame(0.25);
    EXPECT_EQ(arm->localPosition(), Vector3(5, 0, 0));
    animator->SetEnabled(false);
    game->Frames(4, 0.25);
    EXPECT_EQ(arm->localPosition(), Vector3(5, 0, 0));
    animator->SetEnabled(true);
    // The second spent switched off did not count: the swing goes on from 0.5 by 0.125 s at speed
    // 2, to 0.75.
    game->Frame(0.125);
    EXPECT_EQ(arm->localPosition(), Vector3(7.5f, 0, 0));
}

TEST_F(Animations, BlendClipsInStepByParameters)
{
    animator->controller = &game->assets().Get<AnimatorController>("Blender");
    // Half of each: rounds of 0.75 s, the arm half way between both, the leg turned the shorter way.
    animator->SetFloat("Ahead", 2);
    game->Frame(0);
    // Half a round puts the near arm at 0.5 and the far one at 1.5, on average 1. The leg goes
    // between 350 and 30 degrees across zero, which gives 10 and not 190.
    game->Frame(0.375);
    EXPECT_NEAR(arm->localPosition().x, 1, 0.001f);
    EXPECT_NEAR(leg->localEulerAngles().y, 10, 0.1f);
    EXPECT_EQ(counter->hits, 1) << "of two clips in step one is heard";
    // Pace multiplies the speed of Mix, so at 0 even five seconds leave the pose alone.
    animator->SetFloat("Pace", 0);
    game->Frame(5);
    EXPECT_NEAR(arm->localPosition().x, 1, 0.001f);

    struct Case
    {
        float ahead, seconds, arm;
    };
    // Metres a round: 1 for the near clip, 1.5 for the far one.
    const Case cases[] = {{1, 0.25f, 0.25f}, {0.5f, 0.5f, 0.25f}, {3, 0.25f, 1.5f}, {6, 0.125f, 1.5f}};
    // Outside the range of the blend the nearest clip plays slower or faster to keep the pace. At
    // 0.5 the near clip runs at half speed: 0.5 s give a quarter of a round, 0.25. At 6 the far
    // one runs twice as fast: 0.125 s give half a round, 1.5.
    for (const Case& test : cases)
    {
        animator->SetFloat("Ahead", test.ahead);
        // Starts each case from the beginning of the clip. Pace is still 0 here, but Steps has no
        // speed parameter.
        animator->Play("Steps");
        game->Frame(0);
        game->Frame(double(test.seconds));
        EXPECT_NEAR(arm->localPosition().x, test.arm, 0.001f) << test.ahead;
    }
}

TEST_F(Animations, UnknownNamesAreOneLineOfTheLog)
{
    static constexpr AnimationId OtherCase = "state";
    // Three different mistakes, each made three times: a name in the wrong case, a Float set on an
    // Int parameter and a state that does not exist. Each is warned about once, and State keeps
    // its valid 2.
    for (int i = 0; i < 3; ++i)
    {
        animator->SetInt(OtherCase, 1);
        animator->SetInt("State", 2);
        animator->SetFloat("State", 3);
        animator->Play("Swim");
    }
    EXPECT_EQ(animator->GetInt("State"), 2);
    EXPECT_EQ(game->log().Count(LogKind::Warning), 3);
    EXPECT_TRUE(game->log().Has(LogKind::Warning, "Figure has no Int parameter state"));
}

TEST_F(Animations, FindBonesByTheirRole)
{
    Object* const original = game->assets().FindTemplate("Person");
    ASSERT_TRUE(original);
    Object& person = game->world().Instantiate(*original);
    Animator& copy = *person.Find<Animator>();
    // The copy must lead to its own head, not to that of the template it was made from.
    EXPECT_EQ(copy.Bone(HumanBone::Head).get(), person.FindChild("Body/Head"));
    EXPECT_FALSE(copy.Bone(HumanBone::Hips));
    EXPECT_FALSE(animator->Bone(HumanBone::Head)) << "a figure without named bones";
}

TEST(FigureSample, WalksOnTheGround)
{
    Game sample({.assets = ASSETS_FOLDER});
    sample.scenes().LoadNow("FigureSample");
    const Object& figure = *sample.world().FindObject("Standing");
    const SkinnedRenderer& shoes = *figure.FindChild("Shoes")->Find<SkinnedRenderer>();
    Animator& animator = *figure.Find<Animator>();
    animator.SetFloat("VelocityZ", 1.4f);
    float stride = 0;
    for (int i = 0; i < 60; ++i)
    {
        sample.Frame(0.05);
        // The bounds follow the posed shoes, so their lowest point tells whether the figure floats
        // or sinks.
        EXPECT_NEAR(shoes.bounds().min().y, 0, 0.06f) << i;
        // The widest the shoes get from front to back over three seconds; a figure that only
        // stands would not reach the limit below.
        stride = std::max(stride, shoes.bounds().size().z);
    }
    EXPECT_GT(stride, 0.8f);
    EXPECT_NEAR(animator.Bone(HumanBone::Head)->position().y, 1.4f, 0.1f);
    EXPECT_EQ(sample.log().failures(), 0);
}

/// How far the point of a foot that is on the ground moves there, as a share of the way.
float Slip(Game& game, Object& figure, Vector2 velocity)
{
    Animator& animator = *figure.Find<Animator>();
    animator.SetFloat("VelocityX", velocity.x);
    animator.SetFloat("VelocityZ", velocity.y);
    // 0.6 s for the blend to settle at the new velocity before anything is measured.
    game.Frames(30, 0.02);
    const Handle<Object> feet[] = {animator.Bone(HumanBone::LeftFoot), animator.Bone(HumanBone::RightFoot)};
    // Two points under each foot, in the space of its bone: one to the front, one to the back.
    // Below, k / 2 picks the foot and k % 2 the point.
    const Vector3 soles[] = {{0, -0.09f, 0.15f}, {0, -0.09f, -0.07f}};
    constexpr int Count = 200;
    constexpr float FrameTime = 0.01f;
    float slip = 0;
    Vector3 points[4];
    for (int i = 0; i <= Count; ++i)
    {
        // The test itself moves the figure, at the speed the animator was told; a foot that stands
        // must make up for it.
        figure.SetPosition(figure.position() + figure.ToWorldDirection({velocity.x, 0, velocity.y}) * FrameTime);
        game.Frame(double(FrameTime));
        float least = std::numeric_limits<float>::infinity();
        for (int k = 0; k < 4; ++k)
        {
            const Vector3 point = feet[k / 2]->ToWorldPoint(soles[k % 2]);
            // Only a point near the ground in both frames counts. The least of them is taken
            // because a rolling foot still has one point at rest.
            if (point.y < 0.015f && points[k].y < 0.015f)
                least = std::min(least, Distance(point, points[k]));
            points[k] = point;
        }
        // The first pass only fills points, which leaves 200 measured frames. With no point on the
        // ground least stays infinite and adds nothing.
        if (i > 0 && least < 1)
            slip += least;
    }
    // Divided by the way travelled, 2.8 m for 1.4 m/s over 2 s. The velocity must not be zero.
    return slip / (Length(velocity) * Count * FrameTime);
}

TEST(FigureSample, FeetStayWhereTheyStandAtEverySpeed)
{
    Game game({.assets = ASSETS_FOLDER});
    Object& figure = game.world().Instantiate(*game.assets().FindTemplate("Figure"));
    // As a share of the way. Between two kinds of steps feet roll a little.
    const Vector2 velocities[] = {{0, 1.4f}, {0, 0.8f}, {0, 2.5f},  {0, 4.5f}, {0, 6},       {0, -1.1f},
                                  {0, -3},   {1.1f, 0}, {-1.1f, 0}, {2.5f, 0}, {-0.9f, 0.9f}};
    for (const Vector2 velocity : velocities)
        EXPECT_LT(Slip(game, figure, velocity), 0.25f) << velocity.x << ", " << velocity.y;
}

TEST(Curves, BendWithoutLeavingTheirKeys)
{
    Curve curve;
    EXPECT_EQ(curve.Evaluate(1), 0);
    curve.keys = {{0, 0}, {1, 2}, {2, 2}, {4, 0, KeyShape::Linear}};
    EXPECT_EQ(curve.length(), 4);
    // Before the first key and after the last the curve holds their values, and between the two
    // equal keys it stays at 2.
    const std::pair<float, float> cases[] = {{-1, 0}, {0, 0}, {0.5f, 1}, {1, 2}, {1.5f, 2}, {2, 2}, {4, 0}, {9, 0}};
    for (const auto& [time, value] : cases)
        EXPECT_FLOAT_EQ(curve.Evaluate(time), value) << time;
    // A straight line would already be at 0.2 here.
    EXPECT_LT(curve.Evaluate(0.1f), 0.1f) << "leaves gently";
    // The straight line from 2 to 0 over two seconds is at 0.1 here; a gentle arrival would be
    // much closer to 0.
    EXPECT_GT(curve.Evaluate(3.9f), 0.09f) << "arrives straight";
    // No key is higher than 2, so a greater value would be the curve swinging past its keys.
    for (float time = 0; time < 4; time += 0.05f)
        EXPECT_LE(curve.Evaluate(time), 2.00001f) << time;
}

} // namespace
