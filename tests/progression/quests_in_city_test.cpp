#include "flow/damage/destructible.h"
#include "flow/machines/game_machine.h"
#include "flow/player_handler.h"
#include "jobs/jobs_module.h"
#include "jobs/mini_game_machine.h"
#include "navigation/map/mini_map_module.h"
#include "navigation/navigator/navigator_module.h"
#include "navigation/navigator/target_list.h"
#include "platform/picture/camera.h"
#include "player/health/health_manager.h"
#include "tests/flow/game_play.h"
#include "tests/progression/services.h"
#include "tests/world/plain_victim.h"
#include "vehicles/stunts/player_vehicle_stunts_observer.h"
#include "world/wanted/victims_handler.h"

using namespace game;

namespace
{

/// A scene in which quests of every rule count at once.
struct QuestsInCity : GamePlay
{
    QuestsInCity()
    {
        game.clock().SetUnixTime(Services::Noon);
        ConfigureBattlePass(game, services, Winter);
        Run(2);
        std::vector<BaseQuestRule*>& rules =
            game.assets().Get<DailyQuestsServiceData>("DailyQuestsServiceData").allRules;
        for (const char* const name : {"QuestOrdersTaxi", "QuestEarnCashTaxi", "QuestEventAction"})
        {
            if (BaseQuestRule& rule = game.assets().Get<BaseQuestRule>(name);
                std::ranges::find(rules, &rule) == rules.end())
                rules.push_back(&rule);
        }
        quests.CreateCheckupBundle(true);
    }
    void Run(double seconds) { game.Frames(int(seconds / Frame), Frame); }
    /// What a deed adds to the quests, but for the one that counts the others.
    std::string After(const std::function<void()>& deed)
    {
        std::vector<int> before;
        for (const QuestTrackerPtr& quest : quests.GetTrackers())
            before.push_back(quest->GetProgress().GetPlayerCount());
        deed();
        std::string changes;
        for (std::size_t i = 0; i < before.size(); ++i)
        {
            const IQuestTracker& quest = *quests.GetTrackers()[i];
            const int added = quest.GetProgress().GetPlayerCount() - before[i];
            if (added != 0 && quest.GetRuleId() != QuestBundle::QuestBundleMasterId)
                changes += quest.GetRuleId() + "+" + std::to_string(added) + " ";
        }
        return changes;
    }
    QuestTrackerPtr Quest(const std::string& id)
    {
        return *std::ranges::find(quests.GetTrackers(), id, &IQuestTracker::GetRuleId);
    }
    Destructible& Put(const char* name, Vector3 position)
    {
        return *game.world().Instantiate(*game.assets().FindTemplate(name), position, {}).Find<Destructible>();
    }
    void Break(Destructible& thing) { thing.Destruct(100000, thing.object().position(), player()); }
    void Kill(UnitCategory category, UnitType type, const Handle<Object>& killer)
    {
        PlainVictim victim(category, type, killer);
        root->victimsHandler().OnVictimDetected.Raise(victim);
    }

    DailyQuestsProvider& quests = services.dailyQuestsProvider();
    NavigatorModule& navigator = root->miniMapModule().navigator();
};

} // namespace

TEST_F(QuestsInCity, CountWhatTheirRulesAskFor)
{
    EXPECT_TRUE(Quest("enter_game")->IsFinished());
    InventoryMachine& inventory = services.inventoryMachine();
    EventMachine& events = services.eventMachine();
    const auto stunt = [&](float score, int count) {
        root->playerVehicleStuntsObserver().OnCompleteEvent.Raise(StuntData{.Score = score, .Count = count});
    };

    EXPECT_EQ(After([&] { inventory.ChangeMoneyAmount(30); }), "earn_cash+30 ") << "his first money";
    EXPECT_EQ(After([&] { inventory.ChangeMoneyAmount(5); }), "earn_cash+5 ");
    EXPECT_EQ(After([&] { inventory.ChangeMoneyAmount(-10); }), "spend_cash+10 ");
    EXPECT_EQ(After([&] { events.FireItemPicked(&inventory.GetMoneyItem(), 20); }), "earn_cash_street+20 ");
    EXPECT_EQ(After([&] { stunt(79, 1); }), "stunt_score+79 ");
    EXPECT_EQ(After([&] { stunt(60, 4); }), "earn_cash+2 earn_cash_stunts+2 stunt_count+1 stunt_score+240 ");

    Event<>& heal = root->playerHandler().GetHealthManager()->OnHeal;
    EXPECT_EQ(After([&] { heal.Raise(); }), "heal+1 ");
    game.clock().SetUnixTime(Services::Noon + 60);
    root->playerMachine().hospitalState().OnLeaveEvent.Raise(LeaveState::Payment);
    game.clock().SetUnixTime(Services::Noon + 65);
    EXPECT_EQ(After([&] { heal.Raise(); }), "") << "the hospital's work";
    game.clock().SetUnixTime(Services::Noon + 66);
    EXPECT_EQ(After([&] { heal.Raise(); }), "heal+1 ");
    EXPECT_EQ(After([&] { root->machine().arrestedState().OnExitStateEvent.Raise(); }), "out_of_prison+1 ");

    const Handle<Object> me = player();
    EXPECT_EQ(After([&] { Break(Put("Hydrant", {5, 0, 5})); }), "destroy_hydrants+1 ");
    EXPECT_EQ(After([&] { Kill(UnitCategory::Human, UnitType::Civilian, {}); }), "");
    EXPECT_EQ(After([&] { Kill(UnitCategory::Car, UnitType::Civilian, me); }), "wreck_cars+1 ");
    EXPECT_EQ(After([&] { Kill(UnitCategory::Human, UnitType::Police, me); }), "defeat_any+1 defeat_police+1 ");
    EXPECT_EQ(After([&] { Kill(UnitCategory::Human, UnitType::Prisoner, me); }),
              "defeat_any+1 defeat_gang_harbour+1 defeat_gang_park+1 defeat_gang_yard+1 ");

    GameMachine& law = root->machine();
    law.Vanish();
    law.Wanted();
    EXPECT_EQ(After([&] { law.Vanish(); }), "") << "from one star";
    law.Wanted();
    EXPECT_EQ(After([&] { law.IncrementWantedLevel(2); }), "reach_stars+1 ");
    EXPECT_EQ(After([&] { law.Vanish(); }), "escape+1 ");
}

TEST_F(QuestsInCity, CountJobs)
{
    EXPECT_EQ(After([&] {
                  services.eventMachine().FireOrderComplete(
                      {.MiniGameType = MiniGameType::Taxi, .Price = 20, .Bonus = 10});
              }),
              "earn_cash_taxi+30 orders_any+1 orders_taxi+1 ");

    const QuestTrackerPtr run = Quest("event_action");
    EXPECT_EQ(run->GetRewardMoneyText(), "???");
    MiniGameMachine& jobs = root->jobs().miniGameMachine();
    EXPECT_EQ(After([&] {
                  jobs.CollectorPlay();
                  jobs.CollectorStartCollecting({});
                  jobs.CollectorFinishCollecting({.PlayerRewardXp = 50, .PlayerRewardMoney = 70});
                  jobs.CollectorQuit();
              }),
              "event_action+1 ");
    EXPECT_EQ(run->GetRewardMoneyText(), "70");
    // Afterwards the player sees what it was worth.
    EXPECT_TRUE(services.battlePassProvider().HasScreen());
    EXPECT_TRUE(root->playerMachine().explorationState().isPause());
}

TEST_F(QuestsInCity, LookAtThePlayerNowAndThen)
{
    game.world().Create("Roof").Add<BoxCollider>().size = {10, 0.2f, 10};
    game.world().FindObject("Roof")->SetPosition({0, 41, 0});
    Run(1);
    const std::string changes = After([&] {
        player().SetPosition({0, 41.2f, 0});
        Run(10);
    });
    EXPECT_TRUE(changes.starts_with("distance+4")) << changes;
    EXPECT_TRUE(changes.ends_with("height+1 ")) << changes;
    EXPECT_EQ(After([&] { game.Frames(110, 0.5); }), "play_time+1 ");
    Object& drone = game.world().Create("Drone");
    drone.SetPosition({300, 60, 0});
    root->playerHandler().ChangeCamera(drone.Add<Camera>());
    EXPECT_FALSE(After([&] { Run(11); }).contains("distance")) << "he stands";

    root->jobs().miniGameMachine().CollectorPlay();
    player().SetPosition({4, 41.2f, 0});
    EXPECT_FALSE(After([&] { Run(11); }).contains("distance")) << "the way to the arena is no walk";
}

TEST_F(QuestsInCity, LeadToWhatTheyNeed)
{
    Destructible& near = Put("Hydrant", {5, 0, 5});
    Destructible& far = Put("Hydrant", {15, 0, 5});
    quests.ToggleTargetToTracker(Quest("destroy_hydrants"));
    EXPECT_TRUE(navigator.IsCurrentTarget(near.object()));
    Break(near);
    EXPECT_TRUE(navigator.IsCurrentTarget(far.object()));

    // One list of vehicles serves them all.
    quests.ToggleTargetToTracker(Quest("stunt_count"));
    quests.ToggleTargetToTracker(Quest("destroy_driving"));
    root->playerMachine().explorationState().OnDrivingEvent.Raise();
    EXPECT_TRUE(navigator.IsCurrentTarget(far.object()));
    root->playerMachine().explorationState().OnTryLeaveVehicleEvent.Raise(VehicleExitReason::PlayerInput);
    EXPECT_EQ(quests.GetActiveTracker(), Quest("destroy_driving"));

    const auto mission = std::make_shared<TargetList>("mission");
    mission->AddTarget(far.object());
    navigator.Navigate(mission);
    EXPECT_FALSE(quests.GetActiveTracker());
    root->playerMachine().explorationState().OnTryLeaveVehicleEvent.Raise(VehicleExitReason::PlayerInput);
    EXPECT_TRUE(navigator.IsCurrentTarget(far.object())) << "the quest keeps its hands off";
}
