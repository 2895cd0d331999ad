/*
 * Runs tweens frame by frame on a linear ease, so that each expected value can be worked out by
 * hand. `Settings` gives a tween a completion note of its name and the frame number, and `Taken`
 * returns the notes so far. The tests cover what happens when several tweens share a target, how
 * loops keep time, when callbacks run, and how a tween ends with its target or owner. A tween that
 * must not complete is named "never".
 */
#include "platform/game.h"
#include "platform/interface/ui_tweens.h"
#include "platform/sound/audio.h"

#include <gtest/gtest.h>

using namespace platform;

namespace
{

// Notes look like "a@4": tween a completed in frame 4.
class Tweens : public testing::Test
{
public:
    TweenSettings Settings(float duration, float delay, const std::string& name)
    {
        TweenSettings settings;
        settings.duration = duration;
        settings.delay = delay;
        settings.ease = Ease::Linear;
        settings.onComplete = [this, name] { trace += name + "@" + std::to_string(game.clock().frame()) + " "; };
        return settings;
    }
    std::string Taken() { return std::exchange(trace, {}); }

    Game game;
    Object& object = game.world().Create("object");
    std::string trace;
};

TEST_F(Tweens, ReplaceEachOtherWhenTheyBeginNotWhenTheyAreMade)
{
    // As the wanted alarm does: three moves queued on one target, each beginning where the last one ended.
    const Tween first = game.tweens().LocalPosition(object, {1, 0, 0}, Settings(1, 0, "a"));
    const Tween second = game.tweens().LocalPosition(object, {3, 0, 0}, Settings(1, 1, "b"));
    const Tween third = game.tweens().Position(object, {3, 5, 0}, Settings(1, 1.5f, "c"));
    EXPECT_EQ(first.status(), TweenStatus::Running);
    EXPECT_EQ(second.status(), TweenStatus::Delayed);
    game.Frames(5, 0.25);
    // The second move begins at 1 s from where the first ended, x = 1, and a quarter of the way to
    // 3 is 1.5. Had it taken its start when it was made, it would have begun at 0.
    EXPECT_EQ(object.localPosition(), Vector3(1.5f, 0, 0));
    game.Frames(1, 0.25);
    // At 1.5 s the third begins and cancels the second, so "b" is missing from the notes.
    // `Position` and `LocalPosition` thus compete for one target.
    EXPECT_EQ(second.status(), TweenStatus::Canceled);
    game.Frames(4, 0.25);
    EXPECT_EQ(object.localPosition(), Vector3(3, 5, 0));
    EXPECT_EQ(third.status(), TweenStatus::Finished);
    EXPECT_EQ(Taken(), "a@4 c@10 ");
}

TEST_F(Tweens, LoopWithoutDriftAndCompleteAtMostOnceAFrame)
{
    TweenSettings loop = Settings(12, 0, "turn");
    loop.loop = TweenLoop::Loop;
    game.tweens().Timer(loop);
    // 36 seconds in steps of 0.1, which has no exact binary form: three rounds of 12 s must still
    // end on frames 120, 240 and 360.
    game.Frames(360, 0.1);
    EXPECT_EQ(Taken(), "turn@120 turn@240 turn@360 ");

    TweenSettings swing = Settings(1, 0, "leg");
    swing.loop = TweenLoop::PingPong;
    float value = 0;
    Tween tween = game.tweens().Value(0.0f, 4.0f, swing, [&](float step) { value = step; });
    game.Frame(0.75);
    EXPECT_FLOAT_EQ(value, 3);
    // At 1.5 s the swing is halfway back from 4 to 0. The turn above is still running but not due
    // before 48 s, so it adds no note.
    game.Frame(0.75);
    EXPECT_FLOAT_EQ(value, 2);
    tween.Stop();
    game.Frame(3);
    EXPECT_FLOAT_EQ(value, 2);
    EXPECT_EQ(Taken(), "leg@362 ");
}

TEST_F(Tweens, RunTheirCallbacksInTheirPhaseOnly)
{
    // Declared ahead because the step callback below captures it by reference. That works since
    // making a tween calls nothing; even one of zero duration waits for the next frame.
    Tween tween;
    TweenSettings settings = Settings(0, 0, "done");
    settings.onStart = [&] { trace += "start "; };
    tween = game.tweens().LocalScale(object, {2, 2, 2}, settings);
    EXPECT_EQ(Taken(), "");
    game.Frame(0);
    EXPECT_EQ(Taken(), "start done@1 ");
    EXPECT_EQ(object.localScale(), Vector3(2, 2, 2));

    // Stopped from its own step, it completes no more.
    settings = Settings(1, 0, "never");
    settings.onStep = [&] { tween.Stop(); };
    tween = game.tweens().Timer(settings);
    game.Frames(3, 1);
    EXPECT_EQ(tween.status(), TweenStatus::Stopped);

    // Except for those that are finished by hand: what follows at once must not be undone a frame later.
    tween = game.tweens().LocalScale(object, {3, 3, 3}, Settings(100, 5, "finished"));
    // Still in its delay of 5 s, it jumps to its end value and completes within this call, in
    // frame 4. The frame after must neither write the scale nor complete it again.
    tween.Finish();
    EXPECT_EQ(object.localScale(), Vector3(3, 3, 3));
    EXPECT_EQ(Taken(), "finished@4 ");
    game.Frame(0);
    EXPECT_EQ(Taken(), "");
}

TEST_F(Tweens, OfOneColourReplaceEachOtherWhenTheyBegin)
{
    game.assets();
    Label& label = game.world().Create("Canvas").AddChild("Label").Add<Label>();
    label.SetColor({1, 1, 1, 1});
    TweenColor(label, {1, 0, 0, 1}, Settings(1, 0, "never"));
    TweenColor(label, {0, 0, 1, 1}, Settings(1, 0.5f, "blue"));
    game.Frames(2, 0.25);
    EXPECT_NEAR(label.color().g, 0.5f, 1e-5f);
    game.Frames(2, 0.25);
    // Blue begins at 0.5 s from the colour reached by then, (1, 0.5, 0.5). Halfway to (0, 0, 1)
    // that gives red 0.5 and green 0.25.
    EXPECT_NEAR(label.color().r, 0.5f, 1e-5f);
    EXPECT_NEAR(label.color().g, 0.25f, 1e-5f);
    game.Frames(4, 0.25);
    EXPECT_EQ(Taken(), "blue@6 ");
}

TEST_F(Tweens, ATurnGoesOnFromThePoseThatItHasReached)
{
    Object& child = object.AddChild("child");
    TweenSettings loop = Settings(1, 0, "");
    loop.loop = TweenLoop::Loop;
    game.tweens().RotateBy(child, {0, 90, 0}, loop);
    game.Frames(5, 0.25);
    object.SetLocalEulerAngles({0, 90, 0});
    game.Frames(5, 0.25);
    // 2.5 s at 90 degrees a second make 225. The parent's turn in between must not enter the
    // child's local angle.
    EXPECT_NEAR(child.localEulerAngles().y, 225, 0.01f);
}

TEST_F(Tweens, OfAVolumeAllGoOnAndTheNewestIsHeard)
{
    AudioSource& source = object.Add<AudioSource>();
    game.tweens().Volume(source, 0, Settings(2, 0, "out"));
    game.Frame(1);
    game.tweens().Volume(source, 1, Settings(1, 0, "in"));
    game.Frame(0.5);
    // Fading out has reached 0.5 when fading in begins there, so half of the new fade is 0.75; the
    // old one alone would be at 0.25. Unlike moves, both run to their end and both complete.
    EXPECT_FLOAT_EQ(source.volume, 0.75f);
    game.Frame(0.5);
    EXPECT_FLOAT_EQ(source.volume, 1);
    EXPECT_EQ(Taken(), "out@3 in@3 ");
}

TEST_F(Tweens, ShakeAboutAGivenPlace)
{
    object.SetLocalPosition({5, 5, 5});
    game.tweens().Shake(object, {0.2f, 0, 0.2f}, Settings(1, 0, "shaken"), Vector3::Zero);
    game.Frame(0.5);
    // The shake is centred on the given origin, not on (5, 5, 5). With 0.2 at most on x and z, the
    // offset is no longer than about 0.283.
    EXPECT_LT(Length(object.localPosition()), 0.3f);
    EXPECT_GT(Length(object.localPosition()), 0);
    game.Frame(0.5);
    EXPECT_EQ(object.localPosition(), Vector3::Zero);
}

TEST_F(Tweens, EndInSilenceWithTheirTargetOrOwner)
{
    object.SetActive(false);
    const Tween moves = game.tweens().LocalPosition(object, {4, 0, 0}, Settings(4, 0, "never"));
    TweenSettings owned = Settings(1, 0, "never");
    owned.owner = object.life();
    game.tweens().Timer(owned);
    game.Frame(0.5);
    // An inactive object is still moved: an eighth of 4 s covers an eighth of the way to 4.
    EXPECT_EQ(object.localPosition(), Vector3(0.5f, 0, 0));
    object.Destroy();
    game.Frame(4);
    EXPECT_EQ(moves.status(), TweenStatus::Canceled);
    EXPECT_EQ(Taken(), "");
}

TEST(Ease, EndsWhereItsCurveSays)
{
    // Goes through the reflected constants, so a newly added curve is tested without a change
    // here. Wobble is the exception that returns to 0.
    for (const Constant& curve : TypeOf<Ease>().constants)
    {
        EXPECT_NEAR(Evaluate(Ease(curve.value), 0), 0, 1e-6) << curve.name;
        EXPECT_NEAR(Evaluate(Ease(curve.value), 1), Ease(curve.value) == Ease::Wobble ? 0 : 1, 1e-6) << curve.name;
    }
    EXPECT_FLOAT_EQ(Evaluate(Ease::InOutStrong, 0.25f), 0.03125f);
    // This curve first swings below its start, so results must not be clamped to the range from 0
    // to 1.
    EXPECT_LT(Evaluate(Ease::InBack, 0.3f), 0);
}

} // namespace
