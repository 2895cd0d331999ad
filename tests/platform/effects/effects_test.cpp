/*
 * Tests the effects of a running game: particles, camera shakes, flashes, trails and floating
 * numbers. Each test sets up an effect, moves the clock by chosen frames and compares the state
 * with numbers worked out by hand. Besides when effects end, the tests check what they must leave
 * alone, such as the game's random numbers and the camera's own position.
 */
#include "platform/effects/effects.h"
#include "platform/effects/feedback.h"
#include "platform/effects/floatingnumber.h"
#include "platform/effects/particles.h"
#include "platform/game.h"
#include "platform/picture/camera.h"
#include "platform/picture/render.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace platform;

namespace
{

class EffectsOfAGame : public testing::Test
{
public:
    ParticleSystem& AddSmoke(Object& object)
    {
        ParticleSystem& system = object.Add<ParticleSystem>();
        system.style = &smoke;
        return system;
    }

    Game game;
    // Has to stand after game, whose assets it is created from.
    ParticleStyle& smoke = game.assets().Add<ParticleStyle>("smoke");
};

TEST_F(EffectsOfAGame, ParticlesPlayUntilTheLastIsGone)
{
    // With a life of one second, 5 particles live at 0.25, 5 + 3 = 8 at 0.5, and 3 at 1.0 when the
    // first burst is gone. The last end at 1.5.
    smoke.bursts = {{.time = 0, .count = 5}, {.time = 0.5f, .count = 3}};
    smoke.life = {1, 1};
    ParticleSystem& system = AddSmoke(game.world().Create("chimney"));
    EXPECT_FALSE(system.playing());
    system.Play();
    EXPECT_TRUE(system.playing()) << "before its first frame";
    game.Frame(0.25);
    EXPECT_EQ(system.cloud().count(), 5);
    game.Frame(0.25);
    EXPECT_EQ(system.cloud().count(), 8);
    game.Frame(0.5);
    EXPECT_EQ(system.cloud().count(), 3);
    game.clock().SetTimeScale(0);
    // Twenty seconds pass outside, but none on the game's clock, so no particle grows older.
    game.Frames(20, 1);
    EXPECT_TRUE(system.playing()) << "stands still with the game";
    game.clock().SetTimeScale(1);
    game.Frame(0.5);
    EXPECT_FALSE(system.playing());

    system.Play();
    game.Frame(0.1);
    system.Clear();
    EXPECT_FALSE(system.playing());
    system.Play();
    game.Frame(0.1);
    system.object().SetActive(false);
    system.object().SetActive(true);
    EXPECT_FALSE(system.playing()) << "nothing is left over";
    // Systems that have ended must also leave the list that is drawn.
    EXPECT_TRUE(game.rendering().effects().particles().empty());
}

TEST_F(EffectsOfAGame, SteadyParticlesDependOnTheClockAndNotOnItsFrames)
{
    smoke.rate = 100;
    smoke.life = {1, 1};
    for (const double frame : {0.01, 0.05, 0.4})
    {
        ParticleSystem& system = AddSmoke(game.world().Create("chimney"));
        system.Play();
        // Two seconds are twice a particle's life, so the count has settled at rate times life,
        // 100 * 1. Rounding keeps a quotient just below a whole number from losing a frame.
        game.Frames(int(std::lround(2 / frame)), frame);
        EXPECT_NEAR(system.cloud().count(), 100, 2) << "frames of " << frame;
        system.rate = 0.5f;
        game.Frames(int(std::lround(2 / frame)), frame);
        EXPECT_NEAR(system.cloud().count(), 50, 2);
        // Stops new particles but doesn't end the system; only Stop does that.
        system.emits = false;
        game.Frames(int(std::lround(2 / frame)), frame);
        EXPECT_EQ(system.cloud().count(), 0);
        EXPECT_TRUE(system.playing()) << "and may go on";
        system.Stop();
        EXPECT_FALSE(system.playing());
    }
}

TEST_F(EffectsOfAGame, ParticlesFollowTheirOwnLaws)
{
    smoke.bursts = {{.count = 1}};
    // Without radius and spread the particle starts at the object and flies straight, so its path
    // can be calculated.
    smoke.radius = 0;
    smoke.spread = 0;
    smoke.life = {4, 4};
    smoke.speed = {3, 3};
    smoke.fall = 2;
    smoke.sizes = {1, 3};
    smoke.colors = {{1, 1, 1, 1}, {1, 0, 0, 0}};
    Object& chimney = game.world().Create("chimney");
    chimney.SetPose({5, 0, 0}, {0, 0, 0, 0});
    ParticleSystem& system = AddSmoke(chimney);
    system.firstColor = {0.5f, 1, 1, 1};
    system.Play();
    game.Frame(0.5);
    // The particle is already on its way and must not follow, so its x stays 5.
    chimney.SetPosition({50, 0, 0});
    game.Frame(1.5);
    // After 2 of 4 seconds the particle is halfway: its size lies between 1 and 3 at 2, and its
    // color at (1, 0.5, 0.5, 0.5), which firstColor multiplies to 0.5 throughout.
    const ParticleCloud::Look look = system.cloud().LookOf(smoke, 0, game.clock().exactTime());
    EXPECT_EQ(look.position, (Vector3{5, 3 * 2 - 2 * 2 * 2 / 2, 0})) << "straight up without a rotation";
    EXPECT_FLOAT_EQ(look.size, 2);
    EXPECT_EQ(look.color, (Color{0.5f, 0.5f, 0.5f, 0.5f}));
}

TEST_F(EffectsOfAGame, SmokeLeavesTheGamesChanceAlone)
{
    smoke.rate = 200;
    AddSmoke(game.world().Create("chimney")).Play();
    // Waits as the next answer of the game's random numbers. If the smoke drew from them, it would
    // use up the 12.5 before the check below.
    game.random().Queue(12.5);
    game.Frames(100, 0.02);
    EXPECT_EQ(game.random().Float(10, 20), 12.5f);
}

TEST_F(EffectsOfAGame, ShakesMoveTheCameraForThePictureOnly)
{
    class Walker : public Component
    {
    public:
        // Steps on from the position it finds, so a shake that was not taken back before the next
        // frame would add up in it.
        void EachFrame() override { object().SetLocalPosition(object().localPosition() + Vector3::Right); }
    };
    Camera& camera = game.world().Create("rig").AddChild("camera").Add<Camera>();
    camera.object().Add<Walker>();
    game.rendering().effects().Shake(0.5f, 1);
    game.rendering().effects().Shake(0.5f, 0.5f);
    float farthest = 0;
    for (int i = 1; i <= 60; ++i)
    {
        game.Frame(1.0 / 60);
        // Measures from where the steps alone would have led, which leaves just the shake.
        farthest = std::max(farthest, Distance(camera.object().localPosition(), {float(i), 0, 0}));
    }
    EXPECT_GT(farthest, 0.2f);
    game.Frame(0.1);
    EXPECT_EQ(camera.object().localPosition(), (Vector3{61, 0, 0})) << "where its own steps have led it";
}

TEST_F(EffectsOfAGame, OneCallPlaysEverythingUntilTheLongestHasEnded)
{
    game.world().Create("camera").Add<Camera>();
    smoke.bursts = {{.count = 5}};
    smoke.life = {0.4f, 0.4f};
    Object& original = game.world().CreateTemplate("blast");
    FeedbackPlayer& settings = original.Add<FeedbackPlayer>();
    settings.flashes = {{.color = {1, 1, 1, 0.8f}, .seconds = 1, .reach = 10}};
    AddSmoke(original.AddChild("smoke"));
    // Copies the whole template, smoke included, and gives the player of the copy.
    FeedbackPlayer& player = game.world().Instantiate(Handle<FeedbackPlayer>(settings));
    EXPECT_FALSE(player.playing());

    player.Play({5, 0, 0});
    EXPECT_EQ(player.object().position(), (Vector3{5, 0, 0}));
    // The camera stands at the origin, 5 away with a reach of 10, so half of the alpha 0.8 is
    // left.
    EXPECT_FLOAT_EQ(game.rendering().effects().flash().a, 0.4f) << "half the way to where nobody sees it";
    game.Frame(0.75);
    EXPECT_TRUE(player.playing());
    // The flash is the longest with one second. Started anew at 0.75, it still runs 0.75 later,
    // where the first run would have ended, and is over at 1.25.
    player.Play();
    game.Frame(0.75);
    EXPECT_TRUE(player.playing()) << "from the beginning again";
    game.Frame(0.5);
    EXPECT_FALSE(player.playing());
    EXPECT_EQ(game.rendering().effects().flash().a, 0);
}

TEST_F(EffectsOfAGame, ATrailForgetsItsWayWhenSwitchedOff)
{
    Object& star = game.world().Create("star");
    Trail& trail = star.Add<Trail>();
    // Lies between two steps of 0.1, so rounding can't change the result: the points aged 0, 0.1,
    // 0.2, 0.3 and 0.4 remain, which makes 5.
    trail.seconds = 0.45f;
    for (int i = 0; i < 20; ++i)
    {
        star.SetPosition({float(i), 0, 0});
        game.Frame(0.1);
    }
    EXPECT_EQ(trail.points.size(), 5u);
    EXPECT_EQ(trail.points.back(), star.position());
    trail.SetEnabled(false);
    // A jump while the trail is off must not be joined to the old way, so only the new point is
    // left.
    star.SetPosition({100, 0, 0});
    trail.SetEnabled(true);
    game.Frame(0.1);
    EXPECT_EQ(trail.points.size(), 1u);
}

TEST_F(EffectsOfAGame, NumbersEndByThemselves)
{
    FloatingNumber& numbers = game.world().Create("canvas").Add<FloatingNumber>();
    numbers.life = 1;
    numbers.Spawn({0, 1, 0}, 12).color = {1, 0, 0, 1};
    game.Frame(0.75);
    numbers.Spawn({0, 1, 0}, 13).hasSecondText = true;
    // The first number is now 1.25 seconds old and past its life of 1; the second has had 0.5.
    game.Frame(0.5);
    ASSERT_EQ(numbers.numbers().size(), 1u);
    EXPECT_EQ(numbers.numbers()[0].value, 13);
}

} // namespace
