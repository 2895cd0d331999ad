/*
 * Checks how events move the badge counters and lead to notices. The fixture gives a test one
 * event hub, one set of counters and one quest collection to share with its handler. The handler
 * gets Init and then AddListeners, and after that the test raises events by hand. Results are read
 * from the counters or from a trace that the subscriptions write.
 */
#include "core/services/counters_handler.h"
#include "core/services/counters_provider.h"
#include "flow/player_attention.h"
#include "flow/startup_notifications_handler.h"
#include "progression/quests/daily_quests_controller.h"
#include "tests/missions/plain_mission.h"
#include "tests/progression/plain_quest.h"
#include "tests/progression/services.h"

using namespace game;

namespace
{

/// What the badges and notices listen to.
struct Badges : Services
{
    EventMachine& hub = services.eventMachine();
    CountersProvider& counters = services.countersProvider();
    DailyQuestsController questsInScene{quests};
    PlainStory missions;
};

} // namespace

TEST_F(Badges, OfDailyQuestsGrowUntilThePlayerLooks)
{
    CountersHandler handler(counters);
    handler.Init(hub, questsInScene, missions);
    handler.AddListeners();
    const auto badge = [&] { return counters.GetCount("quests.cnt"); };

    const auto quest = std::make_shared<PlainQuest>(game);
    // A bundle raised with false adds nothing. Two raised with true add just 1, as nobody has
    // looked in between.
    quests.OnBundleCreatedEvent.Raise(false);
    EXPECT_EQ(badge(), 0);
    quests.OnBundleCreatedEvent.Raise(true);
    quests.OnBundleCreatedEvent.Raise(true);
    EXPECT_EQ(badge(), 1);
    quests.OnItemCompleteEvent.Raise(quest);
    EXPECT_EQ(badge(), 2);
    // Completing the quest added 1, but once its reward is received the same event must leave the
    // badge at 2.
    quest->SetRewardReceived(true);
    quests.OnItemCompleteEvent.Raise(quest);
    EXPECT_EQ(badge(), 2);

    const std::function<void()> looks[] = {[&] { hub.FireDailyQuestsShow("phone"); },
                                           [&] { questsInScene.OnQuestsRewardReceivedEvent.Raise(); },
                                           [&] { questsInScene.OnItemRewardReceivedEvent.Raise(quest); },
                                           [&] { questsInScene.OnItemSkippedEvent.Raise(quest); }};
    for (const auto& look : looks)
    {
        quests.OnBundleCreatedEvent.Raise(true);
        // The first pass still carries the 2 from above, to which a further bundle adds nothing.
        // Later passes start from the 0 of the last look, so the bundle makes 1.
        EXPECT_EQ(badge(), &look == looks ? 2 : 1);
        look();
        EXPECT_EQ(badge(), 0);
    }
}

TEST_F(Badges, GrowWithTimersReachedLimitsAndTheMissionThatOpensPistols)
{
    CountersHandler handler(counters);
    handler.Init(hub, questsInScene, missions);
    handler.AddListeners();
    hub.FireTimerStopped("Shop.Cars");
    hub.FireTimerCounterRemoved("Shop.Food", true);
    hub.FireTimerCounterRemoved("Shop.Cars", false);
    missions.OnCompleteEvent.Raise(std::make_shared<PlainMission>("m4"));
    // Shop.Cars has 1 for its stopped timer and Shop.Food 1 for its removal with true. The removal
    // with false and mission m4 add nothing.
    EXPECT_EQ(counters.GetTotalCount(), 2);
    missions.OnCompleteEvent.Raise(std::make_shared<PlainMission>("m5"));
    missions.OnCompleteEvent.Raise(std::make_shared<PlainMission>("m5"));
    EXPECT_EQ(counters.GetCount("Shop.WeaponsCategory.WeaponsPistols"), 1);
    handler.RemoveListeners();
    hub.FireTimerStopped("Shop.Cars");
    EXPECT_EQ(counters.GetCount("Shop.Cars"), 1);
}

TEST_F(Badges, NoticesTellOfNewQuestsOnceThenOfRewards)
{
    StartupNotificationsHandler handler;
    handler.Init(battlePass, quests, questsInScene, hub, services.playerAttention());
    handler.AddListeners();
    std::string trace;
    const Subscription created = hub.OnQuestsCreatedNotification.Subscribe([&] { trace += "created "; });
    const Subscription rewards = hub.OnQuestsRewardsNotification.Subscribe([&] { trace += "rewards "; });
    const Subscription pass = hub.OnBattlePassRewardsNotification.Subscribe([&] { trace += "season "; });
    // Lets the time of peace pass, raises the event and hands back the trace while emptying it, so
    // that a step does not see the notices of the one before.
    const auto begin = [&] {
        game.Frame(double(PlayerAttention::Peace));
        questsInScene.OnBeforeTrackingStartEvent.Raise();
        return std::exchange(trace, {});
    };

    EXPECT_EQ(begin(), "");
    Configure(Winter);
    EXPECT_EQ(begin(), "season created ");
    LoadAgain();
    // New quests already told of stay untold after loading, while the season notice comes again.
    EXPECT_EQ(begin(), "season ");
    const QuestTrackerPtr quest = quests.GetFirstActiveQuest();
    quest->Skip();
    EXPECT_EQ(begin(), "season rewards ");
    quests.SetTrackerRewardReceived(quest);
    EXPECT_EQ(begin(), "season ");
}
