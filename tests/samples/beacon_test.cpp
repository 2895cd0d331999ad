/*
 * Builds a game from asset files in a temporary folder and checks the blink count while the beacon
 * is on and after it is switched off.
 */
#include "tests/samples/beacon.h"

#include "platform/game.h"
#include "tests/temporary_folder.h"

#include <gtest/gtest.h>

using namespace game;

TEST(Beacon, BlinksInItsInterval)
{
    TemporaryFolder assets;
    assets.Write("settings/HarbourLight.json", R"({"type": "BeaconSettings", "interval": 0.5})");
    assets.Write("templates/Beacon.json", R"({"components": [{"type": "Beacon", "settings": "HarbourLight"}]})");
    Game game({.assets = assets.path()});
    Object& beacon = game.world().Instantiate(*game.assets().FindTemplate("Beacon"));
    int blinks = 0;
    const Subscription counts = beacon.Find<Beacon>()->OnBlink.Subscribe([&](int count) { blinks = count; });
    // 2.1 seconds hold four waits of 0.5; the 21st frame leaves room for rounding.
    game.Frames(21, 0.1);
    EXPECT_EQ(blinks, 4);
    beacon.SetActive(false);
    game.Frames(21, 0.1);
    EXPECT_EQ(blinks, 4);
}
