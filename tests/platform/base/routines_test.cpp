/*
 * Checks when routines on a host component resume, how they nest, and what ends them. The tests
 * step the game frame by frame with chosen frame times, and the routines write to a trace that is
 * compared as text.
 */
#include "platform/game.h"

#include <gtest/gtest.h>

using namespace platform;

namespace
{

class Host : public Component
{
};

class Routines : public testing::Test
{
public:
    Host& MakeHost() { return game.world().Create("host").Add<Host>(); }
    // Empties the trace as it hands it over, so each check sees only what came since the last one.
    std::string Taken() { return std::exchange(trace, {}); }

    /// Repeats a wait and writes the frame of every resumption.
    Routine Repeat(Wait wait, int times)
    {
        for (int i = 0; i < times; ++i)
        {
            co_await wait;
            trace += std::to_string(game.clock().frame()) + " ";
        }
    }

    Game game;
    std::string trace;
};

TEST_F(Routines, CountTheirWaitsInFramesAndGameTime)
{
    Host& host = MakeHost();
    const Wait shared = Seconds(0.5f);
    host.StartRoutine(Repeat(shared, 3));
    game.Frames(1, 0.25);
    host.StartRoutine(Repeat(shared, 1));
    game.Frames(5, 0.25);
    // The first routine waits two frames each time: 2, 4, 6. The other began after frame 1 and
    // resumes at 3, so a shared wait is counted separately by each user.
    EXPECT_EQ(Taken(), "2 3 4 6 ");

    // Even a wait of no time lasts until the next frame.
    host.StartRoutine(Repeat(Seconds(0), 1));
    host.StartRoutine(Repeat(NextFrame(), 1));
    EXPECT_EQ(Taken(), "");
    game.Frame(0.25);
    EXPECT_EQ(Taken(), "7 7 ");

    // Summed frame times meet a wait of 0.1 s, a hair over a tenth in single precision.
    host.StartRoutine(Repeat(Seconds(0.1f), 1));
    game.Frames(6, 1.0 / 60);
    EXPECT_EQ(Taken(), "13 ");

    game.clock().SetTimeScale(0);
    host.StartRoutine(Repeat(Seconds(0.25f), 1));
    host.StartRoutine(Repeat(PhysicsStep(), 1));
    host.StartRoutine(Repeat(NextFrame(), 1));
    game.Frames(10, 0.25);
    // With time standing still only the wait for a frame ends; those for seconds and for physics
    // stay.
    EXPECT_EQ(Taken(), "14 ");
}

TEST_F(Routines, ResumeInStartOrderAndNestWithoutCost)
{
    Host& host = MakeHost();
    const auto write = [&](std::string text) { trace += text; };
    const auto quick = [&]() -> Routine {
        write("quick ");
        co_return;
    };
    const auto slow = [&]() -> Routine {
        co_await NextFrame();
        write("slow ");
    };
    const auto outer = [&](std::string name) -> Routine {
        co_await quick();
        co_await slow();
        write(name + " ");
    };
    const RoutineHandle first = host.StartRoutine(outer("first"));
    const auto follower = [&]() -> Routine {
        co_await first;
        write("follower ");
    };
    host.StartRoutine(follower());
    host.StartRoutine(outer("second"));
    // The quick routine never waits, so the outer one passes it within StartRoutine, before any
    // frame.
    EXPECT_EQ(Taken(), "quick quick ");
    game.Frame(0);
    // A finished routine resumes whoever awaits it at once. The follower thus writes straight
    // after "first", ahead of the second routine.
    EXPECT_EQ(Taken(), "slow first follower slow second ");
}

TEST_F(Routines, EndByHandleByHostAndByException)
{
    struct Local
    {
        std::string& trace;
        // Writes when the routine's frame is destroyed, which shows that stopping the outer
        // routine also frees the inner one.
        ~Local() { trace += "freed "; }
    };
    Host& host = MakeHost();
    const auto inner = [&]() -> Routine {
        const Local local{trace};
        co_await Seconds(100);
    };
    const auto outer = [&]() -> Routine { co_await inner(); };
    RoutineHandle handle = host.StartRoutine(outer());
    handle.Stop();
    // Stopping twice must change nothing: "freed" is written once.
    handle.Stop();
    EXPECT_EQ(Taken(), "freed ");

    const RoutineHandle hosted = host.StartRoutine(outer());
    // Disabling the component leaves its routines running; only the inactive object ends them.
    host.SetEnabled(false);
    EXPECT_TRUE(hosted.running());
    host.object().SetActive(false);
    EXPECT_FALSE(hosted.running());
    EXPECT_EQ(Taken(), "freed ");
    EXPECT_FALSE(host.StartRoutine(outer()).running());
    // Throws away whatever the refused start has written.
    Taken();
    host.object().SetActive(true);

    const auto failing = []() -> Routine {
        co_await NextFrame();
        throw std::runtime_error("broken");
    };
    const auto waiting = [&]() -> Routine {
        co_await failing();
        trace += "goes on ";
    };
    host.StartRoutine(waiting());
    game.Frame(0);
    // The inner exception goes to the log, and the routine that awaited it carries on.
    EXPECT_EQ(Taken(), "goes on ");
    EXPECT_TRUE(game.log().Has(LogKind::Uncaught, "broken"));
}

TEST_F(Routines, WhoStopsAndRestartsItselfRunsOnlyToItsNextWait)
{
    Host& host = MakeHost();
    RoutineHandle handle;
    int restarts = 0;
    std::function<Routine()> work = [&]() -> Routine {
        for (;;)
        {
            co_await NextFrame();
            trace += "work ";
            if (restarts++ == 0)
            {
                // Stopping itself does not cut the routine off at once: it still writes "rest" and
                // ends at its next wait. From then on only the new one works, once a frame.
                handle.Stop();
                handle = host.StartRoutine(work());
                trace += "rest ";
            }
        }
    };
    handle = host.StartRoutine(work());
    game.Frames(3, 0);
    EXPECT_EQ(Taken(), "work rest work work ");
}

} // namespace
