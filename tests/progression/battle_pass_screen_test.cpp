/*
 * Opens the battle pass screen as a player would and taps its buttons, then compares what the
 * screen shows with what the services behind it have booked. Rewards and experience are given at
 * once, while the labels and messages follow with animations, so the tests look both before and
 * after Run. Views are fetched anew by the helpers, as the screen exists only while it is open.
 */
#include "progression/battlepass/screen/bp_entry_button.h"
#include "progression/battlepass/screen/bp_screen_view.h"
#include "progression/battlepass/screen/daily_quest_entry_button.h"
#include "tests/progression/services.h"

using namespace game;

namespace
{

struct BattlePassScreen : Services
{
    BattlePassScreen()
    {
        Configure(Winter);
        // As in the city.
        game.clock().SetTimeScale(0);
    }
    BpScreenView& view() { return *game.world().Find<BpScreenView>(); }
    BpLevelCardView& Level(int index)
    {
        return *view().rewardsScreen->levelsContainer->child(index).Find<BpLevelCardView>();
    }
    BpQuestCardView& QuestCard(int index)
    {
        // Cards are dealt across the columns row by row. With 3 columns, card 5 is in column 5 % 3
        // = 2 at place 5 / 3 = 1.
        const auto& columns = view().questsScreen->listsContainers;
        const auto count = int(columns.size());
        return *columns[std::size_t(index % count)]->object().child(index / count).Find<BpQuestCardView>();
    }
    void Choose(TabName name)
    {
        for (const TabScreenDesign& tab : view().tabs)
        {
            if (tab.tabName == name)
                tab.tabButtonView->button->onClick.Raise();
        }
    }
    void Run(float seconds) { game.Frames(int(seconds * 30), 1.0f / 30); }
    const std::string& xp() { return view().currentXp->text(); }
};

} // namespace

TEST_F(BattlePassScreen, GivesEachRewardForATap)
{
    // A level costs 200, so this reaches the first reward and no more.
    season.IncrementXp(*season.GetActiveSeason(), 200);
    battlePass.ShowRewards("test");
    ASSERT_EQ(view().rewardsScreen->levelsContainer->childCount(), 15);
    Level(0).regularReward->button->onClick.Raise();
    // The second tap must not pay again: money stays at 100.
    Level(0).regularReward->button->onClick.Raise();
    EXPECT_EQ(money(), 100);
    EXPECT_TRUE(view().collectScreen->object().active());
    EXPECT_EQ(view().collectScreen->title->text(), "x100");
    view().collectScreen->collectButton->onClick.Raise();
    EXPECT_FALSE(view().collectScreen->object().active());

    // The premium one of that level is next.
    const Vector2 corner = view().rewardsScreen->finger->screenPosition();
    // The finger is expected at the corner of the card's frame with the greatest x and the rect's
    // own y, compared on the screen because the two have different parents.
    const Placement next = Level(0).premiumReward->container->placement();
    EXPECT_LT(Length(corner - next.ToScreen({next.rect().max().x, next.rect().y})), 1);

    // Indices start at 0, so this is level 6, which he hasn't reached; the tap gives a message
    // instead of a reward.
    Level(5).premiumReward->button->onClick.Raise();
    ASSERT_EQ(view().messages->childCount(), 1);
    EXPECT_EQ(view().messages->child(0).Find<BpMessageView>()->text->text(), "Reach level 6");
    Run(3);
    EXPECT_EQ(view().messages->childCount(), 0);
}

TEST_F(BattlePassScreen, CountsExperienceWhenItHasArrived)
{
    const std::vector<QuestTrackerPtr> list = quests.GetTrackersSortedByPriority();
    // The first one counts the others.
    for (const std::size_t i : {1, 2, 3})
        list[i]->Skip();
    battlePass.ShowQuests("test");
    // The finger points at the first card that can be claimed and moves on to 3 once 1 and 2 are
    // taken.
    EXPECT_TRUE(QuestCard(1).finger->active());
    QuestCard(1).claimButton->onClick.Raise();
    QuestCard(2).claimButton->onClick.Raise();
    EXPECT_FALSE(QuestCard(2).claimButton->object().active());
    EXPECT_TRUE(QuestCard(3).finger->active());
    // Each quest gives 60. The season has both at once, but the label waits at 0 until they have
    // flown to it.
    EXPECT_EQ(season.GetNextLevelXpEarned(*season.GetActiveSeason()), 120);
    EXPECT_EQ(xp(), "0/200");
    Run(3);
    EXPECT_EQ(xp(), "120/200");

    // What is on its way when he leaves the tab counts at once, and later ones fly again.
    QuestCard(3).claimButton->onClick.Raise();
    // Leaving the tab cuts the flight short, so 120 + 60 must show after half a second.
    Choose(TabName::Rewards);
    Run(0.5f);
    EXPECT_EQ(xp(), "180/200");
    Choose(TabName::Quests);
    // At 180 of 200 another 20 would be enough for the second level.
    list[4]->Skip();
    QuestCard(4).claimButton->onClick.Raise();
    Run(2);
    EXPECT_EQ(view().currentLevel->text(), "2");
}

TEST_F(BattlePassScreen, ExplainsEachQuest)
{
    battlePass.ShowQuests("test");
    BpQuestsScreenView& tab = *view().questsScreen;
    int turned = 0;
    int pinned = 0;
    for (int i = 0; i < int(quests.GetTrackersSortedByPriority().size()); ++i)
    {
        const BpQuestCardView& card = QuestCard(i);
        const bool hasInfo = card.infoIcon->active();
        const bool canBePinned = card.showOnMap->object().active();
        card.button->onClick.Raise();
        Run(1);
        EXPECT_EQ(card.backLayer->active(), hasInfo);
        // Once a quest that can be shown on the map has been tapped, the message stays, also for
        // later cards that have none.
        EXPECT_EQ(tab.navigationHelpMessage->object().active(), canBePinned || pinned > 0);
        turned += hasInfo;
        pinned += canBePinned;
    }
    // Without these the loop would pass just as well if no card had any information or place on
    // the map.
    EXPECT_GT(turned, 0);
    EXPECT_GT(pinned, 0);
    tab.questSkipView->selectQuestButton->onClick.Raise();
    EXPECT_FALSE(tab.navigationHelpMessage->object().active()) << "the one for skips has its place";
}

TEST_F(BattlePassScreen, GoesWithItsSceneFromEitherTab)
{
    for (const bool showsQuests : {false, true})
    {
        // The second time round also shows that a new screen can be opened after the first was
        // destroyed from outside.
        showsQuests ? battlePass.ShowQuests("test") : battlePass.ShowRewards("test");
        view().object().Destroy();
        EXPECT_FALSE(battlePass.HasScreen());
    }
}

TEST_F(BattlePassScreen, IsOpenedByButtonsThatGoWithTheSeason)
{
    Object& hud = game.world().Instantiate(*game.assets().FindTemplate("ProgressionHud"));
    BpEntryButtonView& pass = *hud.FindDown<BpEntryButtonView>();
    DailyQuestsEntryButtonView& list = *hud.FindDown<DailyQuestsEntryButtonView>();
    // The presenters fill the views and follow the services for as long as they live, so they are
    // kept to the end of the test.
    const BpEntryButtonPresenter passButton(battlePass, pass);
    const DailyQuestEntryButtonPresenter questsButton(battlePass, list);
    EXPECT_EQ(pass.level->text(), "1");
    EXPECT_EQ(list.counter->text(), "0/8");
    quests.GetTrackersSortedByPriority()[1]->Skip();
    EXPECT_EQ(list.counter->text(), "1/8");
    EXPECT_TRUE(list.alert->active());
    list.button->onClick.Raise();
    EXPECT_TRUE(view().questsScreen->object().active());
    view().closeButton[0]->onClick.Raise();
    // An empty configuration has no season, and both buttons have to hide themselves.
    Configure("{}");
    Later(0);
    EXPECT_FALSE(pass.object().active());
    EXPECT_FALSE(list.object().active());
}
