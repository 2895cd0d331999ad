/*
 * Loads small screens from JSON, drives their animations with fixed frame lengths and compares
 * what happened with a string of events. Build writes the template, starts a game on it and
 * subscribes to the runnable of each child that has one, so that starting, completing and stopping
 * append the child's name and a mark to one shared trace. The tests then advance the game, take
 * the trace and compare positions. Build has to come first, since the game and the screen are null
 * until then.
 */
#include "platform/base/files.h"
#include "platform/game.h"
#include "tests/temporary_folder.h"
#include "ui/tween/groups.h"
#include "ui/tween/players.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

/// Animations from data, and a line of what they tell.
struct Runnables : testing::Test
{
    // Members go in reverse order, so the listeners that write to the trace go before it, and the
    // game before the folder it reads from.
    TemporaryFolder folder;
    std::unique_ptr<Game> game;
    Object* screen = nullptr;
    std::string trace;
    Subscriptions listeners;

    void Build(const std::string& children)
    {
        WriteFileSafely(folder.path() / "templates/Screen.json",
                        R"({"name": "Screen", "components": [{"type": "Canvas"}], "children": [)" + children + "]}");
        game = std::make_unique<Game>(GameOptions{.assets = folder.path()});
        screen = &game->world().Instantiate(*game->assets().FindTemplate("Screen"));
        EXPECT_EQ(game->log().failures(), 0);
        for (int i = 0; i < screen->childCount(); ++i)
        {
            const Handle<AbstractRunnable> runnable = screen->child(i).Find<AbstractRunnable>();
            if (!runnable)
                continue;
            const std::string name = screen->child(i).name();
            // The name is captured by value because the listener outlives this turn of the loop;
            // the mark is a literal, so its pointer stays valid.
            const auto note = [this, name](const char* what) { return [this, name, what] { trace += name + what; }; };
            listeners.Add(runnable->events().onStarted.Subscribe(note("( ")));
            listeners.Add(runnable->events().onComplete.Subscribe(note(") ")));
            listeners.Add(runnable->events().onStopped.Subscribe(note("! ")));
        }
    }
    AbstractRunnable& At(const char* name) const { return *screen->FindChild(name)->Find<AbstractRunnable>(); }
    // Empties the trace as it returns it, so each comparison sees only the events since the one
    // before.
    std::string Taken() { return std::exchange(trace, {}); }
};

constexpr const char* Leaves = R"(
    {"name": "Target"},
    {"name": "A", "components": [{"type": "AniChangeLocalPosition", "element": "../Target", "finishPosition": [4, 0, 0],
        "parameters": {"duration": 1, "easingName": "EaseLinear"}}]},
    {"name": "B", "components": [{"type": "UIAniChangeImageColor", "parameters": {"duration": 1, "delay": 0.5}}]},
    {"name": "C", "components": [{"type": "AniFloatProgress", "parameters": {"duration": 0.5}}]},
    {"name": "Lost", "components": [{"type": "AniChangeLocalPosition"}]},
    {"name": "Empty", "components": [{"type": "AniParallelGroup"}]},
    {"name": "Row", "components": [{"type": "AniSequenceGroup", "animations": ["../Empty", "../A", "../B", "../C"]}]},
    {"name": "All", "components": [{"type": "AniParallelGroup", "animations": ["../A", "../B", "../C"]}]})";

} // namespace

TEST_F(Runnables, OfASequenceFollowEachOther)
{
    Build(Leaves);
    AbstractRunnable& row = At("Row");
    row.SetStartState();
    EXPECT_FALSE(row.InProgress()) << "who only sets it up has not run it";
    row.Run();
    EXPECT_EQ(Taken(), "Empty( Row( Empty) ");
    EXPECT_TRUE(row.InProgress());
    // Half of A's one second has passed, and with linear easing that is half of the way to 4.
    game->Frames(2, 0.25);
    EXPECT_EQ(Taken(), "A( ");
    EXPECT_EQ(screen->FindChild("Target")->localPosition(), Vector3(2, 0, 0));
    row.Stop();
    EXPECT_EQ(Taken(), "Empty! A! B! C! Row! ");
    EXPECT_TRUE(row.InProgress()) << "it was not through";

    row.Run();
    // A takes 1 s and B its delay of 0.5 s plus 1 s, which uses up these 2.5 s exactly; the start
    // of C is told only in the next frames.
    game->Frames(10, 0.25);
    EXPECT_EQ(Taken(), "Empty( Row( Empty) A( A) B( B) ") << "an image that is missing still takes its time";
    EXPECT_FALSE(row.InProgress()) << "the last one has begun";
    game->Frames(3, 0.25);
    EXPECT_EQ(Taken(), "C( C) Row) ");
}

TEST_F(Runnables, OfAParallelGroupEndWithTheLast)
{
    Build(Leaves);
    At("All").Run();
    game->Frames(1, 0.25);
    EXPECT_EQ(Taken(), "A( All( C( ");
    EXPECT_FALSE(At("B").InProgress()) << "it waits out its delay";
    // B's delay and C's duration are both over at 0.5 s, and B stands earlier in the list, so its
    // start is told before C's end.
    game->Frames(6, 0.25);
    EXPECT_EQ(Taken(), "B( C) A) B) All) ");
    EXPECT_FALSE(At("All").InProgress());

    // Without an element to move it neither starts nor stops, and the later frames bring no event
    // either.
    At("Lost").Run();
    At("Lost").Stop();
    game->Frames(6, 0.25);
    EXPECT_EQ(Taken(), "");
}

TEST_F(Runnables, ThatLoopRunOnceHoweverOftenTheyAreStarted)
{
    Build(
        R"({"name": "Turn", "components": [{"type": "AniFloatProgress", "parameters": {"duration": 1, "loopType": "Loop"}}]},
        {"name": "Plays", "components": [{"type": "AniAutoPlayer", "universalAnimation": "../Turn"}]})");
    Object& plays = *screen->FindChild("Plays");
    for (int i = 0; i < 3; ++i)
    {
        plays.SetActive(false);
        plays.SetActive(true);
    }
    // Two frames of 0.5 s make one round of the loop.
    game->Frames(2, 0.5);
    EXPECT_EQ(Taken(), "Turn( Turn) ");
    screen->FindChild("Turn")->Destroy();
    EXPECT_EQ(Taken(), "Turn! ");
}

TEST_F(Runnables, OutOfSightGoStraightToTheirEnd)
{
    Build(Leaves);
    AbstractRunnable& animation = At("A");
    animation.object().SetActive(false);
    AniShorts::RunOrForce(animation);
    EXPECT_EQ(screen->FindChild("Target")->localPosition(), Vector3(4, 0, 0));
    EXPECT_EQ(Taken(), "");
}

TEST_F(Runnables, AnIconPopsUpAndComesBackToItsPlace)
{
    Build(R"({"name": "Icon", "position": [0, 1, 0], "components": [{"type": "AniWorldIcon"}]})");
    Object& icon = *screen->FindChild("Icon");
    // The icon starts at height 1, so the checks expect it 0.2 above that at first, 0.7 above it
    // 1.2 s after the trigger, and 0.2 below it after 2.35 s.
    game->Frames(3, 1);
    EXPECT_NEAR(icon.localPosition().y, 1.2f, 1e-4f);
    icon.Find<AniWorldIcon>()->TriggeredState();
    game->Frames(24, 0.05);
    EXPECT_NEAR(icon.localPosition().y, 1.7f, 1e-3f);
    game->Frames(23, 0.05);
    EXPECT_NEAR(icon.localPosition().y, 0.8f, 0.02f);
}
