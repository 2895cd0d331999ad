#include "core/start/provider_container.h"
#include "core/start/scene_provider.h"
#include "flow/event_machine.h"
#include "flow/game_play_handler.h"
#include "platform/game.h"
#include "platform/interface/interface.h"
#include "tests/in_city.h"
#include "tests/tap.h"
#include "ui/overlays/fade_screen.h"
#include "ui/screens/loot_screen.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

/// The running city, long enough for the first adverts to be there.
struct ReceiveItem : testing::Test
{
    Game game{{.assets = ASSETS_FOLDER, .seed = 1}};
    int plain = 0;
    int doubled = 0;
    int unseen = 0;

    ReceiveItem()
    {
        StartInCity(game);
        Present();
    }
    void Present(int frames = 30)
    {
        ProviderContainer::Instance->eventMachine().FireLootPresent({.Placement = "test",
                                                                     .Title = "+200",
                                                                     .HasBonus = true,
                                                                     .Multiplier = 2,
                                                                     .OnComplete = [this] { ++plain; },
                                                                     .OnCompleteWithBonus = [this] { ++doubled; },
                                                                     .OnUnseen = [this] { ++unseen; }});
        game.Frames(frames, 0.02);
    }
    void Tap(const char* control) { EXPECT_TRUE(::game::Tap(game, control)) << control; }
};

} // namespace

TEST_F(ReceiveItem, AnAdvertWatchedToItsEndDoublesTheReward)
{
    EXPECT_EQ(game.clock().timeScale(), 0);
    Tap("ClaimBonus");
    game.Frames(240, 0.02);
    EXPECT_EQ(doubled, 0);
    EXPECT_FALSE(game.interface().FindTouchable("Claim"));
    game.Frames(60, 0.02);
    EXPECT_EQ(doubled, 1);
    EXPECT_EQ(plain, 0);
    EXPECT_EQ(game.clock().timeScale(), 1);
    EXPECT_TRUE(game.interface().FindTouchable("Joystick"));
}

TEST_F(ReceiveItem, TakenPlainlyTheGameGoesOnAtOnce)
{
    Tap("Claim");
    game.Frames(20, 0.02);
    EXPECT_EQ(plain, 1);
    EXPECT_EQ(game.clock().timeScale(), 1);
    EXPECT_TRUE(game.interface().FindTouchable("Joystick"));
}

TEST_F(ReceiveItem, HoldsTheGameOnceAndNotBeyondItsScene)
{
    // A second one waits for the first, and neither loses what it gives.
    Present();
    Tap("Claim");
    game.Frames(20, 0.02);
    EXPECT_EQ(game.clock().timeScale(), 0);
    EXPECT_EQ(plain, 1);
    Tap("Claim");
    game.Frames(20, 0.02);
    EXPECT_EQ(game.clock().timeScale(), 1);
    EXPECT_EQ(plain, 2);

    Present(0);
    EXPECT_FALSE(game.interface().FindTouchable("SettingsButton")) << "from the first frame on";
    game.scenes().LoadNow("FigureSample");
    EXPECT_EQ(game.clock().timeScale(), 1);
}

TEST_F(ReceiveItem, LootCanBeClaimedWhileTheGameGoesOn)
{
    Tap("Claim");
    LootScreen& screen = *game.world().Instantiate(*game.assets().FindTemplate("LootScreen")).Find<LootScreen>();
    int given = 0;
    LootData loot{.Placement = "test", .Title = "+200", .Multiplier = 2, .OnComplete = [&] { ++given; }};
    screen.Show(loot);
    game.Frames(20, 0.02);
    EXPECT_EQ(game.clock().timeScale(), 1);
    EXPECT_FALSE(game.interface().FindTouchable("ClaimBonus"));
    // The next card takes nothing away.
    loot.HasBonus = true;
    loot.OnCompleteWithBonus = [&] { given += 10; };
    screen.Show(loot);
    EXPECT_EQ(given, 1);
    game.Frames(20, 0.02);
    Tap("ClaimBonus");
    game.Frames(320, 0.02);
    EXPECT_EQ(given, 11);
    EXPECT_FALSE(screen.canvas->enabled());
}

TEST_F(ReceiveItem, LetsTheNextSceneLoad)
{
    const Handle<GamePlayHandler> left = GamePlayHandler::Instance;
    ProviderContainer::Instance->sceneProvider().LoadMainMenu();
    for (int i = 0; i < 3000 && left; ++i)
        game.Frame(0.02);
    EXPECT_FALSE(left);
}

TEST_F(ReceiveItem, ComesAfterTheWipe)
{
    Tap("Claim");
    FadeScreen& cover = *game.world().Find<FadeScreen>(Inactive::Included);
    cover.FadeIn();
    Present(200);
    EXPECT_EQ(game.clock().timeScale(), 1);
    EXPECT_FALSE(game.interface().FindTouchable("Claim"));
    cover.FadeOut();
    game.Frames(300, 0.02);
    EXPECT_TRUE(game.interface().FindTouchable("Claim"));
}

TEST_F(ReceiveItem, StaysAwayWhileTheLoaderCoversIt)
{
    Tap("Claim");
    game.Frames(20, 0.02);
    const Handle<GamePlayHandler> left = GamePlayHandler::Instance;
    ProviderContainer::Instance->sceneProvider().LoadMainMenu();
    Present();
    EXPECT_EQ(unseen, 1) << "given all the same";
    for (int i = 0; i < 3000 && left; ++i)
        game.Frame(0.02);
    EXPECT_FALSE(left);
}
