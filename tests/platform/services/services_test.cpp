/*
 * Checks adverts, game services and remote configuration by stepping a game frame by frame, so
 * that answers arrive at moments the test chooses. Adverts are loaded, shown and then followed
 * through their events, which the fixture gathers as words in one string. Scores and achievements
 * are written by one game and read by a second over the same data folder. Remote values pass
 * through two stages: Fetch brings them after a delay, and only Activate makes them visible in
 * values().
 */
#include "platform/game.h"
#include "platform/interface/interface.h"
#include "platform/services/adverts.h"
#include "platform/services/gameservices.h"
#include "platform/services/remoteconfig.h"
#include "tests/temporary_folder.h"

#include <gtest/gtest.h>

using namespace platform;

namespace
{

// Writes one word into the trace for each event of a rewarded advert, so a test can compare both
// the events and their order. The subscriptions are declared last and therefore end first, while
// the game and the trace they refer to still exist.
class AdvertsTest : public testing::Test
{
public:
    AdvertsTest()
    {
        AdvertEvents& events = game.adverts().events(AdvertKind::Rewarded);
        _heard.Add(events.OnDisplayed.Subscribe([this](std::string, AdvertInfo) { trace += "displayed "; }));
        _heard.Add(events.OnRevenuePaid.Subscribe([this](std::string, AdvertInfo) { trace += "paid "; }));
        _heard.Add(
            events.OnReceivedReward.Subscribe([this](std::string, AdvertReward, AdvertInfo) { trace += "reward "; }));
        _heard.Add(events.OnHidden.Subscribe([this](std::string, AdvertInfo) { trace += "hidden "; }));
        _heard.Add(
            events.OnDisplayFailed.Subscribe([this](std::string, AdvertError, AdvertInfo) { trace += "failed "; }));
    }
    // Plays one advert from loading to its end and returns the events heard, leaving the trace
    // empty for the next call. The optional function runs once the advert has been shown for a
    // frame, which is the moment to close it early.
    std::string Show(std::function<void()> meanwhile = {})
    {
        game.adverts().Load(AdvertKind::Rewarded, "unit");
        game.Frame(0.1);
        game.adverts().Show(AdvertKind::Rewarded, "unit");
        // Show itself must report nothing; events come with the frames after it.
        EXPECT_EQ(trace, "");
        game.Frame(0.1);
        if (meanwhile)
            meanwhile();
        // Six seconds, enough for an advert nobody closes to reach its end.
        game.Frames(60, 0.1);
        return std::exchange(trace, {});
    }

    Game game;
    std::string trace;

private:
    Subscriptions _heard;
};

TEST_F(AdvertsTest, EndInExactlyOneWay)
{
    // Adverts have to run on while the game's own time stands still.
    game.clock().SetTimeScale(0);
    EXPECT_EQ(Show(), "displayed paid reward hidden ");
    // Leaving early still pays for the display but gives no reward.
    EXPECT_EQ(Show([this] { game.adverts().Close(); }), "displayed paid hidden ");
    game.adverts().displays = false;
    EXPECT_EQ(Show(), "failed ");
    // An advert that was not loaded ends like one that cannot be displayed: one "failed" and
    // nothing else.
    game.adverts().loads = false;
    EXPECT_EQ(Show(), "failed ");
}

TEST(HouseAdverts, CanBeWatchedAndLeft)
{
    Game game({.assets = ASSETS_FOLDER});
    game.world().Instantiate(*game.assets().FindTemplate("HouseAdverts"));
    Adverts& adverts = game.adverts();
    const auto advert = [&] { return game.world().FindObject("HouseAdverts/Advert"); };
    bool rewarded = false;
    const Subscription heard =
        adverts.events(AdvertKind::Rewarded).OnReceivedReward.Subscribe([&](std::string, AdvertReward, AdvertInfo) {
            rewarded = true;
        });
    // Leaving comes first because rewarded is never reset: it must still be false after that
    // round, and only watching to the end may set it.
    for (const bool leaves : {true, false})
    {
        adverts.Load(AdvertKind::Rewarded, "unit");
        game.Frames(2, 0.1);
        EXPECT_FALSE(advert()->active());
        adverts.Show(AdvertKind::Rewarded, "unit");
        game.Frames(2, 0.1);
        EXPECT_EQ(advert()->FindChild("Seconds")->Find<Label>()->text(), "5");
        if (leaves)
        {
            // Presses at (1230, 670), 50 units in from the corner, where the advert can be left.
            game.interface().PointerDown(0, {1280 - 50, 720 - 50});
            game.interface().PointerUp(0);
        }
        // After the press two frames are enough; otherwise 60 frames make six seconds, longer than
        // the five on the label.
        game.Frames(leaves ? 2 : 60, 0.1);
        EXPECT_FALSE(advert()->active());
        EXPECT_EQ(rewarded, !leaves);
    }
    EXPECT_EQ(game.log().failures(), 0);
}

TEST(GameServices, KnowNextTimeWhatWasReached)
{
    const TemporaryFolder folder;
    {
        // This game is destroyed at the end of the block, before the second one reads the same
        // folder.
        Game game({.data = folder.path()});
        game.gameServices().SignIn({});
        // More than 2,147,483,647, so a score cut down to 32 signed bits would come back wrong.
        game.gameServices().SubmitScore("Money", 3'000'000'000, {});
        game.gameServices().SubmitAchievement("TaxiLevel2", 100, {});
    }
    Game game({.data = folder.path()});
    EXPECT_EQ(game.gameServices().scores(), (std::map<std::string, std::int64_t>{{"Money", 3'000'000'000}}));
    EXPECT_EQ(game.gameServices().achievements(), (std::map<std::string, double>{{"TaxiLevel2", 100}}));
}

TEST(RemoteConfig, GivesValuesThatKnowTheirTypes)
{
    Game game;
    RemoteConfig& config = game.remoteConfig();
    config.answer =
        RemoteValues{{"number", RemoteValue("7")}, {"real", RemoteValue("0.5")}, {"flag", RemoteValue("true")}};
    // Three frames of 0.25 reach 0.75 and must not deliver yet; the fourth reaches 1. Quarters add
    // up exactly in floating point, so the boundary is sharp.
    config.delay = 1;
    bool fetched = false;
    config.Fetch(0, [&](bool) { fetched = true; });
    game.Frames(3, 0.25);
    EXPECT_FALSE(fetched);
    game.Frame(0.25);
    ASSERT_TRUE(fetched);
    EXPECT_EQ(config.lastFetchStatus(), FetchStatus::Success);
    // The fetch has succeeded, yet its values stay hidden until they are activated.
    EXPECT_TRUE(config.values().empty());
    config.Activate([] {});
    EXPECT_EQ(config.values().at("number").integer(), 7);
    EXPECT_EQ(config.values().at("real").real(), 0.5);
    EXPECT_FALSE(config.values().at("real").integer());
    EXPECT_EQ(config.values().at("flag").boolean(), true);
    config.fails = true;
    config.delay = 0;
    config.Fetch(0, [](bool) {});
    game.Frames(2, 0);
    EXPECT_EQ(config.lastFetchStatus(), FetchStatus::Failure);
}

TEST(RemoteConfig, HandsOutTheEventThatIsOnOrTheNext)
{
    const TemporaryFolder folder;
    std::filesystem::create_directory(folder.path() / "remote");
    // The unnamed stream closes at the end of this statement, so the file is complete before the
    // game is made.
    std::ofstream(folder.path() / "remote/configuration.json") << R"({"sale": [
        {"eventId": "may", "finishDateTime": "31-05-2030 23:59:59"},
        {"eventId": "june", "finishDateTime": "30-06-2030 23:59:59"}]})";
    Game game({.assets = folder.path()});
    // Sets the clock before fetching, because the choice among the events depends on the time.
    // Gives the text of "sale", or an empty one where there is no such value.
    const auto fetch = [&game](const DateTime& now) {
        game.clock().SetUnixTime(Clock::FromLocal(now));
        game.remoteConfig().Fetch(0, [](bool) {});
        game.Frame(0);
        game.remoteConfig().Activate([] {});
        const RemoteValues& values = game.remoteConfig().values();
        return values.contains("sale") ? values.at("sale").text() : "";
    };
    // An hour before the end of May its event still runs; on the first of June it is over and the
    // next is handed out; in July both have finished.
    EXPECT_NE(fetch({2030, 5, 31, 23}).find("may"), std::string::npos);
    EXPECT_NE(fetch({2030, 6, 1}).find("june"), std::string::npos);
    EXPECT_EQ(fetch({2030, 7, 1}), "");
}

} // namespace
