/*
 * Starts the game through the bootstrapper and checks that it comes up, also after damaged data or
 * a killed save, and that it says so when it cannot. A test prepares or damages assets,
 * preferences or remote values first, then starts the game and runs frames until the awaited state
 * or a limit is reached. The outcome is read from the active scene, the log, the crash reports and
 * the provider container. The last test drives the scene provider directly, with the container's
 * own frames turned off.
 */
#include "app/tools/play_script/without_film.h"
#include "core/configuration/segmentation_settings_data.h"
#include "core/saving/save_machine.h"
#include "core/start/bootstrapper.h"
#include "core/start/loader_screen.h"
#include "core/start/provider_container.h"
#include "core/start/scene_provider.h"
#include "flow/game_play_handler.h"
#include "flow/scenarios/intro_story_scenario.h"
#include "jobs/records.h"
#include "platform/cutscenes/timeline.h"
#include "platform/game.h"
#include "platform/interface/interface.h"
#include "platform/services/crash.h"
#include "platform/services/remoteconfig.h"
#include "player/records.h"
#include "tests/temporary_folder.h"

#include <gtest/gtest.h>

#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

using namespace game;

namespace
{

/// Starts the game and waits for the player's turn; false when that never comes.
bool ComesUp(Game& game)
{
    LeaveOutFilm(game);
    LeaveOutStory(game);
    Bootstrapper::BeforeSceneLoadedExecute(game);
    // The instance is empty until the game has come far enough to make it, so it is tested first.
    const auto isReady = [] { return GamePlayHandler::Instance && GamePlayHandler::Instance->isReady(); };
    // 2000 frames of 0.05 s give the start 100 s of game time.
    for (int i = 0; i < 2000 && !isReady(); ++i)
        game.Frame(0.05);
    return isReady();
}

/// Saves the same number in two records, over and over, until it is killed.
[[noreturn]] void SaveForEver(const std::filesystem::path& folder)
{
    Game game({.data = folder});
    SaveMachine machine(game);
    // Counting starts at 1, so whatever was saved is greater than 0.
    for (int number = 1;; ++number)
    {
        // Both records get the same number before one SaveAll, so a save torn in two would show as
        // two different numbers.
        machine.playerStorage().GetData()->stuntsCount = number;
        machine.collectorStorage().GetData()->record = number;
        machine.SaveAll();
    }
}

} // namespace

TEST(Start, ShowsTheCityBehindTheLoader)
{
    Game game({.assets = ASSETS_FOLDER, .seed = 1});
    LeaveOutFilm(game);
    LeaveOutStory(game);
    Bootstrapper::BeforeSceneLoadedExecute(game);
    EXPECT_TRUE(ProviderContainer::Instance->isComplete());
    float last = 0;
    for (int i = 0; i < 2000 && game.scenes().active() != "City"; ++i)
    {
        game.Frame(0.05);
        const Handle<LoaderScreen> loader = game.world().Find<LoaderScreen>();
        // Once the loader is gone its last value stands, so that its end does not look like a step
        // backwards.
        const float bar = loader ? loader->object().FindDown<Slider>()->value() : last;
        EXPECT_GE(bar, last);
        last = bar;
    }
    EXPECT_EQ(game.scenes().active(), "City");
    game.Frames(140, 0.05);
    // Hidden objects are searched too: after these 7 s the loader must be gone, not just out of
    // sight.
    EXPECT_FALSE(game.world().Find<LoaderScreen>(Inactive::Included));
    EXPECT_EQ(game.log().failures(), 0);
}

TEST(Start, LetsTheFirstFilmBeginWhenItCanBeSeen)
{
    Game game({.assets = ASSETS_FOLDER, .seed = 1});
    Bootstrapper::BeforeSceneLoadedExecute(game);
    for (int i = 0; i < 2000 && !game.interface().FindTouchable("SkipButton"); ++i)
        game.Frame(0.05);
    ASSERT_TRUE(game.interface().FindTouchable("SkipButton"));
    // The film must not have run unseen behind the loader. At 0.05 s a frame this allows it fewer
    // than six frames.
    EXPECT_LT(game.world().Find<IntroSceneScreen>()->object().Find<Director>()->time(), 0.3);
}

TEST(Start, BearsOneDamagedRecordOrABrokenRemoteValue)
{
    struct Case
    {
        const char* name;
        // A plain function pointer, to which lambdas without captures convert.
        void (*damage)(Game& game);
    };
    for (const Case& known : {Case{"record", [](Game& game) { game.preferences().SetText("spawn.storage", "e30"); }},
                              Case{"remote value", [](Game& game) {
                                       game.remoteConfig().answer = {{"quests_config", RemoteValue("{broken")}};
                                   }}})
    {
        Game game({.assets = ASSETS_FOLDER, .seed = 1});
        // A good save is made before the damage. The 7 must survive, which shows that one bad
        // record or remote value does not cost the others.
        SaveMachine earlier(game);
        earlier.playerStorage().GetData()->stuntsCount = 7;
        earlier.SaveAll();
        known.damage(game);
        EXPECT_TRUE(ComesUp(game)) << known.name;
        EXPECT_EQ(ProviderContainer::Instance->saveMachine().playerStorage().GetData()->stuntsCount, 7) << known.name;
        EXPECT_EQ(game.crash().reports().size(), 1u) << known.name;
    }
}

TEST(Start, FindsWhatWasSavedLastAfterAKillAmidASave)
{
    const TemporaryFolder folder;
    int last = 0;
    for (const int milliseconds : {5, 12, 31})
    {
        // The child does not come back from SaveForEver, so it cannot run the rest of the test as
        // well.
        const pid_t child = fork();
        if (child == 0)
            SaveForEver(folder.path());
        // Waits until a first save exists. In later passes the file is there from the pass before,
        // as they share the folder.
        while (!std::filesystem::exists(folder.path() / "preferences.json"))
            usleep(1000);
        // The different delays let the kill fall at different points of the saving.
        usleep(useconds_t(milliseconds) * 1000);
        kill(child, SIGKILL);
        // The child must have ended before the game below reads the folder it was writing to.
        waitpid(child, nullptr, 0);

        Game game({.assets = ASSETS_FOLDER, .data = folder.path(), .seed = 1});
        Bootstrapper::BeforeSceneLoadedExecute(game);
        ASSERT_TRUE(ProviderContainer::Instance->isComplete());
        SaveMachine& saves = ProviderContainer::Instance->saveMachine();
        last = saves.playerStorage().GetData()->stuntsCount;
        EXPECT_GT(last, 0);
        // Equal numbers mean that both records come from the same SaveAll, whichever was the last
        // to be completed.
        EXPECT_EQ(saves.collectorStorage().GetData()->record, last);
        EXPECT_EQ(game.log().failures(), 0);
    }
}

TEST(Start, SaysSoWhenThereWillBeNoGame)
{
    // Why it failed, and that no scene was loaded.
    constexpr std::size_t ReportsWithoutServices = 2;
    constexpr std::size_t ReportsWithoutScene = 1;
    for (const std::size_t reports : {ReportsWithoutServices, ReportsWithoutScene})
    {
        Game game({.assets = ASSETS_FOLDER, .seed = 1});
        // Without segments the services do not come up and the container stays incomplete. With a
        // wrong address the services are complete and just the scene is missing.
        if (reports == ReportsWithoutServices)
            game.assets().Get<SegmentationSettingsData>("SegmentationSettingsData").segments.clear();
        else
            game.assets().Get<SceneData>("SceneData").gameplaySceneReference.address = "Nowhere";
        Bootstrapper::BeforeSceneLoadedExecute(game);
        game.Frames(200, 0.5);
        EXPECT_EQ(ProviderContainer::Instance->isComplete(), reports == ReportsWithoutScene);
        EXPECT_TRUE(game.world().FindObject("ServiceContainer/StartFailure"));
        EXPECT_EQ(game.scenes().active(), "");
        game.Close();
        // Counted after Close, so that a report made while closing would be noticed too.
        EXPECT_EQ(game.crash().reports().size(), reports);
    }
}

TEST(Start, EndsWithTheCauseWhenTheGamesOwnSettingsAreDamaged)
{
    const TemporaryFolder folder;
    // A copy is damaged in place of the real assets.
    std::filesystem::copy(ASSETS_FOLDER, folder.path(), std::filesystem::copy_options::recursive);
    // Of a service, and of the city.
    for (const std::string name : {"AdvertsServiceData", "GameManagerData"})
    {
        const std::string file = "settings/" + name + ".json";
        // The text breaks off after the comma, so it is no valid JSON. The log must name the file.
        folder.Write(file, "{\"type\": \"" + name + "\", ");
        Game game({.assets = folder.path(), .seed = 1});
        Bootstrapper::BeforeSceneLoadedExecute(game);
        game.Frames(200, 0.5);
        EXPECT_TRUE(game.world().FindObject("ServiceContainer/StartFailure")) << name;
        EXPECT_TRUE(game.log().Has(LogKind::Data, name + ".json: "));
        // Puts the good file back, so that the next pass has a single damaged one.
        std::filesystem::copy_file(ASSETS_FOLDER "/" + file, folder.path() / file,
                                   std::filesystem::copy_options::overwrite_existing);
    }
}

TEST(Scenes, LoadOneAtATimeAndSurviveAFailure)
{
    Game game({.assets = ASSETS_FOLDER, .seed = 1});
    SceneData& data = game.assets().Get<SceneData>("SceneData");
    // The menu cannot be loaded, while the gameplay address leads to a small scene that can. Both
    // are set before the start.
    data.menuSceneReferenceAndroid.address = "Nowhere";
    data.gameplaySceneReference.address = "InterfaceSample";
    Bootstrapper::BeforeSceneLoadedExecute(game);
    // It would load a scene of its own.
    ProviderContainer::Instance->SetEnabled(false);
    SceneProvider& scenes = ProviderContainer::Instance->sceneProvider();
    std::string trace;
    const auto load = [&] {
        scenes.LoadGameplay([&] { trace += game.scenes().active() + " "; });
        EXPECT_EQ(game.assets().priority(), LoadPriority::High);
        game.Frames(10, 0.1);
        // The first load is still under way after 1 s. Both further requests must be dropped with
        // their callbacks, so neither word may appear in the trace.
        scenes.LoadGameplay([&] { trace += "second "; });
        scenes.LoadMainMenu([&] { trace += "menu "; });
        game.Frames(100, 0.1);
    };
    load();
    scenes.LoadMainMenu([&] { trace += "menu "; });
    game.Frames(10, 0.1);
    // The failed load gives one report and no callback. The scene before stays, the loader goes
    // and the priority falls back, which leaves the provider ready for another load.
    EXPECT_EQ(game.crash().reports().size(), 1u);
    EXPECT_EQ(game.scenes().active(), "InterfaceSample");
    EXPECT_FALSE(game.world().Find<LoaderScreen>(Inactive::Included));
    EXPECT_EQ(game.assets().priority(), LoadPriority::BelowNormal);
    // As when a screen of the scene opens while it loads.
    game.clock().SetTimeScale(0);
    load();
    EXPECT_EQ(trace, "InterfaceSample InterfaceSample ");
}
