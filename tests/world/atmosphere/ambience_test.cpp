/*
 * Moves the player around the city and checks the volumes of the ambient sounds by day, by night
 * and through cut scenes. Each test places the player or changes the player machine, lets enough
 * frames pass for the fades and then reads the sources by name. A last test looks over the audio
 * sources of the started city.
 */
#include "flow/game_manager_data.h"
#include "flow/machines/player_machine.h"
#include "flow/player_handler.h"
#include "tests/flow/game_play.h"
#include "tests/in_city.h"
#include "world/atmosphere/ambience_settings.h"
#include "world/atmosphere/day_night_cycle_handler.h"

using namespace game;

namespace
{

struct Ambience : GamePlay
{
    static constexpr double Frame = 0.05;

    Ambience()
    {
        // Ground of 4 km by 4 km, so the player has something to stand on wherever a test sends
        // him.
        game.world().Create("Land").Add<BoxCollider>().size = {4000, 0.2f, 4000};
        game.Frames(100, Frame);
    }
    void GoTo(Vector3 place, double seconds)
    {
        root->playerHandler().Teleport(place, {});
        // The move is instant and the sounds follow over time: 6 seconds at 0.05 are 120 frames.
        game.Frames(RoundToInt(float(seconds / Frame)), Frame);
    }
    float VolumeOf(const char* source)
    {
        const AudioSource& found =
            *game.world().FindObject(std::string("GamePlay/CityModule/Ambience/") + source)->Find<AudioSource>();
        // Checked at each reading: a source plays exactly while its volume is above zero, so
        // silent ones are stopped.
        EXPECT_EQ(found.playing(), found.volume > 0) << source;
        return found.volume;
    }
};

} // namespace

TEST_F(Ambience, PlacesAreHeardOverTheCityTheNearerTheLouder)
{
    const float city = root->data->ambienceManagerData->defaultAmbience->volume;
    const AmbienceSoundProducer& park =
        *game.world().FindObject("GamePlay/CityModule/Ambience/Park")->Find<AmbienceSoundProducer>();
    GoTo({150, 1.1f, 1000}, 6);
    EXPECT_FLOAT_EQ(VolumeOf("CityDay"), city);
    EXPECT_EQ(VolumeOf("PlaceDay"), 0);
    // Only x and z come from the park's object; the height is the player's own.
    const Vector3 middle{park.object().position().x, 1.1f, park.object().position().z};
    GoTo(middle, 8);
    EXPECT_FLOAT_EQ(VolumeOf("PlaceDay"), park.clips->volume);
    EXPECT_EQ(VolumeOf("CityDay"), 0);
    // Midway between the inner and the outer radius the place and the city share the sound, each
    // at half its volume.
    GoTo(middle + Vector3{0, 0, (park.innerRadius + park.outerRadius) / 2}, 8);
    EXPECT_NEAR(VolumeOf("PlaceDay"), park.clips->volume / 2, 0.01f);
    EXPECT_NEAR(VolumeOf("CityDay"), city / 2, 0.01f);

    // Stopped first, so that the running cycle does not replace the night set on the next line.
    root->dayNightCycleHandler().Stop();
    root->dayNightCycleHandler().InstantTransition(root->data->dayNightCycleManagerData->nightParameters);
    game.Frames(100, Frame);
    EXPECT_EQ(VolumeOf("PlaceDay"), 0);
    // The player has not moved, so the night sound takes over at the same half volume.
    EXPECT_NEAR(VolumeOf("PlaceNight"), park.clips->volume / 2, 0.01f);
}

TEST_F(Ambience, TheCityIsSilentThroughCutScenesHoweverClose)
{
    const auto silent = [&] { return VolumeOf("CityDay") == 0 && VolumeOf("PlaceDay") == 0; };
    GoTo({150, 1.1f, 1000}, 6);
    EXPECT_FALSE(silent());
    PlayerMachine& player = root->playerMachine();
    player.StartCinematic(Cinematic::Shop);
    // Two seconds are enough for the city to fall silent.
    game.Frames(40, Frame);
    EXPECT_TRUE(silent());
    player.FinishCinematic();
    // Only half a second between two cut scenes, so the second begins while the city is still
    // coming back.
    game.Frames(10, Frame);
    player.StartCinematic(Cinematic::Shop);
    game.Frames(100, Frame);
    EXPECT_TRUE(silent());
    player.FinishCinematic();
    game.Frames(100, Frame);
    EXPECT_FALSE(silent());

    // One that begins while a new place's sound is on its way.
    const Vector3 park = game.world().FindObject("GamePlay/CityModule/Ambience/Park")->position();
    // 1.5 seconds at the park, where the other test allows 8, leave the change of sounds
    // unfinished.
    GoTo({park.x, 1.1f, park.z}, 1.5);
    player.StartCinematic(Cinematic::Shop);
    game.Frames(100, Frame);
    EXPECT_TRUE(silent());
}

TEST(CitySounds, AreHeldWithTheTime)
{
    Game game({.assets = ASSETS_FOLDER, .seed = 1});
    StartInCity(game);
    // Sources on inactive objects are included, since they may be heard later.
    const std::vector<Handle<AudioSource>> sources = game.world().FindAll<AudioSource>(Inactive::Included);
    // Makes sure that the loop below has plenty of sources in space to check.
    EXPECT_GT(std::ranges::count_if(sources, [](const auto& source) { return source->inSpace; }), 100);
    // A source in space must belong to a group; one that is not in space may go without.
    for (const Handle<AudioSource>& source : sources)
        EXPECT_TRUE(source->group || !source->inSpace) << source->object().name();
}
