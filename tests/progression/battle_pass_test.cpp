/*
 * Drives the battle pass through configured seasons, with a clock that the tests move instead of
 * waiting. A test configures the seasons, lets time pass or adds experience, and then reads level,
 * rewards, quests or screen back through the providers. The fixture works on the season that is
 * open, so a test configures one before it uses the helpers that need it. Progress lives in the
 * save, which some tests overwrite or load again to see what survives. The last test plays nothing
 * and checks the season assets themselves.
 */
#include "progression/battlepass/screen/bp_screen_view.h"
#include "progression/records.h"
#include "progression/rewards/gift_day_item.h"
#include "shop/skins/skin_data.h"
#include "tests/progression/services.h"

#include <set>

using namespace game;

namespace
{

struct BattlePass : Services
{
    // Dereferences the season at once, so one must be open; activeId() asks first and gives an
    // empty string when there is none.
    const BpSeasonData& active() { return *season.GetActiveSeason(); }
    std::string activeId() { return season.HasActiveSeason() ? active().id : ""; }
    /// The level and the experience towards the next.
    std::pair<int, int> progress()
    {
        return {season.GetCurrentLevelNum(active()), season.GetNextLevelXpEarned(active())};
    }
    bool Take(int level, bool isPremium = false)
    {
        // Levels count from 0 here, and the index is not checked. The chosen reward must exist,
        // because it is dereferenced before the call.
        const BpLevelData& data = active().levels[std::size_t(level)];
        return season.TryReceiveReward(active(), level, data, isPremium ? *data.premiumReward : *data.regularReward);
    }
};

} // namespace

TEST_F(BattlePass, RunsInTheFirstSeasonThatIsOpen)
{
    const struct
    {
        std::string seasons;
        const char* active;
    } cases[] = {
        {"", ""},
        {R"({"id": "winter", "startedAt": NOW, "durationDays": 1})", ""},
        {R"({"id": "winter", "startedAt": BEFORE, "durationDays": 1})", "winter"},
        {R"({"id": "unknown", "startedAt": 1, "durationDays": 90000},)"
         R"({"id": "racing", "startedAt": 1, "durationDays": 90000},)"
         R"({"id": "winter", "startedAt": 1, "durationDays": 90000})",
         "racing"},
    };
    // The structured binding copies the case, so the marks can be replaced without touching the
    // table.
    for (auto [seasons, active] : cases)
    {
        // With BEFORE a one-day season ends exactly at Noon and still holds; with NOW it begins
        // exactly at Noon and does not hold yet. The third case skips an id that the game lacks
        // and takes racing, which stands before winter in the list.
        for (const auto& [mark, time] : {std::pair("NOW", Noon), std::pair("BEFORE", Noon - 86400)})
        {
            if (const std::size_t at = seasons.find(mark); at != std::string::npos)
                seasons.replace(at, std::string(mark).size(), std::to_string(time));
        }
        game.clock().SetUnixTime(Noon);
        Configure((R"({"seasons": [)" + seasons + "]}").c_str());
        EXPECT_EQ(activeId(), active) << seasons;
    }
}

TEST_F(BattlePass, ComesAndGoesWhileTheGameRuns)
{
    // Both entries share an id. The first ran out long ago and the second begins an hour after
    // Noon, so the provider has to choose by time and not by the first match of the name.
    const std::string config = R"({"seasons": [
        {"id": "winter", "season": 1, "startedAt": 5, "durationDays": 1},
        {"id": "winter", "season": 2, "startedAt": )" +
                               std::to_string(Noon + 3600) + R"(, "durationDays": 1}]})";
    Configure(config.c_str());
    EXPECT_EQ(quests.GetQuestsTotalCount(), 0);
    Later(2);
    EXPECT_EQ(activeId(), "winter");
    EXPECT_EQ(quests.GetQuestsTotalCount(), 8);
    EXPECT_EQ(season.GetSeasonNum(active()), 2) << "the entry that holds now";

    // Taken while the season runs, because active() has nothing to dereference once it is over.
    // The calls below show that an ended season gives neither rewards nor experience.
    const BpSeasonData& over = active();
    Later(48);
    EXPECT_EQ(activeId(), "");
    EXPECT_EQ(season.GetRemainingTime(over), 0);
    EXPECT_FALSE(season.TryReceiveReward(over, 0, over.levels[0], *over.levels[0].regularReward));
    season.IncrementXp(over, 500);
    EXPECT_EQ(season.GetCurrentLevelNum(over), 0);
}

TEST_F(BattlePass, TurnsExperienceIntoLevels)
{
    // Level 1 costs 200 here, so 180 + 250 = 430 leaves 230 at level 1. Another 470 makes 700: 500
    // pays for level 2 and the last 200 for level 3. Its override of 0 does not make it free, or
    // 200 would be left over.
    Configure(R"({"seasons": [{"id": "winter", "startedAt": 1, "durationDays": 90000,
        "levelsOverrides": [{"level": 2, "xp": 500}, {"level": 3, "xp": 0}]}]})");
    std::string trace;
    // The subscription is kept in a variable so that it lasts for the whole test. A ">" marks an
    // event with a new level and "=" one without.
    const Subscription changed = season.OnXpChangedEvent.Subscribe([&](const BattlePassXpEvent& event) {
        trace +=
            std::to_string(event.PreviousLevel) + (event.IsUpgrade ? ">" : "=") + std::to_string(event.Level) + " ";
    });
    season.IncrementXp(active(), 180);
    season.IncrementXp(active(), 250);
    EXPECT_EQ(progress(), std::pair(1, 230));
    EXPECT_EQ(season.GetNextLevelXpCounter(active()), "230/500");
    season.IncrementXp(active(), 270 + 200);
    EXPECT_EQ(progress(), std::pair(3, 0));
    services.eventMachine().FireBattlePassLevelPurchase(2);
    EXPECT_EQ(progress(), std::pair(5, 0));
    // Level 14 is the last one. The surplus is dropped, and of the two calls that follow only one
    // is reported, as the single 14=14 in the trace.
    season.IncrementXp(active(), 100000);
    season.IncrementXp(active(), 10);
    services.eventMachine().FireBattlePassLevelPurchase(1);
    EXPECT_EQ(progress(), std::pair(14, 0));
    EXPECT_EQ(season.GetNextLevelXpCounter(active()), "Season complete");
    EXPECT_EQ(trace, "0=0 0>1 1>3 3>5 5>14 14=14 ");

    // A season that has lost levels since.
    services.saveMachine().battlePassStorage().GetData()->seasons[0].level = 40;
    // The stored 40 is read as 14, so levels 0 to 14 are open with two rewards each: 15 * 2 = 30.
    EXPECT_EQ(season.GetActiveRewardsCount(active()), 30);
    EXPECT_EQ(season.GetQuestsInfo(active(), 41).level(), 14);

    // A negative level is read as 0, and new experience counts from there: 200 reaches level 1 and
    // not -4.
    services.saveMachine().battlePassStorage().GetData()->seasons[0] = {.id = "winter", .level = -5};
    EXPECT_EQ(progress(), std::pair(0, 0)) << "a damaged record";
    season.IncrementXp(active(), 200);
    EXPECT_EQ(progress(), std::pair(1, 0));
}

TEST_F(BattlePass, GivesEachRewardOnce)
{
    Configure(Winter);
    season.IncrementXp(active(), 200);
    // Levels 0 and 1 are open, each with a regular and a premium reward.
    EXPECT_EQ(season.GetActiveRewardsCount(active()), 4);
    EXPECT_TRUE(Take(0));
    EXPECT_EQ(money(), 100);
    EXPECT_FALSE(Take(0));
    EXPECT_FALSE(Take(2)) << "too early";
    LoadAgain();
    EXPECT_FALSE(Take(0)) << "after another start";
    EXPECT_EQ(money(), 100);
    EXPECT_TRUE(Take(1, true));
    // Four were open and two have been taken; the refused attempts do not lower the count.
    EXPECT_EQ(season.GetActiveRewardsCount(active()), 2);
}

TEST_F(BattlePass, HasOneScreen)
{
    std::string trace;
    const Subscription opened = battlePass.OnScreenCreatedEvent.Subscribe(
        [&](const BattlePassScreenEvent& event) { trace += "+" + event.Placement + " "; });
    // No season is open yet, so the request is dropped and "early" never reaches the trace. The
    // same happens to "b" below, because "a" is still on the screen.
    battlePass.ShowRewards("early");
    Configure(Winter);
    battlePass.ShowQuests("a");
    battlePass.ShowRewards("b");
    // Who hears of its end may open the next one.
    Subscription next = battlePass.OnScreenDisposedEvent.Subscribe([&](const BattlePassScreenEvent& event) {
        trace += "-" + event.Placement + " ";
        if (event.Placement == "a")
            battlePass.ShowRewards("c");
    });
    // Closing "a" opens "c" from within the event, so the end of the old screen must not wipe out
    // the state of the new one.
    game.world().Find<BpScreenView>()->closeButton[0]->onClick.Raise();
    game.Frame(0);
    EXPECT_TRUE(battlePass.HasScreen());
    // Destroying the object without its button has to report the end as well, or HasScreen() would
    // stay true for a screen that is gone.
    game.world().Find<BpScreenView>()->object().Destroy();
    game.Frame(0);
    EXPECT_FALSE(battlePass.HasScreen());
    EXPECT_EQ(trace, "+a -a +c -c ");
}

TEST_F(BattlePass, ScreenGoesOnWithTheNextSeason)
{
    const std::string begins = std::to_string(Noon + 3600);
    // Winter begins a day before racing does and lasts one day, so it ends in the very second in
    // which racing begins.
    Configure((R"({"seasons": [{"id": "winter", "startedAt": )" + std::to_string(Noon + 3600 - 86400) +
               R"(, "durationDays": 1}, {"id": "racing", "startedAt": )" + begins + R"(, "durationDays": 1}]})")
                  .c_str());
    // Looks the view up on each call, so the check holds whether the screen is kept or built anew.
    const auto title = [this] { return game.world().Find<BpScreenView>()->title->text(); };
    battlePass.ShowQuests("test");
    const std::string winter = title();
    Later(2);
    EXPECT_NE(title(), winter);
    EXPECT_TRUE(game.world().Find<BpScreenView>()->questsScreen->object().active());
    Later(24);
    EXPECT_FALSE(battlePass.HasScreen()) << "no season follows";
}

TEST_F(BattlePass, SeasonsAreComplete)
{
    const BpServiceData& data = game.assets().Get<BpServiceData>("BpServiceData");
    const std::vector<ItemObject*>& known = services.inventoryMachine().settings().allItems;
    // Declared outside the loops, so a marker item may not come back in another level, track or
    // season.
    std::set<int> markers;
    for (const BpSeasonData* const season : data.seasons)
    {
        EXPECT_GE(season->levels.size(), 2);
        for (const BpLevelData& level : season->levels)
        {
            // The first level is recognised by its address and may cost nothing; a later one must
            // cost something.
            EXPECT_TRUE(level.requiredXp > 0 || &level == season->levels.data());
            for (const GiftPickupItem* const reward : {level.regularReward, level.premiumReward})
            {
                EXPECT_TRUE(markers.insert(reward->item->id).second) << reward->assetName();
                EXPECT_NE(std::ranges::find(known, reward->item), known.end()) << reward->assetName();
                bool holdsMarker = false;
                for (const DayContent& line : reward->gift->items)
                {
                    // The reward's own item must be among the things it gives, since owning that
                    // item is what tells that the reward was taken.
                    holdsMarker |= line.item == reward->item;
                    EXPECT_TRUE(dynamic_cast<ItemObject*>(line.item) || dynamic_cast<ISkinData*>(line.item));
                }
                EXPECT_TRUE(holdsMarker) << reward->assetName() << " could be taken again and again";
            }
        }
    }
}
