#include "platform/interface/desktop_controls.h"
#include "tests/in_city.h"

using namespace game;

/// Who plays with keys gets out of everything that he got into with a key.
TEST(Keys, OpenAndCloseScreens)
{
    Game game({.assets = ASSETS_FOLDER});
    StartInCity(game);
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
        {Key::Escape, Key::Escape, "Quit"},
    };
    for (const auto& [opening, closing, control] : cases)
    {
        SCOPED_TRACE(control);
        press(opening);
        EXPECT_TRUE(game.interface().FindTouchable(control));
        EXPECT_FALSE(game.input().cursorLocked()) << "lists turn by the wheel";
        press(closing);
        EXPECT_FALSE(game.interface().FindTouchable(control));
        EXPECT_TRUE(game.interface().FindTouchable("Joystick"));
        EXPECT_TRUE(game.input().cursorLocked());
    }
}
