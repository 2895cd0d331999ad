#include "core/adverts/adverts_provider.h"
#include "core/start/provider_container.h"
#include "flow/event_machine.h"
#include "platform/interface/desktop_controls.h"
#include "tests/in_city.h"
#include "ui/tween/abstract_runnable.h"

using namespace game;

namespace
{

/// While the game's time stands, the screen in front has a time of its own.
void ExpectMovement(Game& game, const Element& control)
{
    if (game.clock().timeScale() > 0)
        return;
    const Object& screen = control.canvas()->object();
    for (const Handle<AbstractAnimation>& animation : screen.FindAllDown<AbstractAnimation>(Inactive::Included))
        EXPECT_TRUE(animation->GetParameters().ignoreTimeScale)
            << screen.name() << ": " << animation->object().parent()->name() << "/" << animation->object().name();
}

} // namespace

/// Who plays with keys gets out of everything that he got into with a key.
TEST(Keys, OpenAndCloseScreens)
{
    Game game({.assets = ASSETS_FOLDER});
    // During a sale that he knows of.
    game.clock().SetUnixTime(Clock::FromLocal({2027, 12, 25, 12}));
    StartInCity(game);
    ProviderContainer& services = *ProviderContainer::Instance;
    services.eventMachine().FireDiscountActivated();
    game.world()
        .Create("DesktopControls")
        .Add<DesktopControls>()
        .SetTable(game.assets().Get<DesktopTable>("DesktopTable"));
    const auto press = [&](Key key) {
        game.input().KeyDown(key);
        game.Frames(3, 0.02);
        game.input().KeyUp(key);
        game.Frames(50, 0.02);
    };
    const struct
    {
        Key opening, closing;
        const char* control;
    } cases[] = {
        {Key::M, Key::M, "CloseMap"},
        {Key::M, Key::Escape, "CloseMap"},
        {Key::P, Key::P, "ClosePhone"},
        {Key::P, Key::Escape, "ClosePhone"},
        {Key::Tab, Key::Escape, "CloseInventory"},
        {Key::B, Key::B, "CloseShop"},
        {Key::B, Key::Escape, "CloseShop"},
        {Key::J, Key::J, "CloseBattlePass"},
        {Key::K, Key::K, "CloseBattlePass"},
        {Key::K, Key::Escape, "CloseBattlePass"},
        {Key::O, Key::O, "CloseSale"},
        {Key::O, Key::Escape, "CloseSale"},
        {Key::Escape, Key::Escape, "Quit"},
    };
    for (const auto& [opening, closing, control] : cases)
    {
        SCOPED_TRACE(control);
        press(opening);
        const Element* const inFront = game.interface().FindTouchable(control);
        ASSERT_TRUE(inFront);
        ExpectMovement(game, *inFront);
        EXPECT_FALSE(game.input().cursorLocked()) << "lists turn by the wheel";
        press(closing);
        EXPECT_FALSE(game.interface().FindTouchable(control));
        EXPECT_TRUE(game.interface().FindTouchable("Joystick"));
        EXPECT_TRUE(game.input().cursorLocked());
    }

    // What opens by itself has its keys, too.
    services.eventMachine().FireOrderRequestQuit();
    game.Frames(20, 0.02);
    EXPECT_TRUE(game.interface().FindTouchable("OrderQuitButton"));
    press(Key::F);
    EXPECT_FALSE(game.interface().FindTouchable("OrderQuitButton")) << "F asked for it";
    ASSERT_TRUE(services.advertsProvider().ShowRewarded(services.life(), "test", [] {}));
    game.Frames(20, 0.02);
    EXPECT_TRUE(game.interface().FindTouchable("CloseAdvert"));
    press(Key::Escape);
    EXPECT_FALSE(game.interface().FindTouchable("CloseAdvert"));
    EXPECT_TRUE(game.interface().FindTouchable("Joystick"));
}
