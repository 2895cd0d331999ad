/*
 * Starts the game and steps it until the city is the active scene, checking that the loader's bar
 * does not fall from one frame to the next.
 */
#include "core/bootstrapper.h"
#include "core/loader_screen.h"
#include "core/provider_container.h"
#include "core/scene_provider.h"
#include "platform/game.h"

#include <gtest/gtest.h>

using namespace game;

TEST(Start, ShowsTheCityBehindTheLoader)
{
    Game game({.assets = ASSETS_FOLDER, .seed = 1});
    Bootstrapper::BeforeSceneLoadedExecute(game);
    EXPECT_TRUE(ProviderContainer::Instance->isComplete());
    float last = 0;
    // The limit of 2000 frames, 100 s of game time, turns a start that hangs into a failure.
    for (int i = 0; i < 2000 && game.scenes().active() != "City"; ++i)
    {
        game.Frame(0.05);
        const Handle<LoaderScreen> loader = game.world().Find<LoaderScreen>();
        const float bar = loader ? loader->object().FindDown<Slider>()->value() : last;
        EXPECT_GE(bar, last);
        last = bar;
    }
    EXPECT_EQ(game.scenes().active(), "City");
    game.Frames(140, 0.05);
    EXPECT_FALSE(game.world().Find<LoaderScreen>(Inactive::Included));
    EXPECT_EQ(game.log().failures(), 0);
}
