/*
 * Runs the countdown before an advert in half-second frames and records the number on the screen
 * after each, with the continuation's name where it ran. Starting a countdown replaces the one
 * before, and the screen is reused.
 */
#include "core/adverts/break_pause_provider.h"
#include "core/adverts/break_pause_screen.h"
#include "tests/core/configured_game.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

class BreakPauses : public testing::Test, public ConfiguredGame
{
public:
    BreakPauses() : ConfiguredGame({.assets = ASSETS_FOLDER})
    {
        Configure();
        provider.SetMode(BreakMode::Rewarded);
    }
    // "early" would show that the continuation ran before the screen was switched off.
    void Run(const std::string& name)
    {
        provider.Run([this, name] { trace += name + (Screen()->object().active() ? " early " : " "); });
    }
    // Inactive objects are included because the screen is off between countdowns.
    Handle<BreakPauseScreen> Screen() { return game.world().Find<BreakPauseScreen>(Inactive::Included); }
    /// What the number reads after each frame of half a second; "-" when the screen is off.
    std::string Watch(int frames)
    {
        for (int i = 0; i < frames; ++i)
        {
            game.Frame(0.5);
            trace += Screen()->object().active() ? Text() : "-";
        }
        return std::exchange(trace, {});
    }
    std::string Text() { return Screen()->object().FindChild("Panel/Timer")->Find<Label>()->text(); }

    BreakPauseProvider provider{game, game.assets().Get<BreakPauseServiceData>("BreakPauseServiceData")};
    std::string trace;
};

TEST_F(BreakPauses, CountDownAndGoOn)
{
    Run("a");
    EXPECT_EQ(Text(), "3");
    // The time left is rounded up: 2.5 reads 3, 2 reads 2. At zero the screen goes off, then the
    // continuation runs.
    EXPECT_EQ(Watch(7), "32211a --");
    Run("b");
    EXPECT_EQ(Watch(2), "32");
    game.clock().SetTimeScale(0);
    EXPECT_EQ(Watch(3), "222");
    game.clock().SetTimeScale(1);
    provider.Pause();
    EXPECT_EQ(Watch(3), "---");
    provider.Resume();
    EXPECT_EQ(Watch(1), "2");
    Run("c");
    EXPECT_EQ(Watch(6), "32211c -") << "the continuation before is forgotten";
    provider.Resume();
    EXPECT_EQ(Watch(1), "-");
    EXPECT_EQ(game.world().FindAll<BreakPauseScreen>(Inactive::Included).size(), 1u);
    EXPECT_EQ(game.log().failures(), 0);
}

TEST_F(BreakPauses, ShowNoScreenThatHasNothingToCount)
{
    game.world().Instantiate(game.assets().Get<BreakPauseServiceData>("BreakPauseServiceData").screenTemplate);
    provider.Resume();
    EXPECT_EQ(Watch(1), "-");
    provider.SetMode(BreakMode::Instant);
    Run("now");
    EXPECT_EQ(Watch(1), "now -");
    provider.Run({});
    provider.SetMode(BreakMode::Rewarded);
    // Zero and negative lengths go on at once. The huge one is cut to 3600 seconds, and 3599.5
    // still reads 3600 after a frame.
    for (const char* const duration : {"0", "-5", "1e300"})
    {
        Update({{"ad_break_pause_duration", RemoteValue(duration)}});
        Run("x");
        EXPECT_EQ(Watch(1), *duration == '1' ? "3600" : "x -") << duration;
    }
}

} // namespace
