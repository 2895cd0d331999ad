/*
 * Opens the vote screen through the provider, moves the clock and presses its buttons, then
 * compares the texts shown and the counts kept. The fixture's two listeners append to one string,
 * so a test can check which events came and in what order. Growth with time is tried at the
 * provider and on the screen, rewarded voting across a change of scene.
 */
#include "core/adverts/consent_provider.h"
#include "platform/services/adverts.h"
#include "progression/vote/vote_provider.h"
#include "progression/vote/vote_screen.h"
#include "tests/progression/services.h"

using namespace game;

namespace
{

// The listeners write into said through this, so said is declared before _listeners and outlives
// them.
struct Votes : Services
{
    Votes()
    {
        const auto note = [this](std::string what) {
            return [this, what](const std::string& id, int count, int clicks) {
                said += Format("{0} {1} {2} {3};", what, id, count, clicks);
            };
        };
        _listeners.Add(votes.OnVoteMakeEvent.Subscribe(note("vote")));
        _listeners.Add(votes.OnVoteCloseEvent.Subscribe(note("close")));
    }
    VoteScreenView& Show()
    {
        // Takes the first screen in the world, so an earlier one has to be gone before the next
        // call.
        votes.Show(event, "test");
        return *game.world().FindAll<VoteScreenView>().at(0);
    }

    VoteProvider& votes = services.voteProvider();
    VoteEventData& event = game.assets().Get<VoteEventData>("ZombieVote");
    std::string said;

private:
    Subscriptions _listeners;
};

} // namespace

TEST_F(Votes, GrowWithTime)
{
    {
        const VoteScreenView& screen = Show();
        EXPECT_EQ(screen.currentVotesText->text(), "0");
        // The text starts at 0 and counts up; 2.5 seconds are enough for it to arrive.
        game.Frames(25, 0.1);
        EXPECT_EQ(screen.currentVotesText->text(), "12000");
        EXPECT_EQ(screen.filledPercentsText->text(), "Filled to 24.000%");
        EXPECT_EQ(screen.remainingTimeText->text(), "07d 00h 00m left");
        screen.closeButton->onClick.Raise();
    }
    game.Frame(0.1);
    EXPECT_EQ(said, "close zombie 0 0;");
    const struct
    {
        int days;
        const char* votes;
        const char* filled;
        bool isOpen;
    } Cases[] = {{1, "16320", "Filled to 32.640%", true},
                 {8, "42240", "Filled to 84.480%", false},
                 {-1, "12000", "Filled to 24.000%", true}};
    for (const auto& expected : Cases)
    {
        game.clock().SetUnixTime(Noon + expected.days * 86400);
        const VoteScreenView& screen = Show();
        game.Frames(25, 0.1);
        EXPECT_EQ(screen.currentVotesText->text(), expected.votes);
        EXPECT_EQ(screen.filledPercentsText->text(), expected.filled);
        EXPECT_EQ(screen.voteButton->interactable(), expected.isOpen);
        votes.Dispose();
        game.Frame(0.1);
    }
    event.incrementPerSecond = 0.5f;
    event.startValue = 0;
    // 5 * 0.5 = 2.5 gives 2, while 7 * 0.5 = 3.5 gives 4.
    for (const auto& [seconds, count] : {std::pair(5, 2), std::pair(7, 4)})
    {
        game.clock().SetUnixTime(Noon + seconds);
        EXPECT_EQ(votes.GetCurrentVotes("zombie"), count) << "halves go to the even neighbour";
    }
    event.incrementPerSecond = 1e9f;
    game.clock().SetUnixTime(Noon + 86400);
    // 1e9 * 86400 is far beyond an int, so the count stops at the largest one; an unknown id
    // counts 0.
    EXPECT_EQ(votes.GetCurrentVotes("zombie"), std::numeric_limits<int>::max());
    EXPECT_EQ(votes.GetCurrentVotes("nobody"), 0);
}

TEST_F(Votes, CostAnAdvertAfterTheFirst)
{
    services.consentProvider().RequireConsent();
    game.Frames(60, 0.02);
    VoteScreenView& screen = Show();
    EXPECT_EQ(screen.voteButtonText->text(), "Vote +1");
    EXPECT_FALSE(screen.rewardedIcon->active());
    // Pressed before a frame has passed, while the count-up is still at its beginning.
    screen.voteButton->onClick.Raise();
    EXPECT_EQ(said, "vote zombie 1 1;");
    game.Frames(10, 0.1);
    EXPECT_EQ(screen.currentVotesText->text(), "12001") << "the count that has begun must not hide the vote";
    EXPECT_EQ(screen.voteButtonText->text(), "Vote +5");
    EXPECT_TRUE(screen.rewardedIcon->active());

    screen.voteButton->onClick.Raise();
    game.Frames(3, 0.5);
    // The scene changes meanwhile.
    LoadAgain();
    // The advert ends when its screen is gone. The reward must count all the same, 1 + 5 = 6 votes
    // from 2 clicks, though the listeners hear no second vote.
    screen.object().Destroy();
    game.adverts().Finish();
    game.Frames(4, 0.1);
    EXPECT_EQ(said, "vote zombie 1 1;");
    LoadAgain();
    EXPECT_EQ(votes.GetPlayerVotes("zombie"), 6);
    EXPECT_EQ(votes.GetPlayerClicks("zombie"), 2);
    EXPECT_EQ(Show().votedTimesText->text(), "Your votes: 6");
}
