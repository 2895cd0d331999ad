/*
 * Checks that a raised value reaches a registered method once, and that a listener component
 * passes values on only while it is enabled. Destroying the scene has to take both listeners off
 * the channel.
 */
#include "platform/data/channels.h"
#include "platform/game.h"

#include <gtest/gtest.h>

using namespace platform;

namespace
{

TEST(Channels, HearEachListenerOnceAndForwardWhileEnabled)
{
    class Ear : public Component
    {
    public:
        void Hear(int value) { sum += value; }
        int sum = 0;
    };
    Game game;
    IntChannel& channel = game.assets().Add<IntChannel>("Steps");
    Ear& ear = game.world().Create("ear").Add<Ear>();
    channel.Register(&ear, &Ear::Hear);
    // The same object and method again must add nothing; heard twice, the 2 would make a sum of 4.
    channel.Register(&ear, &Ear::Hear);
    channel.Raise(2);
    EXPECT_EQ(ear.sum, 2);

    int forwarded = 0;
    IntChannelListener& listener = game.world().Create("listener").Add<IntChannelListener>();
    listener.SetEnabled(false);
    listener.channel = &channel;
    const Subscription heard = listener.response.Subscribe([&](int value) { forwarded += value; });
    // Raised while the listener is off, so this 1 must be missing from the sum below.
    channel.Raise(1);
    listener.SetEnabled(true);
    channel.Raise(4);
    EXPECT_EQ(forwarded, 4);
    game.world().DestroyScene();
    game.Frame(0);
    channel.Raise(8);
    EXPECT_EQ(forwarded, 4);
    EXPECT_FALSE(channel.OnRaised().HasListeners());
}

} // namespace
