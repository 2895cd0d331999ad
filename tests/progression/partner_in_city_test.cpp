/*
 * Checks which deeds in the city count for the partner's promotion, and how far apart they must
 * be. The deeds are not played: the tests raise the events that the missions, jobs, police and
 * adverts would raise, and read the number of registered actions before and after. The partner
 * must be logged in first, with a configuration that asks for so many actions that no code gets in
 * the way. The last test looks at the welcome, which waits until the player is free.
 */
#include "core/adverts/adverts_provider.h"
#include "core/configuration/config_provider.h"
#include "core/helpers/color_value.h"
#include "core/time/session_timer_provider.h"
#include "core/words.h"
#include "flow/machines/game_machine.h"
#include "flow/paycheck_handler.h"
#include "flow/player_handler.h"
#include "jobs/jobs_module.h"
#include "jobs/mini_game_machine.h"
#include "missions/chain/missions_handler.h"
#include "missions/missions_module.h"
#include "progression/partner/hamster_provider.h"
#include "tests/flow/game_play.h"
#include "tests/missions/plain_mission.h"
#include "tests/world/plain_victim.h"
#include "world/wanted/victims_handler.h"

using namespace game;

TEST_F(GamePlay, DeedsCountForThePartnerWithPausesBetween)
{
    // The answer must be in place before the configuration is loaded. With 100 actions for a key,
    // the dozen or so deeds below never complete one, which would stop the counting.
    game.remoteConfig().answer = RemoteValues{{"hamster_config", RemoteValue(R"({"actionsPerKey": [100]})")}};
    game.world().Create("Host").Add<Component>().StartRoutine(services.configProvider().LoadConfig());
    game.clock().SetUnixTime(game.clock().unixTime());
    HamsterProvider& partner = services.hamsterProvider();
    partner.Login();
    game.Frames(10, Frame);
    ASSERT_TRUE(partner.IsLoggedIn());
    /// How much a deed counts, so many seconds after the last.
    const auto after = [&](int seconds, const std::function<void()>& deed) {
        // The clock moves before the deed, so the seconds are the pause since the previous call.
        // The frames after it give the answer time to come back before the second reading.
        game.clock().SetUnixTime(game.clock().unixTime() + seconds);
        const int before = partner.GetRegisteredUsefulActions();
        deed();
        game.Frames(5, Frame);
        return partner.GetRegisteredUsefulActions() - before;
    };
    const auto kill = [&](UnitCategory category, const Handle<Object>& killer) {
        // Copies the category and the killer, because the parameters are gone by the time the deed
        // runs.
        return [this, category, killer] {
            // The victim lives on the stack and lasts no longer than the event, so a listener has
            // to take what it needs within the call.
            PlainVictim victim(category, UnitType::Civilian, killer);
            root->victimsHandler().OnVictimDetected.Raise(victim);
        };
    };
    const Handle<Object> me = player();
    EXPECT_EQ(after(100, kill(UnitCategory::Human, me)), 0) << "a beginner is left in peace";
    EXPECT_EQ(after(100, kill(UnitCategory::Human, me)), 1);
    EXPECT_EQ(after(10, kill(UnitCategory::Human, me)), 0) << "too soon";
    // Fifty seconds have passed since the last deed that counted, so the pause is long enough; it
    // is the creature that does not count.
    EXPECT_EQ(after(40, kill(UnitCategory::Creature, me)), 0);
    EXPECT_EQ(after(40, kill(UnitCategory::Human, {})), 0) << "somebody else's deed";

    ColorValue white;
    // Tier and colour are held by pointer, so they must outlive the orders in the table below.
    OrderTier easy;
    easy.color = &white;
    easy.titles = {WordIDs::order_easy};
    const auto drive = std::make_shared<Order>("order", 10);
    drive->Difficulty = &easy;
    GameMachine& law = root->machine();
    MiniGameMachine& jobs = root->jobs().miniGameMachine();
    PaycheckHandler& pay = root->paycheckHandler();
    // Each entry goes through the event of its own source, so a subscription that is lost shows up
    // under that name.
    const std::pair<const char*, std::function<void()>> Deeds[] = {
        {"a wreck", kill(UnitCategory::Car, me)},
        {"out of prison", [&] { law.arrestedState().OnExitStateEvent.Raise(); }},
        {"back from death", [&] { law.killedState().OnExitStateEvent.Raise(); }},
        {"an escape", [&] { law.explorationState().OnVanished(); }},
        {"a mission",
         [&] { root->missions().missionsHandler().OnCompleteEvent.Raise(std::make_shared<PlainMission>("m1")); }},
        {"a stunt", [&] { pay.OnSoftTransactionEvent.Raise("stunt", 5); }},
        {"an advert", [&] { services.advertsProvider().OnRewardedCompleteEvent.Raise({}); }},
        {"a taxi ride", [&] { jobs.taxiState().OnCompleteOrderEvent.Raise(drive); }},
        {"a patient",
         [&] {
             jobs.ambulanceState().OnCompleteOrderEvent.Raise(
                 std::make_shared<AmbulanceOrder>(AmbulanceOrder{"", drive, drive}));
         }},
        {"a criminal",
         [&] {
             jobs.hunterState().OnCompleteOrderEvent.Raise(std::make_shared<HunterOrder>(HunterOrder{"", drive, {}}));
         }},
        {"a pizza",
         [&] { jobs.kitchenState().OnCompleteOrderEvent.Raise(std::make_shared<KitchenOrder>("pizza", 10)); }},
    };
    // Thirty seconds are enough each time, while ten were too few above. The entries run in order
    // and each starts the pause for the next.
    for (const auto& [name, deed] : Deeds)
        EXPECT_EQ(after(30, deed), 1) << name;
    // The same event with a negative amount is a bill and not a stunt, so it must not count even
    // after the full pause.
    EXPECT_EQ(after(30, [&] { pay.OnSoftTransactionEvent.Raise("hospital", -5); }), 0);
}

/// Whom the partner has not welcomed yet.
struct NewPlayer : GamePlay
{
    NewPlayer() : GamePlay(true) { game.clock().SetUnixTime(std::time(nullptr)); }
};

TEST_F(NewPlayer, IsNotWelcomedAtWork)
{
    HamsterProvider& partner = services.hamsterProvider();
    MiniGameMachine& jobs = root->jobs().miniGameMachine();
    // Work begins before MakeFree(), so the player is never idle in between and the welcome has no
    // moment to slip in.
    jobs.KitchenPlay();
    MakeFree();
    EXPECT_TRUE(jobs.kitchenState().isActive());
    EXPECT_FALSE(partner.IsOnScreen());
    jobs.KitchenQuit();
    // The welcome was put off and not dropped: it comes once the kitchen is left.
    Pass(15);
    EXPECT_TRUE(partner.IsOnScreen());
    EXPECT_FALSE(partner.IsWelcomeShowed()) << "who ends the game now gets his gift the next time";
}
