#include "core/start/loading_priority_provider.h"
#include "platform/game.h"
#include "tests/temporary_folder.h"
#include "world/streaming/performance_handler.h"
#include "world/streaming/world_module.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

/// Sections of 100 metres in a row along z, each with one cell in its middle.
struct Streaming : testing::Test
{
    static constexpr int Count = 12;
    static constexpr double Frame = 0.1;

    struct Cells : TemporaryFolder
    {
        Cells()
        {
            for (int i = 0; i < Count; ++i)
                Write("templates/Cell" + std::to_string(i) + ".json", "{\"name\": \"Cell" + std::to_string(i) + "\"}");
        }
    };
    Cells assets;
    Game game{{.assets = assets.path()}};
    WorldMap map;
    WorldTraverseSettings normal;
    WorldTraverseSettings low;
    WorldSettings settings;
    std::optional<WorldTraverse> traverse;
    std::optional<WorldExplorer> explorer;

    Streaming()
    {
        std::vector<SectionModel> sections(Count);
        for (int i = 0; i < Count; ++i)
        {
            const std::string name = "Cell" + std::to_string(i);
            const float z = float(i) * 100;
            const PositionModel place{{0, 0, z + 50}, {true, {50, 0, z + 100}, {-50, 0, z}}};
            sections[std::size_t(i)] = {place, {{{name}, place, name}}};
        }
        map.SetData(1, Count, std::move(sections));
        normal.cellsObserveRadius = 400;
        low.sectionsSiblingsCount = 1;
        settings.worldMap = &map;
        settings.worldTraverseNormalQuality = &normal;
        settings.worldTraverseLowQuality = &low;
        traverse.emplace(settings);
        explorer.emplace(game, *traverse, settings);
    }
    /// What the camera sees for so long.
    void Look(float z, float direction, double seconds)
    {
        for (double time = 0; time < seconds; time += Frame)
        {
            game.Frame(Frame);
            explorer->Update({0, 0, z}, {0, 0, direction}, game.clock().time());
            explorer->Flush(game.clock().time());
        }
    }
    /// Numbers of the cells that stand.
    std::string Standing()
    {
        std::string all;
        for (int i = 0; i < Count; ++i)
        {
            if (game.world().FindObject("Cell" + std::to_string(i)))
                all += (all.empty() ? "" : " ") + std::to_string(i);
        }
        return all;
    }
};

} // namespace

TEST_F(Streaming, LoadsFarAheadAndLittleBehind)
{
    Look(550, 1, 2);
    // 400 metres ahead, 100 behind, and no more than three sections away.
    EXPECT_EQ(Standing(), "4 5 6 7 8");
    Look(550, -1, 2);
    EXPECT_EQ(Standing(), "2 3 4 5 6 7 8");
    // Off the map the nearest section counts.
    Look(-500, 1, 8);
    EXPECT_EQ(Standing(), "");
    Look(-100, 1, 2);
    EXPECT_EQ(Standing(), "0 1 2");
}

TEST_F(Streaming, KeepsASectionForAWhileAfterItWasLeft)
{
    Look(50, 1, 2);
    EXPECT_EQ(Standing(), "0 1 2 3");
    Look(1150, -1, 3);
    EXPECT_EQ(Standing(), "0 1 2 3 8 9 10 11");
    Look(50, 1, 2);
    Look(1150, -1, 4);
    EXPECT_EQ(Standing(), "0 1 2 3 8 9 10 11");
    Look(1150, -1, 4);
    EXPECT_EQ(Standing(), "8 9 10 11");
}

TEST_F(Streaming, APreloadedPlaceWaitsForThePlayer)
{
    Look(1150, -1, 2);
    game.assets().DelayLoad("Cell1", 5);
    const Task<> preload = explorer->Preload({0, 0, 50}, game.clock().time());
    EXPECT_TRUE(explorer->IsPreloading());
    game.Frames(3, Frame);
    EXPECT_FALSE(preload.ended());
    game.Frames(5, Frame);
    EXPECT_TRUE(preload.ended());
    Look(1150, -1, 25);
    EXPECT_EQ(Standing(), "0 1 8 9 10 11");
    Look(1150, -1, 15);
    EXPECT_EQ(Standing(), "8 9 10 11");
}

TEST_F(Streaming, APreloadAwaitsWhatIsOnItsWayAlready)
{
    game.assets().DelayLoad("Cell1", 20);
    Look(50, 1, 1.2);
    const Task<> preload = explorer->Preload({0, 0, 50}, game.clock().time());
    game.Frames(5, Frame);
    EXPECT_FALSE(preload.ended());
    game.Frames(20, Frame);
    EXPECT_TRUE(preload.ended());
    EXPECT_EQ(Standing(), "0 1 2 3");
}

TEST_F(Streaming, ACellThatCannotBeLoadedHoldsNothingUp)
{
    game.assets().FailLoad("Cell1");
    Look(50, 1, 2);
    EXPECT_EQ(Standing(), "0 2 3");
    EXPECT_EQ(game.log().failures(), 1);
    Look(350, 1, 2);
    EXPECT_EQ(Standing(), "0 2 3 4 5 6");
    EXPECT_EQ(game.log().failures(), 1) << "tried again only after its section was unloaded";
    Look(1150, 1, 8);
    Look(50, 1, 2);
    EXPECT_EQ(game.log().failures(), 2);
}

TEST_F(Streaming, EndsWithItsSceneInTheMiddleOfAPass)
{
    Look(50, 1, 1.1);
    explorer.reset();
    game.Frames(5, Frame);
    EXPECT_EQ(Standing(), "");
    EXPECT_EQ(game.log().failures(), 0);
}

TEST_F(Streaming, LoadingIsFastWhileAPreloadOrAGreatCinematicLasts)
{
    WorldModule module(game, settings);
    PlayerMachine player(game);
    LoadingPriorityProvider priority(game.assets());
    PerformanceHandler performance;
    performance.Init(player, module, priority);
    performance.AddListeners();
    CutSceneState& cutScene = player.cutSceneState();
    cutScene.OnCinematicEnterEvent.Raise(Cinematic::Shop);
    EXPECT_FALSE(priority.isFastMode());
    cutScene.OnCinematicExitEvent.Raise();

    cutScene.OnCinematicEnterEvent.Raise(Cinematic::Intro);
    EXPECT_TRUE(priority.isFastMode());
    const Task<> preload = module.Preload({0, 0, 50});
    cutScene.OnCinematicExitEvent.Raise();
    EXPECT_TRUE(priority.isFastMode());
    game.Frames(20, Frame);
    ASSERT_TRUE(preload.ended());
    EXPECT_FALSE(priority.isFastMode());

    // The scene ends before either does.
    cutScene.OnCinematicEnterEvent.Raise(Cinematic::Outro);
    const Task<> lost = module.Preload({0, 0, 1150});
    performance.RemoveListeners();
    EXPECT_FALSE(priority.isFastMode());
}
