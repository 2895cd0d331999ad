#include "navigation/navigator/target_list.h"
#include "progression/records.h"
#include "tests/progression/plain_quest.h"
#include "tests/progression/services.h"

#include <set>

using namespace game;

namespace
{

/// What the quest model tells, one word for each event.
struct Days : Services
{
    Days()
    {
        const auto note = [this](const char* event) {
            return [this, event](const QuestTrackerPtr& quest) { trace += event + quest->GetRuleId() + " "; };
        };
        _heard.Add(quests.OnItemCompleteEvent.Subscribe(note("done:")));
        _heard.Add(quests.OnItemRewardReceivedEvent.Subscribe(note("paid:")));
        _heard.Add(quests.OnItemFailedEvent.Subscribe(note("failed:")));
        _heard.Add(quests.OnItemSkippedEvent.Subscribe(note("skipped:")));
        _heard.Add(quests.OnBundleExpiredEvent.Subscribe([this] { trace += "expired "; }));
        _heard.Add(quests.OnBundleCreatedEvent.Subscribe([this](bool isNew) { trace += isNew ? "new " : "kept "; }));
    }
    std::string Taken() { return std::exchange(trace, {}); }
    QuestTrackerPtr Quest(const std::string& id)
    {
        for (const QuestTrackerPtr& quest : quests.GetTrackers())
        {
            if (quest->GetRuleId() == id)
                return quest;
        }
        ADD_FAILURE() << "no quest " << id;
        return nullptr;
    }
    const QuestsStorage& record() { return *quests.GetStorage().GetData(); }

    std::string trace;

private:
    Subscriptions _heard;
};

} // namespace

TEST(Quest, TellsOfProgressOnceAndOfStepsWorthANotice)
{
    Game game;
    const auto quest = std::make_shared<PlainQuest>(game, "rule", 20);
    std::string trace;
    const Subscription changed = quest->OnChangedEvent.Subscribe([&](const QuestTrackerPtr& told, bool step) {
        trace += std::to_string(told->GetProgress().GetPlayerCount()) + (step ? "! " : " ");
    });
    const Subscription done = quest->OnCompleteEvent.Subscribe([&](const QuestTrackerPtr&) { trace += "done "; });
    quest->rate = 10;
    for (const int amount : {7, 5, 2, 100, 1})
        quest->Increment(amount);
    EXPECT_EQ(trace, "7 12! 14 20! done ");
    EXPECT_EQ(quest->GetId(), "rule_20");
    quest->RestoreProgress(-2, 5);
    EXPECT_EQ(quest->GetProgress().GetPlayerCount(), 0);
    quest->RestoreProgress(7, 5);
    EXPECT_TRUE(quest->IsFinished());
    EXPECT_EQ(trace, "7 12! 14 20! done ");
}

TEST_F(Days, BeginWithTheQuestsOfTheLevel)
{
    EXPECT_EQ(quests.GetQuestsTotalCount(), 0);
    Configure(Winter);
    EXPECT_EQ(Taken(), "new ");
    int money = 0;
    int xp = 0;
    for (const QuestTrackerPtr& quest : quests.GetTrackers())
    {
        money += quest->GetRewardMoney();
        xp += quest->GetRewardXp();
    }
    EXPECT_EQ(quests.GetQuestsTotalCount(), 8);
    EXPECT_EQ(money, 1700);
    EXPECT_EQ(xp, 560);
    EXPECT_EQ(Quest("destroy_hydrants")->GetTitle(), "Knock over 3 hydrants");
    EXPECT_EQ(Quest("bundle_master")->GetProgress().GetTargetCount(), 7);
    EXPECT_EQ(record().level, 1);
    EXPECT_EQ(record().startDate, game.clock().localMidnight());

    Quest("distance")->TriggerIncrement();
    LoadAgain();
    battlePass.Initialize();
    EXPECT_EQ(Taken(), "kept ");
    EXPECT_EQ(Quest("distance")->GetProgress().GetPlayerCount(), 1);
}

TEST_F(Days, AreAlwaysFullAndVaried)
{
    Configure(Winter, R"({"variation": true})");
    for (int day = 0; day < 40; ++day)
    {
        std::map<QuestDifficulty, int> counts;
        std::set<std::string> kinds;
        for (const QuestTrackerPtr& quest : quests.GetTrackers())
        {
            ++counts[quest->GetDifficulty()];
            const BaseQuestRule& rule = quest->GetRule();
            kinds.insert(typeid(rule).name());
        }
        EXPECT_EQ(kinds.size(), 8) << "day " << day;
        EXPECT_EQ(counts[QuestDifficulty::Easy], 2);
        EXPECT_EQ(counts[QuestDifficulty::Medium], 3);
        EXPECT_EQ(counts[QuestDifficulty::Hard], 2);
        EXPECT_EQ(counts[QuestDifficulty::Master], 1);
        Later(24);
    }
}

TEST_F(Days, EndAtMidnightWithAReportOfWhatWasBegun)
{
    Configure(Winter);
    Later(11);
    EXPECT_EQ(Taken(), "new ") << "an hour is left";
    for (const char* const id : {"enter_game", "height", "stunt_count"})
        Quest(id)->Skip();
    Quest("play_time")->TriggerIncrement();
    Quest("distance")->TriggerIncrement();
    const QuestTrackerPtr late = Quest("defeat_any");
    Taken();
    quests.SetTrackerRewardReceived(Quest("height"));
    EXPECT_EQ(money(), 300);
    Taken();
    Later(1);
    EXPECT_EQ(Taken(), "failed:play_time expired paid:enter_game paid:stunt_count new ");
    EXPECT_EQ(money(), 700) << "what he has not claimed is not lost";
    EXPECT_EQ(season.GetNextLevelXpEarned(*season.GetActiveSeason()), 180);
    EXPECT_EQ(record().iteration, 1) << "another day on the same level";
    LoadAgain();
    battlePass.Initialize();
    EXPECT_EQ(money(), 700);
    Taken();

    // An advert for a skip was open over midnight.
    EXPECT_FALSE(quests.SkipQuest(late));
    EXPECT_EQ(quests.GetQuestSkipCounter(), std::pair(0, 3));
    Later(24);
    EXPECT_EQ(Taken(), "new ") << "nothing was begun";
}

TEST_F(Days, OfTwentyFiveHoursBringNewQuestsOnce)
{
    const char* const zone = getenv("TZ");
    const std::string before = zone ? zone : "";
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    tzset();
    // The clocks went back that morning.
    game.clock().SetUnixTime(Clock::FromLocal({2025, 10, 26, 12}));
    Configure(Winter);
    Later(10);
    Quest("distance")->TriggerIncrement();
    Taken();
    Later(1);
    Later(0);
    EXPECT_EQ(Taken(), "") << "at eleven at night";
    EXPECT_EQ(Quest("distance")->GetProgress().GetPlayerCount(), 1);
    Later(1);
    EXPECT_EQ(Taken(), "new ");
    zone ? setenv("TZ", before.c_str(), 1) : unsetenv("TZ");
    tzset();
}

TEST_F(Days, BeginAnewOnceAClockIsNoLongerFarAhead)
{
    constexpr int Year = 365 * 24;
    Configure(Winter);
    Later(Year);
    Taken();
    Later(-Year);
    EXPECT_EQ(Taken(), "new ");
    EXPECT_EQ(record().startDate, game.clock().localMidnight());
    Later(-13);
    Later(13);
    EXPECT_EQ(Taken(), "") << "set back by hours, over midnight";
}

TEST_F(Days, PayOnceAndForGood)
{
    Configure(Winter);
    const QuestTrackerPtr quest = Quest("play_time");
    EXPECT_TRUE(quests.SkipQuest(quest));
    EXPECT_FALSE(quests.SkipQuest(quest));
    EXPECT_FALSE(quests.CanBeSkipped(Quest("bundle_master")));
    EXPECT_EQ(Taken(), "new done:play_time skipped:play_time ");
    quests.SetTrackerRewardReceived(quest);
    LoadAgain();
    battlePass.Initialize();
    EXPECT_EQ(money(), 200);
    EXPECT_TRUE(Quest("play_time")->IsRewardReceived());
    EXPECT_EQ(season.GetNextLevelXpEarned(*season.GetActiveSeason()), 60);
    EXPECT_EQ(quests.GetQuestSkipCounter().first, 1);
}

TEST_F(Days, PayByThemselvesWhenSetSo)
{
    Configure(Winter, R"({"autoReward": true, "blackList": ["height"], "skipLimit": 1})");
    Taken();
    EXPECT_TRUE(quests.HasQuestToSkip());
    quests.SkipQuest(Quest("distance"));
    EXPECT_EQ(Taken(), "done:distance paid:distance skipped:distance ");
    EXPECT_EQ(money(), 100);
    EXPECT_FALSE(quests.HasQuestToSkip());
    for (const QuestTrackerPtr& tracker : quests.GetTrackers())
        EXPECT_NE(tracker->GetRuleId(), "height");
}

TEST_F(Days, KeepThePinnedQuestUntilItIsDoneOrAnotherLeads)
{
    Configure(Winter);
    const QuestTrackerPtr hydrants = Quest("destroy_hydrants");
    EXPECT_TRUE(quests.CanBeActivated(hydrants));
    EXPECT_FALSE(quests.CanBeActivated(Quest("distance"))) << "it leads nowhere";
    EXPECT_TRUE(quests.ToggleTargetToTracker(hydrants));
    EXPECT_FALSE(quests.ToggleTargetToTracker(hydrants));
    quests.ToggleTargetToTracker(hydrants);
    LoadAgain();
    battlePass.Initialize();
    ASSERT_TRUE(quests.GetActiveTracker());

    const auto own = std::make_shared<TargetList>("destroy_hydrants");
    const auto other = std::make_shared<TargetList>("mission");
    quests.OnTargetChanged(other, own);
    quests.OnTargetChanged(own, std::make_shared<TargetList>("destroy_hydrants"));
    EXPECT_TRUE(quests.GetActiveTracker());
    quests.OnTargetChanged(own, other);
    EXPECT_FALSE(quests.GetActiveTracker());

    quests.ToggleTargetToTracker(Quest("destroy_hydrants"));
    Quest("destroy_hydrants")->Skip();
    EXPECT_FALSE(quests.GetActiveTracker());
}
