/*
 * Checks when posted steps and coroutines go on, measured against frames that the test runs by
 * hand. The dispatcher tests read a trace of letters after each frame. The task tests end a
 * `TaskSource`, or let a frame pass, and then look at the result, the error or the log.
 */
#include "platform/game.h"

#include <gtest/gtest.h>

#include <thread>

using namespace platform;

namespace
{

TEST(Dispatcher, RunsEachStepOnALaterFrameInOrder)
{
    Game game;
    std::string trace;
    game.dispatcher().Post([&] {
        trace += "a";
        // Posted while the queue is being run, so it waits for the next frame, after "b".
        game.dispatcher().Post([&] { trace += "c"; });
    });
    // The join makes the order certain: "b" is posted from another thread, but after "a" and
    // before the first frame.
    std::thread([&] { game.dispatcher().Post([&] { trace += "b"; }); }).join();
    game.dispatcher().PostDelayed([&] { trace += "d"; }, 1);
    EXPECT_EQ(trace, "");
    game.Frame(0.5);
    EXPECT_EQ(trace, "ab");
    // The delay counts scaled time: 0.5 s, then 5 s at scale 0, then 0.5 s make the 1 s that "d"
    // waits for.
    game.clock().SetTimeScale(0);
    game.Frame(5);
    EXPECT_EQ(trace, "abc");
    game.clock().SetTimeScale(1);
    game.Frame(0.5);
    EXPECT_EQ(trace, "abcd");
}

TEST(Tasks, GoOnInsideTheResumeThatEndsWhatTheyAwait)
{
    Game game;
    std::string trace;
    const TaskSource<int> answer;
    // `co_await` binds tighter than `+`, so 4 becomes 5. The second `ask` finds the source already
    // completed and goes straight on.
    const auto ask = [&]() -> Task<int> { co_return co_await answer.task() + 1; };
    const auto show = [&]() -> Task<> {
        trace += "asks ";
        trace += std::to_string(co_await ask()) + " ";
        trace += std::to_string(co_await ask()) + " ";
    };
    const Task<> shown = show();
    EXPECT_EQ(trace, "asks ");
    answer.Complete(4);
    EXPECT_EQ(trace, "asks 5 5 ");
    EXPECT_TRUE(shown.ended());
}

TEST(Tasks, GiveErrorsToWhoAwaitsThemElseToTheLog)
{
    Game game;
    // A coroutine lambda reads its captures from the closure, so the closure needs a name that
    // outlives the task.
    const auto failing = [&]() -> Task<> {
        co_await game.tasks().NextFrame();
        throw std::runtime_error("broken");
    };
    bool caught = false;
    const auto catching = [&]() -> Task<> {
        try
        {
            co_await failing();
        }
        catch (const std::runtime_error&)
        {
            caught = true;
        }
    };
    game.tasks().Watch(catching());
    game.Frame(0);
    EXPECT_TRUE(caught);
    EXPECT_EQ(game.log().failures(), 0);
    const Task<> polled = failing();
    // Nobody awaits this one, so the watcher reports its error, and the task can still be asked
    // for its state.
    game.tasks().Watch(polled);
    game.Frame(0);
    EXPECT_TRUE(polled.failed());
    EXPECT_TRUE(game.log().Has(LogKind::Uncaught, "broken"));
}

TEST(Tasks, OfAnObjectEndWithItInSilence)
{
    class Loader : public Component
    {
    public:
        Task<> Load(Game& game, bool& arrived)
        {
            co_await game.tasks().Delay(1);
            arrived = true;
        }
    };
    Game game;
    Loader& loader = game.world().Create("loader").Add<Loader>();
    bool arrived = false;
    game.tasks().Watch(loader.Load(game, arrived));
    loader.object().Destroy();
    // Three seconds pass the delay of one, yet the rest of `Load` must not run on a destroyed
    // loader.
    game.Frames(3, 1);
    EXPECT_FALSE(arrived);
    EXPECT_EQ(game.log().failures(), 0);
}

TEST(Tasks, WaitForAllOrForTheFirst)
{
    Game game;
    const TaskSource<> first;
    const TaskSource<> second;
    const Task<> all = Tasks::All({first.task(), second.task()});
    const Task<int> any = Tasks::Any({first.task(), second.task()});
    // A failure also counts as an end: `Any` gives the index 1 of the second task, while `All`
    // waits for the first before it fails.
    second.Fail(std::make_exception_ptr(std::runtime_error("broken")));
    EXPECT_EQ(any.result(), 1);
    EXPECT_FALSE(all.ended());
    first.Complete();
    EXPECT_TRUE(all.failed());
}

} // namespace
