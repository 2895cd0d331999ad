#include "core/start/provider_container.h"
#include "flow/game_manager_data.h"
#include "flow/game_play_handler.h"
#include "platform/game.h"
#include "platform/physics/physics.h"
#include "world/atmosphere/day_night_cycle_handler.h"
#include "world/streaming/world_settings.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

struct Ambience : testing::Test
{
    static constexpr double Frame = 0.05;

    Game game{{.assets = ASSETS_FOLDER, .seed = 1}};
    ProviderContainer& services =
        *game.world().Instantiate(*game.assets().FindTemplate("ServiceContainer")).Find<ProviderContainer>();
    Handle<GamePlayHandler> root;

    Ambience()
    {
        services.Initialize(game.assets().Get<ServiceContainerData>("ServiceContainerData"));
        // No other scene is loaded.
        services.SetEnabled(false);
        game.assets().Get<WorldMap>("WorldMap").SetData(0, 0, {});
        game.world().Create("Ground").Add<BoxCollider>().size = {2000, 0.2f, 2000};
        root = game.world().Instantiate(*game.assets().FindTemplate("GamePlay")).Find<GamePlayHandler>();
        for (int i = 0; i < 60 && !root->isReady(); ++i)
            game.Frame(Frame);
        game.Frames(100, Frame);
    }
    void GoTo(Vector3 place, double seconds)
    {
        root->playerHandler().Teleport(place, {});
        game.Frames(RoundToInt(float(seconds / Frame)), Frame);
    }
    float VolumeOf(const char* source)
    {
        const AudioSource& found =
            *game.world().FindObject(std::string("GamePlay/Ambience/") + source)->Find<AudioSource>();
        EXPECT_EQ(found.playing(), found.volume > 0) << source;
        return found.volume;
    }
};

} // namespace

TEST_F(Ambience, PlacesAreHeardOverTheCityTheNearerTheLouder)
{
    const float city = root->data->ambienceManagerData->defaultAmbience->volume;
    const AmbienceSoundProducer& park =
        *game.world().FindObject("GamePlay/Ambience/Park")->Find<AmbienceSoundProducer>();
    GoTo({150, 1.1f, 1000}, 6);
    EXPECT_FLOAT_EQ(VolumeOf("CityDay"), city);
    EXPECT_EQ(VolumeOf("PlaceDay"), 0);
    const Vector3 middle{park.object().position().x, 1.1f, park.object().position().z};
    GoTo(middle, 8);
    EXPECT_FLOAT_EQ(VolumeOf("PlaceDay"), park.clips->volume);
    EXPECT_EQ(VolumeOf("CityDay"), 0);
    GoTo(middle + Vector3{0, 0, (park.innerRadius + park.outerRadius) / 2}, 8);
    EXPECT_NEAR(VolumeOf("PlaceDay"), park.clips->volume / 2, 0.01f);
    EXPECT_NEAR(VolumeOf("CityDay"), city / 2, 0.01f);

    root->dayNightCycleHandler().Stop();
    root->dayNightCycleHandler().InstantTransition(root->data->dayNightCycleManagerData->nightParameters);
    game.Frames(100, Frame);
    EXPECT_EQ(VolumeOf("PlaceDay"), 0);
    EXPECT_NEAR(VolumeOf("PlaceNight"), park.clips->volume / 2, 0.01f);
}

TEST_F(Ambience, TheCityIsSilentThroughCutScenesHoweverClose)
{
    const auto silent = [&] { return VolumeOf("CityDay") == 0 && VolumeOf("PlaceDay") == 0; };
    GoTo({150, 1.1f, 1000}, 6);
    EXPECT_FALSE(silent());
    PlayerMachine& player = root->playerMachine();
    player.StartCinematic(Cinematic::Shop);
    game.Frames(40, Frame);
    EXPECT_TRUE(silent());
    player.FinishCinematic();
    game.Frames(10, Frame);
    player.StartCinematic(Cinematic::Shop);
    game.Frames(100, Frame);
    EXPECT_TRUE(silent());
    player.FinishCinematic();
    game.Frames(100, Frame);
    EXPECT_FALSE(silent());

    // One that begins while a new place's sound is on its way.
    const Vector3 park = game.world().FindObject("GamePlay/Ambience/Park")->position();
    GoTo({park.x, 1.1f, park.z}, 1.5);
    player.StartCinematic(Cinematic::Shop);
    game.Frames(100, Frame);
    EXPECT_TRUE(silent());
}
