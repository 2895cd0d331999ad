/*
 * Plays the end of a job, from the completed order to the money in the inventory. FinishRide fires
 * the event of a completed ride, the rewards screen counts up while game time first runs on and
 * then stops, and Tap presses its buttons. The tests hold that the pay of 60 + 9 = 69 arrives when
 * the screen closes, reaches the disk, doubles after an advert and survives the loss of the scene.
 */
#include "core/adverts/consent_provider.h"
#include "core/saving/save_machine.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/player_handler.h"
#include "jobs/jobs_module.h"
#include "jobs/levels/mini_game_handler.h"
#include "jobs/mini_game_machine.h"
#include "platform/data/preferences.h"
#include "platform/services/adverts.h"
#include "tests/flow/game_play.h"
#include "tests/temporary_folder.h"

using namespace game;

namespace
{

struct Payout : GamePlay
{
    using GamePlay::GamePlay;

    MiniGameHandler& handler = root->jobs().miniGameHandler();
    MasteringHandler& mastering = root->jobs().masteringHandler();

    int money() const { return services.inventoryMachine().settings().GetMoneyAmount(); }
    void FinishRide(int stars)
    {
        services.eventMachine().FireOrderComplete({.MiniGameType = MiniGameType::Taxi,
                                                   .Price = 60,
                                                   .Bonus = 9,
                                                   .BonusTitle = "What a ride!",
                                                   .Stars = stars});
    }
    // Runs whole frames only: the cast drops any remainder.
    void Run(double seconds) { game.Frames(int(seconds / Frame), Frame); }
    // Raises the click straight on the button found by name. False means there was nothing to
    // touch, which the tests use to show that a button is not offered yet or no longer.
    bool Tap(const char* name)
    {
        Element* const button = game.interface().FindTouchable(name);
        if (button)
            button->object().Find<Button>()->onClick.Raise();
        return button;
    }
};

TEST_F(Payout, CountsThenPaysWhenThePlayerCloses)
{
    const int before = money();
    FinishRide(4);
    EXPECT_TRUE(handler.IsRewardsScreenOpened());
    Run(0.6);
    EXPECT_GT(game.clock().timeScale(), 0) << "the game goes on until the screen covers it";
    Run(0.6);
    EXPECT_EQ(game.clock().timeScale(), 0);
    EXPECT_TRUE(root->playerMachine().explorationState().isPause());
    EXPECT_EQ(money(), before);
    EXPECT_FALSE(Tap("ContinueButton")) << "while it counts";
    Run(4);
    ASSERT_TRUE(Tap("ContinueButton"));
    EXPECT_EQ(money(), before + 69);
    EXPECT_EQ(handler.GetCurrentLevelSumXp(MiniGameType::Taxi), 100);
    EXPECT_EQ(mastering.GetLevel(LevelType::Taxi).Level, 2);
    EXPECT_GT(game.clock().timeScale(), 0);
    EXPECT_FALSE(root->playerMachine().explorationState().isPause());
    services.saveMachine().LoadAll();
    EXPECT_EQ(money(), before + 69) << "it is saved already";
}

// Comes before Payout among the bases of PayoutOnDisk, so the folder exists when its path is
// passed on and outlives the game that writes to it.
struct PlayerFolder
{
    TemporaryFolder folder;
};

struct PayoutOnDisk : PlayerFolder, Payout
{
    PayoutOnDisk() : Payout(false, folder.path()) {}
    /// What the next start finds if the game ends now without a word.
    std::string Kept(const char* record)
    {
        // Reads a copy, so that a second Preferences never opens the file the running game uses.
        // Each call overwrites the copy of the last one.
        const std::filesystem::path copy = folder.path() / "copy.json";
        std::filesystem::copy_file(folder.path() / "preferences.json", copy,
                                   std::filesystem::copy_options::overwrite_existing);
        return Preferences(copy, game.log()).GetText(record);
    }
};

TEST_F(PayoutOnDisk, IsThereAsSoonAsTheScreenCloses)
{
    FinishRide(4);
    Run(5);
    const std::string money = Kept("inventory.storage");
    const std::string level = Kept("player.storage");
    ASSERT_TRUE(Tap("ContinueButton"));
    EXPECT_NE(Kept("inventory.storage"), money);
    EXPECT_NE(Kept("player.storage"), level);

    // A winter run pays by its quest: what has changed by the time he is back counts.
    MiniGameMachine& jobs = root->jobs().miniGameMachine();
    jobs.CollectorPlay();
    // Written at the moment the state is left, with no save asked for here: finding it on disk
    // shows that a save follows the exit.
    const Subscription back =
        jobs.collectorState().OnExitStateEvent.Subscribe([this] { game.preferences().SetText("run", "over"); });
    root->jobs().collectorHandler().FinishActivity();
    for (int i = 0; i < 600 && jobs.collectorState().isActive(); ++i)
        game.Frame(Frame);
    EXPECT_EQ(Kept("run"), "over");
}

TEST_F(Payout, AnAdvertDoublesItOnce)
{
    services.consentProvider().RequireConsent();
    Run(1);
    const int before = money();
    FinishRide(3);
    Run(5);
    const Handle<MiniGameRewardsScreenView> view = game.world().Find<MiniGameRewardsScreenView>();
    EXPECT_EQ(std::ranges::count_if(view->stars, [](const auto& star) { return star->active(); }), 3);
    const auto lines = view->orderRewardsContainer->FindAllDown<MiniGameOrderRewardItemView>();
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_EQ(lines[1]->rewardTitle->text(), "What a ride!");
    ASSERT_TRUE(Tap("MultiplyButton"));
    // Gives the advert 1.5 seconds before it is ended.
    game.Frames(3, 0.5);
    game.adverts().Finish();
    Run(5);
    EXPECT_FALSE(Tap("MultiplyButton"));
    ASSERT_TRUE(Tap("CloseButton"));
    // (60 + 9) * 2 = 138; the experience checked below is not doubled.
    EXPECT_EQ(money(), before + 138);
    EXPECT_EQ(handler.GetCurrentLevelSumXp(MiniGameType::Taxi), 100);
}

TEST_F(Payout, IsNotLostWithTheScene)
{
    const int before = money();
    FinishRide(4);
    // Cuts the screen off before anything can be tapped: the money has to come from the teardown
    // and not from a button.
    Run(0.2);
    root->object().Destroy();
    game.Frame(Frame);
    EXPECT_EQ(money(), before + 69);
    EXPECT_GT(game.clock().timeScale(), 0);
}

} // namespace
