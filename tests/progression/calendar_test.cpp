/*
 * Plays the daily gifts in a running game: the tests move the clock, tap the screen's buttons and
 * read the days back as a short string of states. The calendar decides which day is ready, the
 * controller shows the screen, and the money shows what was really given. The later tests check
 * that the screen pauses the player and lets him go again.
 */
#include "core/configuration/config_provider.h"
#include "core/saving/save_machine.h"
#include "flow/event_machine.h"
#include "flow/game_play_bindings.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/player_handler.h"
#include "progression/gifts/gifts_controller.h"
#include "progression/gifts/gifts_screen.h"
#include "progression/progression_module.h"
#include "progression/rewards/gifts_provider.h"
#include "tests/flow/game_play.h"
#include "ui/screens/game_play_screen.h"

using namespace game;

namespace
{

struct Calendar : GamePlay
{
    // Bound once to the module of the first root, so it does not follow when a test puts another
    // game in root's place.
    GiftsController& gifts = root->progression().giftsController();
    GiftsCalendar& calendar = services.giftsProvider().calendar();

    int money() const { return services.inventoryMachine().settings().GetMoneyAmount(); }
    /// R for received, p for the one that counts down, ! for ready, n for next and . for later.
    std::string days()
    {
        std::string text;
        // The state's number picks the letter, so the string must keep the order of the enum's
        // values.
        for (const GiftData& day : calendar.CreateOrderedGifts())
            text += "Rp!n.v"[int(day.State)];
        return text.substr(0, 4);
    }
    Handle<GiftsScreen> Show()
    {
        services.eventMachine().FireGiftsShow();
        game.Frames(30, Frame);
        return game.world().Find<GiftsScreen>();
    }
    // Takes parts of an hour and negative values: 23.9 adds 86040 seconds, and -13 sets the clock
    // back.
    void Later(double hours) { game.clock().SetUnixTime(game.clock().unixTime() + std::int64_t(hours * 3600)); }
};

TEST_F(Calendar, GivesOneGiftADayForTwoQuickTaps)
{
    EXPECT_EQ(days(), "!n..");
    const int before = money();
    const Handle<GiftsScreen> screen = Show();
    ASSERT_TRUE(screen);
    // Both taps come before the next frame, while the screen is still there, so the claim itself
    // has to refuse the second.
    for (int i = 0; i < 2; ++i)
        screen->claimButton->onClick.Raise();
    EXPECT_EQ(money(), before + 200);
    EXPECT_EQ(days(), "Rpn.");
    game.Frames(120, Frame);
    EXPECT_FALSE(screen) << "it leaves by itself";

    Later(23.9);
    EXPECT_EQ(days(), "Rpn.");
    // Together 24.1 hours have passed, which carries the wait over the full day that 23.9 fell
    // short of.
    Later(0.2);
    EXPECT_EQ(days(), "R!n.");
    services.saveMachine().LoadAll();
    EXPECT_EQ(days(), "R!n.") << "kept";
}

TEST_F(Calendar, WaitsForNoClockThatWasFarAhead)
{
    Later(365 * 24);
    calendar.SetReceived();
    Later(-13);
    EXPECT_EQ(days(), "Rpn.") << "set back by hours";
    // Adds the 13 hours again and takes off the year, which leads back to where the test began.
    // The gift now lies a year in the future, and such a wait is given up instead of kept.
    Later(13 - 365 * 24);
    EXPECT_EQ(days(), "R!n.");
}

TEST_F(Calendar, LetsTheGameBeginWhenItHasGone)
{
    bool hasBegun = false;
    services.registrationProvider();
    // The callback has to run within this call, as no frame passes before the check; a start that
    // waits for it would hang otherwise.
    gifts.AutoShow([&hasBegun] { hasBegun = true; });
    EXPECT_TRUE(hasBegun) << "it is left out in tests, as in a first session";
    const Handle<GiftsScreen> screen = Show();
    screen->closeButton->onClick.Raise();
    game.Frames(60, Frame);
    EXPECT_FALSE(screen);
    // The game goes while the calendar's subscriptions may still stand; a listener left behind
    // would show up as a failure in the log.
    root->object().Destroy();
    game.Frame(Frame);
    EXPECT_EQ(game.log().failures(), 0);
}

TEST_F(Calendar, CoversTheCityBeforeThePlayerRoams)
{
    // Set before the new GamePlay is made, so that it starts with a calendar that is due from the
    // first session on.
    const_cast<Config&>(*ConfigProvider::config()).ShowDailyRewardSession = 0;
    root->object().Destroy();
    game.Frame(Frame);
    root = game.world().Instantiate(*game.assets().FindTemplate("GamePlay")).Find<GamePlayHandler>();
    game.Frames(60, Frame);
    const Handle<GiftsScreen> screen = game.world().Find<GiftsScreen>();
    ASSERT_TRUE(screen);
    const Object& hud = root->bindings->uiGameBindings.gamePlayScreen->object();
    EXPECT_TRUE(root->playerHandler().IsPaused());
    EXPECT_FALSE(hud.active());
    EXPECT_FALSE(root->bindings->uiGameBindings.fadeScreen->object().FindChild("Splash")->activeSelf())
        << "it does not wait for the time that stands";
    screen->claimButton->onClick.Raise();
    game.Frames(120, Frame);
    EXPECT_FALSE(root->playerHandler().IsPaused());
    EXPECT_TRUE(hud.active());
}

} // namespace
