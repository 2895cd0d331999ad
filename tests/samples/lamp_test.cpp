/*
 * Writes a settings asset and a template that names it, then counts blinks with the lamp active
 * and inactive.
 */
#include "tests/samples/lamp.h"

#include "platform/game.h"
#include "tests/temporary_folder.h"

#include <gtest/gtest.h>

using namespace game;

TEST(Lamp, BlinksInItsInterval)
{
    TemporaryFolder assets;
    assets.Write("settings/StreetLamp.json", R"({"type": "LampSettings", "interval": 0.5})");
    assets.Write("templates/Lamp.json",
                 R"({"components": [{"type": "Lamp", "settings": "StreetLamp"}]})");
    Game game({.assets = assets.path()});
    Object& lamp = game.world().Instantiate(*game.assets().FindTemplate("Lamp"));
    int blinks = 0;
    const Subscription counts = lamp.Find<Lamp>()->OnBlink.Subscribe([&](int count) { blinks = count; });
    // Blinks fall due at 0.5, 1.0, 1.5 and 2.0 seconds; the last frame goes slightly past them.
    game.Frames(21, 0.1);
    EXPECT_EQ(blinks, 4);
    lamp.SetActive(false);
    game.Frames(21, 0.1);
    EXPECT_EQ(blinks, 4);
}
