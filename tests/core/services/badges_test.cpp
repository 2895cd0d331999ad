#include "core/services/counter_observer_service.h"
#include "core/services/counters_handler.h"
#include "core/services/counters_provider.h"
#include "flow/event_machine.h"
#include "flow/startup_notifications_handler.h"
#include "platform/game.h"
#include "progression/battlepass/bp_provider.h"
#include "progression/quests/daily_quests_controller.h"
#include "progression/quests/daily_quests_provider.h"
#include "tests/missions/plain_mission.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

struct Quest : IQuestTracker
{
    bool finished = true;
    bool received = false;
    std::string GetRuleId() const override { return "quest"; }
    std::string GetTitle() const override { return "Quest"; }
    bool CountsMissions() const override { return false; }
    bool IsFinished() const override { return finished; }
    bool IsRewardReceived() const override { return received; }
};

/// What the badges and notices listen to.
struct Badges : testing::Test
{
    Game game;
    EventsSettings events;
    EventMachine hub{game, events};
    Storage<NotificationsCountersStorage> countersStorage{game, "counters.storage"};
    CountersProvider counters{countersStorage};
    Storage<QuestsStorage> questsStorage{game, "bp.quests.storage"};
    DailyQuestsProvider quests{questsStorage};
    DailyQuestsController questsInScene;
    PlainStory missions;
};

} // namespace

TEST_F(Badges, OfDailyQuestsGrowUntilThePlayerLooks)
{
    CounterObserverService observer(counters, quests);
    CountersHandler handler(counters);
    handler.Init(hub, questsInScene, missions);
    observer.AddListeners();
    handler.AddListeners();
    const auto badge = [&] { return counters.GetCount("quests.cnt"); };

    Quest quest;
    quests.OnBundleCreatedEvent.Raise(false);
    EXPECT_EQ(badge(), 0);
    quests.OnBundleCreatedEvent.Raise(true);
    quests.OnBundleCreatedEvent.Raise(true);
    EXPECT_EQ(badge(), 1);
    quests.OnItemCompleteEvent.Raise(quest);
    EXPECT_EQ(badge(), 2);
    quest.received = true;
    quests.OnItemCompleteEvent.Raise(quest);
    EXPECT_EQ(badge(), 2);

    const std::function<void()> looks[] = {[&] { hub.FireDailyQuestsShow("phone"); },
                                           [&] { questsInScene.OnQuestsRewardReceivedEvent.Raise(); },
                                           [&] { questsInScene.OnItemRewardReceivedEvent.Raise(quest); },
                                           [&] { questsInScene.OnItemSkippedEvent.Raise(quest); }};
    for (const auto& look : looks)
    {
        quests.OnBundleCreatedEvent.Raise(true);
        EXPECT_EQ(badge(), &look == looks ? 2 : 1);
        look();
        EXPECT_EQ(badge(), 0);
    }
    observer.RemoveListeners();
    quests.OnBundleCreatedEvent.Raise(true);
    EXPECT_EQ(badge(), 0);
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
    BpProvider battlePass;
    StartupNotificationsHandler handler;
    handler.Init(battlePass, quests, questsInScene, hub);
    handler.AddListeners();
    std::string trace;
    const Subscription created = hub.OnQuestsCreatedNotification.Subscribe([&] { trace += "created "; });
    const Subscription rewards = hub.OnQuestsRewardsNotification.Subscribe([&] { trace += "rewards "; });
    const Subscription season = hub.OnBattlePassRewardsNotification.Subscribe([&] { trace += "season "; });
    const auto begin = [&] { questsInScene.OnBeforeTrackingStartEvent.Raise(); };

    begin();
    EXPECT_EQ(trace, "");
    const auto quest = std::make_shared<Quest>();
    quests.bundle = std::make_unique<QuestBundle>();
    quests.bundle->AddTracker(quest);
    questsStorage.GetData()->startDate = 86400;
    begin();
    // The record was saved.
    questsStorage.Load();
    begin();
    EXPECT_EQ(trace, "created rewards ");
    quest->received = true;
    begin();
    quest->received = quest->finished = false;
    begin();
    EXPECT_EQ(trace, "created rewards ");
}
