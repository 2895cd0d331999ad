/*
 * Checks how deeds in the game turn into counters, achievements and scores on the boards. Each
 * deed runs through After, which answers with one text: the counters that changed, then what the
 * tracker told, in the order it came. Steps within a test build on each other, so moving one
 * changes what the later ones expect.
 */
#include "analytics/achievements_tracker.h"

#include "analytics/analytics_module.h"
#include "analytics/records.h"
#include "core/saving/save_machine.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/player_handler.h"
#include "jobs/jobs_module.h"
#include "jobs/mini_game_machine.h"
#include "platform/services/gameservices.h"
#include "tests/flow/game_play.h"
#include "tests/world/plain_victim.h"
#include "vehicles/stunts/player_vehicle_stunts_observer.h"
#include "world/wanted/victims_handler.h"

using namespace game;

namespace
{

struct Achievements : GamePlay
{
    // Both listeners write into one string, so the text also shows the order between scores and
    // achievements.
    Achievements()
    {
        _listeners.Add(tracker.OnAchievementRegistered.Subscribe(
            [this](Achievement achievement) { _told += NameOf(achievement) + " "; }));
        _listeners.Add(tracker.OnHighScoreRegistered.Subscribe([this](Leaderboard board, std::int64_t score) {
            _told += NameOf(board) + "=" + std::to_string(score) + " ";
        }));
    }
    /// What a deed adds to the counters, then what was told of it.
    std::string After(const std::function<void()>& deed)
    {
        // A copy, because the deed changes the record itself.
        const AchievementCounterDictionary before = record().counters;
        _told.clear();
        deed();
        std::string changes;
        for (const auto& [name, count] : record().counters)
        {
            // Counters that stay the same are left out, and one that is new counts from zero. A
            // loss brings its own minus sign, so only a gain needs a plus.
            if (const int added = count - before.Get(name); added != 0)
                changes += name + (added > 0 ? "+" : "") + std::to_string(added) + " ";
        }
        return changes + _told;
    }
    void Kill(UnitCategory category, const Handle<Object>& killer)
    {
        // Lives only as long as this call, so listeners must be done with it when Raise returns.
        PlainVictim victim(category, UnitType::Civilian, killer);
        root->victimsHandler().OnVictimDetected.Raise(victim);
    }
    GameServiceData& record() { return *services.saveMachine().gameServiceStorage().GetData(); }
    ItemObject& Item(const char* name) { return game.assets().Get<ItemObject>(name); }

    // Stands before the tracker, which is taken from it: members are initialised in the order of
    // their declaration.
    AnalyticsModule& analytics = *root->object().FindDown<AnalyticsModule>();
    AchievementsTracker& tracker = analytics.achievementsTracker();
    InventoryMachine& inventory = services.inventoryMachine();

private:
    std::string _told;
    Subscriptions _listeners;
};

} // namespace

TEST_F(Achievements, CountWhatHappensInTheCity)
{
    EXPECT_TRUE(record().counters.empty()) << "nothing is owed to what every player owns";

    TextChannel& lookout = game.assets().Get<TextChannel>("VisitMountain");
    EXPECT_EQ(After([&] { lookout.Raise("roof"); }), "VisitMountain+1 MountainLevel1 ");
    // The same place again counts for nothing. A new one does below, but the level is held by then
    // and is not told twice.
    EXPECT_EQ(After([&] { lookout.Raise("roof"); }), "");
    EXPECT_EQ(After([&] { lookout.Raise("site"); }), "VisitMountain+1 ");

    EXPECT_EQ(After([&] { inventory.AddItemTemporary(Item("Shotgun"), 1); }), "") << "lent";
    EXPECT_EQ(After([&] { inventory.AddItem(Item("Shotgun"), 1); }), "PurchaseGun+1 ");
    inventory.RemoveItemAny(Item("Shotgun"));
    EXPECT_EQ(After([&] { inventory.AddItem(Item("Shotgun"), 1); }), "") << "counted once for the whole game";
    EXPECT_EQ(After([&] { inventory.AddItem(Item("BeachHouse"), 1); }), "PurchaseHome+1 HomeLevel1 ");
    EXPECT_EQ(After([&] { inventory.ChangeGoldAmount(5000); }), "");

    EXPECT_EQ(After([&] { root->playerMachine().prisonState().OnInsideEvent.Raise(); }), "VisitPrison+1 PrisonLevel1 ");
    EXPECT_EQ(After([&] { root->playerMachine().hospitalState().OnInsideEvent.Raise(); }),
              "VisitHospital+1 HospitalLevel1 ");

    // One short of the level: the car and the stranger's victim must leave it at 9, and the
    // player's own makes 10.
    record().SetCount(AchievementCounterType::Kill, 9);
    EXPECT_EQ(After([&] { Kill(UnitCategory::Human, {}); }), "") << "somebody else's";
    EXPECT_EQ(After([&] { Kill(UnitCategory::Car, player()); }), "");
    EXPECT_EQ(After([&] { Kill(UnitCategory::Human, player()); }), "Kill+1 KillerLevel1 ");

    // Written straight into the record before the deed starts, so they do not show in the text and
    // only the kitchen is missing of the four.
    for (const Achievement held : {Achievement::TaxiLevel1, Achievement::AmbulanceLevel1, Achievement::HunterLevel1})
        record().AddAchievement(held);
    EXPECT_EQ(After([&] {
                  root->jobs().miniGameMachine().kitchenState().OnCompleteOrderEvent.Raise(
                      std::make_shared<KitchenOrder>("order", 45));
              }),
              "MissionKitchen+1 KitchenLevel1 MiniGamesLevel1 ")
        << "the last of four brings the one for all in the same check";
}

TEST_F(Achievements, CountWhatWasBoughtInTheMenu)
{
    // With the listeners off the tracker misses both purchases, as it does with what is bought in
    // the menu. WhenReady then has to find them in the inventory.
    tracker.RemoveListeners();
    inventory.AddItem(Item("Pistol"), 1);
    inventory.AddItem(Item("MotorbikeItem"), 1);
    tracker.AddListeners();
    EXPECT_EQ(After([&] { analytics.WhenReady(*root); }), "PurchaseGun+1 PurchaseVehicle+1 VehicleLevel1 ");
    EXPECT_EQ(After([&] { analytics.WhenReady(*root); }), "") << "once";
}

TEST_F(Achievements, BoardsTakeScoresThatAreClearlyBetter)
{
    const std::map<std::string, std::int64_t>& boards = game.gameServices().scores();
    // Brings the balance to 900 whatever the player starts with. It happens outside After, so the
    // text does not show it.
    inventory.ChangeMoneyAmount(900 - inventory.GetMoneyAmount());
    // 900 and 300 make 1200, which is a new best and also reaches the level.
    EXPECT_EQ(After([&] { inventory.ChangeMoneyAmount(300); }), "EarnMoney+300 Money=1200 MoneyLevel1 ");
    // The service gets money times 1,000,000, while the tracker tells the plain amount.
    EXPECT_EQ(boards.at("Money"), 1'200'000'000);
    // 1299 is more than 1200, but too little more for a new score.
    EXPECT_EQ(After([&] { inventory.ChangeMoneyAmount(99); }), "EarnMoney+99 ");
    EXPECT_EQ(After([&] { inventory.ChangeMoneyAmount(-1000); }), "EarnMoney-1000 ") << "it follows the balance";

    const auto stunt = [&](float score, int count) {
        root->playerVehicleStuntsObserver().OnCompleteEvent.Raise(StuntData{.Score = score, .Count = count});
    };
    EXPECT_EQ(After([&] { stunt(39.2f, 2); }), "") << "80 pays nothing";
    // 39.2 times 3 is 117.6, which is told as 120. Two of them made 78.4, or 80, which neither
    // paid nor reached the board.
    EXPECT_EQ(After([&] { stunt(39.2f, 3); }), "EarnMoney+1 Stunt=120 ") << "which pays, too";
    // 120 again pays, but only equals the best, so no score is told.
    EXPECT_EQ(After([&] { stunt(120, 1); }), "EarnMoney+1 ");
    EXPECT_EQ(boards.at("Stunt"), 120);
}

TEST_F(Achievements, EarnedWhileSignedOutReachTheServiceLater)
{
    // Put into the record past the tracker, so the service knows nothing of them until WhenReady
    // hands them over.
    record().AddAchievement(Achievement::TaxiLevel2);
    record().AddAchievement(Achievement::MiniGamesLevel1);
    record().SetScore(Leaderboard::Money, 5000);
    EXPECT_EQ(After([&] { analytics.WhenReady(*root); }), "") << "it is no news";
    const platform::GameServices& service = game.gameServices();
    // Compares the whole map, so anything sent beside these two would fail as well.
    EXPECT_EQ(service.achievements(), (std::map<std::string, double>{{"MiniGamesLevel1", 100}, {"TaxiLevel2", 100}}));
    // 5000 times 1,000,000 does not fit into 32 bits, so the scores need 64.
    EXPECT_EQ(service.scores(), (std::map<std::string, std::int64_t>{{"Money", 5'000'000'000}}));
}
