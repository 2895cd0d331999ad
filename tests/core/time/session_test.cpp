/*
 * Checks what is counted over a session: timer ticks, play time, days since installation, and
 * requests to pause or to load faster. The fixture steps the game's clock and then the session
 * timer, whose events write into one trace that a test takes and empties. Installation data lives
 * in the game's preferences, so a second provider built on the same game behaves like a restart.
 */
#include "core/start/loading_priority_provider.h"
#include "core/start/memory_observer_provider.h"
#include "core/start/registration_provider.h"
#include "core/time/session_timer_provider.h"
#include "core/time/time_scale_provider.h"
#include "platform/game.h"
#include "platform/services/crash.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

class Sessions : public testing::Test
{
public:
    Sessions()
    {
        _heard.Add(clock.OnSessionTimerTickEvent.Subscribe([this] { trace += "tick "; }));
        _heard.Add(clock.OnSessionTimerHalfMinuteTick.Subscribe([this] { trace += "half "; }));
        _heard.Add(clock.OnSessionMinuteChangedEvent.Subscribe(
            [this](int minutes) { trace += "minute" + std::to_string(minutes) + " "; }));
    }
    void Run(int frames, double seconds)
    {
        for (int i = 0; i < frames; ++i)
        {
            game.Frame(seconds);
            // Called after the game's frame, so that the timer sees the time this frame has added.
            clock.UpdateFrame();
        }
    }
    std::string Taken() { return std::exchange(trace, {}); }

    Game game;
    SessionTimerProvider clock{game.clock()};
    std::string trace;

private:
    // Declared last and so destroyed first, before the trace and the timer that the handlers refer
    // to.
    Subscriptions _heard;
};

TEST_F(Sessions, TickOnUnscaledTimeAndDropTheRest)
{
    game.clock().SetTimeScale(0);
    Run(120, 0.5);
    EXPECT_EQ(Taken(), "tick tick tick half tick tick tick half minute1 ");
    Run(9, 1);
    // The tick stands at 9 s, and this frame takes it to 21. One tick is raised and the other 11 s
    // are dropped, or the next 9 s would bring a second. The half minute keeps its own count: 9 +
    // 12 + 9 = 30.
    Run(1, 12);
    Run(9, 1);
    EXPECT_EQ(Taken(), "tick half ");
}

TEST_F(Sessions, RegisterTheInstallationOnceAndCountItsDays)
{
    // Installed at 23:50, started again at 00:10.
    const std::int64_t evening = Clock::FromLocal({2025, 3, 1, 23, 50, 0});
    game.clock().SetUnixTime(evening);
    const RegistrationProvider first(game);
    EXPECT_EQ(first.GetSessions(), 1);
    EXPECT_EQ(first.GetDayCalendar(), 0);
    EXPECT_EQ(game.preferences().GetText("installation_date"), "3/1/2025 11:50:00 PM");
    game.clock().SetUnixTime(evening + 20 * 60);
    const RegistrationProvider second(game);
    EXPECT_EQ(second.GetSessions(), 2);
    EXPECT_EQ(second.GetId(), first.GetId());
    // Twenty minutes are no full day, but the date has changed, so the two counts differ.
    EXPECT_EQ(second.GetDay(), 0);
    EXPECT_EQ(second.GetDayCalendar(), 1);

    // A date that can't be read yields day 0 and one crash report, and the session is still
    // counted.
    game.preferences().SetText("installation_date", "yesterday");
    const RegistrationProvider third(game);
    EXPECT_EQ(third.GetSessions(), 3);
    EXPECT_EQ(third.GetDay(), 0);
    EXPECT_EQ(game.crash().reports().size(), 1u);
}

TEST_F(Sessions, CountPlaytimeAndItsRecord)
{
    game.preferences().SetInt("playtime_minutes_session_record", 1);
    RegistrationProvider registration(game);
    registration.Initialize(clock);
    registration.AddListeners();
    int records = 0;
    const Subscription heard =
        registration.OnPlaytimeMinutesSessionRecordChangedEvent.Subscribe([&](int) { ++records; });
    // The three minutes are compared with a record of 1: the first only equals it, the second and
    // third beat it, which makes two events.
    Run(3, 60);
    registration.RemoveListeners();
    Run(1, 60);
    EXPECT_EQ(game.preferences().GetInt("playtime_minutes"), 3);
    EXPECT_EQ(game.preferences().GetInt("playtime_minutes_session_record"), 3);
    EXPECT_EQ(records, 2);
}

TEST_F(Sessions, CountedSwitchesActOnTheLastRelease)
{
    TimeScaleProvider time(game.clock());
    int plays = 0;
    const Subscription heard = time.OnPlayEvent.Subscribe([&] { ++plays; });
    time.Pause();
    time.Pause();
    // One Play takes back one of the two pauses, so time still stands.
    time.Play();
    EXPECT_EQ(game.clock().timeScale(), 0);
    time.Play();
    EXPECT_EQ(game.clock().timeScale(), 1);
    time.Play();
    EXPECT_EQ(plays, 2);

    LoadingPriorityProvider loading(game.assets());
    // Nothing is there to release yet, and this call must not be held against later ones: if it
    // were, the two Fast calls and one Performance below would come out even and the priority
    // would already drop.
    loading.Performance();
    loading.Fast();
    loading.Fast();
    loading.Performance();
    EXPECT_EQ(game.assets().priority(), LoadPriority::High);
    loading.Performance();
    EXPECT_EQ(game.assets().priority(), LoadPriority::BelowNormal);

    MemoryObserverProvider memory(game.process());
    int lows = 0;
    const Subscription low = memory.OnLowMemoryEvent.Subscribe([&] { ++lows; });
    memory.AddListeners();
    game.process().RaiseLowMemory();
    game.process().RaiseLowMemory();
    memory.RemoveListeners();
    EXPECT_EQ(lows, 1);
}

} // namespace
