/*
 * Checks the repeating worker, the saved timers and daily counters, the badge counters and the
 * event hub. Time moves through the game's frames or by setting its clock, and timers and counters
 * report what has run out when their update methods are called. The timer provider sends its news
 * through the hub, where the fixture's handlers write it into a trace in order of arrival. Timers
 * and counters live in a storage that can be loaded again to play a restart.
 */
#include "core/saving/records.h"
#include "core/saving/storage.h"
#include "core/services/counters_provider.h"
#include "core/time/timer_provider.h"
#include "flow/event_machine.h"
#include "platform/game.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

// Adds nothing to a component; it gives the worker an owner whose object can be destroyed.
class Host : public Component
{
};

class Workers : public testing::Test
{
public:
    Workers()
    {
        settings.enabled = true;
        settings.rate = 2;
    }
    std::string Taken() { return std::exchange(trace, {}); }
    std::string Frame() { return std::to_string(game.clock().frame()) + " "; }

    Game game;
    Host& host = game.world().Create("root").Add<Host>();
    WorkerSettings settings;
    std::string trace;
};

TEST_F(Workers, ProcessEveryRateAndAFrameForAnEmptyStep)
{
    Worker worker(host, settings);
    worker.SetProcessCallback([&] { trace += Frame(); });
    worker.Start();
    game.Frames(30, 0.25);
    // The rate of 2 s takes 8 frames of 0.25 s, yet the steps are 10 frames apart: a round costs
    // two frames beyond the wait.
    EXPECT_EQ(Taken(), "10 20 30 ");
    worker.Stop();
    worker.Start();
    game.Frames(4, 0.25);
    game.clock().SetTimeScale(0);
    // These 20 frames pass with time stopped and don't count towards the wait. The restart at
    // frame 30 needs 10 running frames, 4 before the stop and 6 after it, which leads to frame 60.
    game.Frames(20, 0.25);
    game.clock().SetTimeScale(1);
    game.Frames(7, 0.25);
    EXPECT_EQ(Taken(), "60 ");
    host.object().Destroy();
    worker.Stop();
    // With its host destroyed the worker accepts both calls but does not become active again.
    worker.Start();
    EXPECT_FALSE(worker.IsActive());
}

TEST_F(Workers, MayStopAndStartInsideTheirOwnStep)
{
    Worker worker(host, settings);
    int starts = 0;
    worker.SetStartedCallback([&] { ++starts; });
    worker.SetProcessCallback([&]() -> Routine {
        trace += "p ";
        // Restarts on the first run only; without this condition each step would start the worker
        // anew.
        if (starts == 1)
        {
            // The step's own coroutine is still running here, so it has to outlive the loop that
            // Stop ends.
            worker.Stop();
            worker.Start();
        }
        co_return;
    });
    worker.Start();
    game.Frames(40, 0.25);
    EXPECT_EQ(starts, 2);
    // Four steps in 40 frames mean that one loop is running; an old loop left beside the new one
    // would add more.
    EXPECT_EQ(Taken(), "p p p p ");
}

class Timers : public testing::Test
{
public:
    Timers()
    {
        game.clock().SetUnixTime(Clock::FromLocal({2025, 3, 1, 23, 59, 0}));
        _heard.Add(hub.OnTimerStopped.Subscribe([this](std::string id) { trace += "stop " + id + " "; }));
        _heard.Add(hub.OnTimerUpdated.Subscribe(
            [this](std::string id, std::int64_t left) { trace += id + std::to_string(left) + " "; }));
        _heard.Add(hub.OnTimerCounterRemoved.Subscribe(
            [this](std::string id, bool isMax) { trace += "gone " + id + (isMax ? "! " : " "); }));
    }
    std::string Taken() { return std::exchange(trace, {}); }

    Game game;
    EventsSettings events;
    // The hub, data and storage come before the provider because it is built from references to
    // them.
    EventMachine hub{game, events};
    TimerServiceData data;
    Storage<TimerStorage> storage{game, "timer.storage"};
    TimerProvider timers{game, storage, data, hub};
    std::string trace;

private:
    Subscriptions _heard;
};

TEST_F(Timers, RunOnAcrossRestartsAndBearListenersThatChangeThem)
{
    timers.StartTimer("a", 60);
    timers.StartTimer("b", 100);
    game.Frame(10);
    // Starting a running timer replaces its end: "a" now ends 70 s after the start and shows 60 s
    // left, and no second record appears.
    timers.StartTimer("a", 60);
    EXPECT_EQ(storage.GetData()->timers.count(), 2);
    // Changes the set of timers while UpdateTimers is going through it. The stopped "b" gets no
    // update afterwards, and the new "c" has to wait for the next call.
    const Subscription heard = hub.OnTimerUpdated.Subscribe([this](std::string id, std::int64_t) {
        if (id == "a")
            timers.StopTimer("b");
        timers.StartTimer("c", 5);
    });
    timers.UpdateTimers();
    EXPECT_EQ(Taken(), "a60 stop b ");
    // Reads the timers back as a restart would. By 70 s both "a" and "c", due at 15 s, have run
    // out, while "b" stays gone, so its removal was saved too.
    storage.Load();
    game.Frame(60);
    timers.UpdateTimers();
    EXPECT_EQ(Taken(), "stop a stop c ");
    EXPECT_EQ(timers.GetRemainingTime("a"), 0);
    // From a damaged record.
    storage.GetData()->timers["z"].finishTimestamp = std::numeric_limits<std::int64_t>::min();
    timers.UpdateTimers();
    EXPECT_EQ(Taken(), "stop z ");
}

TEST_F(Timers, CountersLiveUntilMidnight)
{
    for (int i = 0; i < 4; ++i)
        timers.IncrementCounter("p", 3);
    // A limit of 0 means none, so "q" leaves without the mark that "p" gets for having reached its
    // limit of 3.
    timers.IncrementCounter("q", 0);
    // The remainder isn't held at zero: 3 allowed minus 4 counted is -1.
    EXPECT_EQ(timers.GetRemainingCounter("p", 3), -1);
    timers.UpdateCounters();
    EXPECT_EQ(Taken(), "");
    // Two minutes on from 23:59 it is the next day, and the counters of the day before are
    // removed.
    game.Frame(120);
    timers.UpdateCounters();
    EXPECT_EQ(Taken(), "gone p! gone q ");
    EXPECT_EQ(timers.GetCounter("p"), 0);
}

TEST_F(Timers, HoldNobodyUpOnceAClockIsNoLongerFarAhead)
{
    const std::int64_t today = game.clock().unixTime();
    for (const auto& [ahead, isKept] : {std::pair(13 * 3600, true), {365 * 86400, false}})
    {
        game.clock().SetUnixTime(today + ahead);
        timers.StartTimer("a", 60);
        timers.IncrementCounter("p", 1);
        game.clock().SetUnixTime(today);
        // Asked before UpdateTimers runs, so the query itself must already disregard a timer set a
        // year ahead. With 13 hours the timer stays and has that much longer to go.
        EXPECT_EQ(timers.GetRemainingTime("a") > 0, isKept);
        timers.UpdateTimers();
        timers.UpdateCounters();
        EXPECT_EQ(storage.GetData()->timers.Contains("a"), isKept);
        EXPECT_EQ(timers.GetCounter("p"), isKept);
        // Clears the counter, so that the second round doesn't start with the count of the first.
        timers.RemoveCounter("p");
    }
}

TEST(Counters, ShowBadgesUntilThePlayerLooks)
{
    Game game;
    Storage<NotificationsCountersStorage> storage(game, "counters.storage");
    CountersProvider counters(storage);
    const auto make = [&](const char* name) -> CounterWidget& {
        Object& object = game.world().Create(name);
        CounterWidget& widget = object.Add<CounterWidget>();
        widget.counterText = object.Add<Label>();
        return widget;
    };
    CounterWidget& total = make("total");
    CounterWidget& shop = make("shop");
    CounterWidget& one = make("one");
    // An empty list of ids makes the widget count everything: 1 + 2 = 3 below.
    counters.CreateCounter(total, std::vector<std::string>());
    counters.CreatePrefixCounter(shop, "Shop");
    counters.CreateCounter(one, "quests.cnt");
    EXPECT_FALSE(total.object().active());
    counters.IncrementCounter("quests.cnt", 1);
    counters.IncrementCounter("Shop.Weapons.Pistols", 2);
    EXPECT_EQ(total.counterText->text(), "3");
    EXPECT_EQ(shop.counterText->text(), "2");
    EXPECT_TRUE(shop.object().active());
    // Matches the last part of the dotted id, which clears "Shop.Weapons.Pistols" and hides the
    // badge whose sum falls to zero.
    counters.WatchByLastId("Pistols");
    EXPECT_FALSE(shop.object().active());
    EXPECT_EQ(one.counterText->text(), "1");
    int changes = 0;
    const Subscription heard = counters.OnTotalChangedEvent.Subscribe([&](int) { ++changes; });
    // This counter is already at zero, so no change of the total is announced.
    counters.WatchCounter("Shop.Weapons.Pistols");
    EXPECT_EQ(changes, 0);
    one.object().Destroy();
    // The widget of this counter has just been destroyed, and clearing the counter must still
    // work.
    counters.WatchCounter("quests.cnt");
    EXPECT_EQ(counters.GetTotalCount(), 0);
}

TEST(EventHub, NamesControlClicksAndLooksNoticesUp)
{
    Game game({.assets = ASSETS_FOLDER});
    EventsSettings settings;
    // The success channel is left unset, so the success notice at the end is dropped and adds
    // nothing to the trace.
    settings.onFailNotifyEvent = &game.assets().Add<NoticeChannel>("Fail");
    EventMachine hub(game, settings);
    std::string trace;
    const auto write = [&](const Phrase& text) { trace += text.text() + "|"; };
    const Subscription clicks = hub.OnButtonClicked.Subscribe(write);
    const Subscription notices = hub.OnFailNotify().Subscribe(write);
    hub.FireControlClick("jump");
    hub.FireButtonClick("play");
    game.localisation().SetLanguage(Language::English);
    hub.FireNotEnoughMoney();
    game.localisation().SetLanguage(Language::Spanish);
    hub.FireNotEnoughMoney();
    hub.FireSuccessNotify("lost without a channel");
    EXPECT_EQ(trace, "control_jump|play|Not enough money|No tienes suficiente dinero|");
}

} // namespace
