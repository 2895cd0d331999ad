/*
 * Checks what a raise does when listeners come, go or throw, or the event dies, while it is
 * running. Listeners write to a string, so that the order of calls can be compared as one text.
 */
#include "platform/base/events.h"

#include <gtest/gtest.h>

#include <optional>
#include <stdexcept>

using namespace platform;

namespace
{

struct Recorder
{
    std::string heard;
    OwnLife ownLife;

    const Life& life() const { return ownLife; }
    void Hear(int value) { heard += std::to_string(value); }
};

TEST(Events, WalkTheListAsItStoodWhenTheRaiseBegan)
{
    Event<int> event;
    std::string trace;
    std::optional<Subscription> second;
    std::vector<Subscription> late;
    int depth = 0;
    const auto first = event.Subscribe([&](int value) {
        trace += "a";
        second.reset();
        if (depth++ == 0)
        {
            late.push_back(event.Subscribe([&](int) { trace += "d"; }));
            event.Raise(value); // A raise of its own: hears "d" already.
            trace += "|";
        }
    });
    second = event.Subscribe([&](int) { trace += "b"; });
    const auto third = event.Subscribe([&](int) { trace += "c"; });
    event.Raise(1);
    // The inner raise gives "acd", as "b" was dropped and "d" just joined. The outer one goes on
    // with "c" alone: "d" came after it began.
    EXPECT_EQ(trace, "aacd|c");
}

TEST(Events, OutliveTheirOwnerUntilTheRaiseIsOver)
{
    auto event = std::make_unique<Event<>>();
    std::string trace;
    const auto first = event->Subscribe([&] { event.reset(); });
    const auto second = event->Subscribe([&] { trace += "heard"; });
    event->Raise();
    EXPECT_EQ(trace, "heard");
}

TEST(Events, RemovalTakesTheLatestEntryAndDeadListenersDropOut)
{
    Event<int> event;
    Recorder stays;
    event.Add(&stays, &Recorder::Hear);
    event.Add(&stays, &Recorder::Hear);
    // Takes away one of two equal entries, so "1" and "2" below are each heard once.
    event.Remove(&stays, &Recorder::Hear);
    {
        Recorder goes;
        event.Add(&goes, &Recorder::Hear);
        event.Raise(1);
        EXPECT_EQ(goes.heard, "1");
    }
    // The second recorder died without Remove; its entry must be skipped.
    event.Raise(2);
    EXPECT_EQ(stays.heard, "12");
    event.Remove(&stays, &Recorder::Hear);
    // Nothing is left to remove here, and the call must do no harm.
    event.Remove(&stays, &Recorder::Hear);
    EXPECT_FALSE(event.HasListeners());
}

TEST(Events, AnExceptionStopsTheRestAndReachesTheRaiser)
{
    Event<> event;
    bool restCalled = false;
    const auto first = event.Subscribe([] { throw std::runtime_error("broken"); });
    const auto second = event.Subscribe([&] { restCalled = true; });
    EXPECT_THROW(event.Raise(), std::runtime_error);
    EXPECT_FALSE(restCalled);
}

} // namespace
