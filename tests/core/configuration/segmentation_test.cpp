/*
 * Checks how a player is sorted into segments by adverts watched, minutes played and purchases,
 * and which advert rules follow from the segment. A fixture puts the real providers on a simulated
 * game, and each test sets `data` first, since Start builds the configuration from it. After that
 * the helpers raise the same events that the game would, and the segment names announced in reply
 * gather in one string, which the helpers hand back and empty.
 */
#include "core/adverts/adverts_provider.h"
#include "core/configuration/game_config_provider.h"
#include "core/configuration/segmentation_provider.h"
#include "core/saving/records.h"
#include "core/saving/save_machine.h"
#include "core/time/session_timer_provider.h"
#include "tests/core/configured_game.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

class Segmentation : public testing::Test, public ConfiguredGame
{
public:
    Segmentation()
    {
        // A round starting time, from which the test of the buyers counts its day.
        game.clock().SetUnixTime(1'000'000);
        for (SegmentData& segment : data.segmentation.segments)
            segment.enabled = true;
    }
    /// In the session of that number, so many minutes played.
    void Start(int session, int minutes)
    {
        // Both numbers are written before the RegistrationProvider is made and initialized, so
        // that it starts out from them.
        game.preferences().SetInt("sessions_count", session);
        game.preferences().SetInt("playtime_minutes", minutes);
        player.emplace(game);
        player->Initialize(timer);
        player->AddListeners();
        Configure();
        // Needs the player and the configuration made just above, as both optionals are
        // dereferenced here. A second Start replaces the three objects, which lets one test run
        // through several settings.
        segmentation.emplace(game, timer, *config, *player, saves.segmentationStorage(), adverts, purchases);
        segmentation->AddListeners();
        _changes.Add(segmentation->OnSegmentChangedEvent.Subscribe([this](std::string name) { trace += name + " "; }));
    }
    std::string PassMinute()
    {
        // One frame of 60 seconds moves the clock, and the timer then has to be updated by hand to
        // notice it.
        game.Frame(60);
        timer.UpdateFrame();
        return std::exchange(trace, {});
    }
    std::string Watch(int completed)
    {
        // The count is the total so far and not an addition, so a later call may lower it. It must
        // be in the record before the event is raised, because the event itself carries no number.
        saves.advertsStorage().GetData()->rewardedComplete = completed;
        adverts.OnRewardedCompleteEvent.Raise({});
        return std::exchange(trace, {});
    }
    std::string Buy()
    {
        purchases.Raise(nullptr, nullptr);
        return std::exchange(trace, {});
    }

    SaveMachine saves{game};
    SessionTimerProvider timer{game.clock()};
    std::optional<RegistrationProvider> player;
    // Takes its storage from `saves` and its settings from `data`, so it has to be declared after
    // `saves`; `data` belongs to a base class and exists already.
    AdvertsProvider adverts{game, saves.advertsStorage(), data.adverts};
    Event<const ProductItemData*, const StoreProduct*> purchases;
    std::optional<SegmentationProvider> segmentation;
    std::string trace;

private:
    // Declared last and so destroyed first, before `segmentation` and the `trace` that the handler
    // writes to.
    Subscriptions _changes;
};

TEST_F(Segmentation, GoesByAdvertsAMinute)
{
    data.segmentation.sessionNumber = 3;
    Start(2, 0);
    EXPECT_EQ(segmentation->GetCurrentSegment(), "none");
    EXPECT_EQ(Watch(1), "ad_rw_regular ");
    for (int i = 0; i < 5; ++i)
        EXPECT_EQ(PassMinute(), "") << "the second session is too early for sorting by time";
    // Five minutes are played by now, so the totals 50, 25 and 30 come to 10, 5 and 6 adverts a
    // minute: high, low and regular.
    EXPECT_EQ(Watch(50), "ad_rw_high ");
    EXPECT_EQ(Watch(25), "ad_rw_low ");
    EXPECT_EQ(Watch(30), "ad_rw_regular ");
    // The test itself saves nothing, so the segment outlasts this loading because it was stored
    // when it changed.
    saves.segmentationStorage().Load();
    EXPECT_EQ(segmentation->GetCurrentSegment(), "ad_rw_regular");
    segmentation->RemoveListeners();
    EXPECT_EQ(Watch(50), "");
}

TEST_F(Segmentation, SortsWheneverTheirMinutesArePlayed)
{
    struct Case
    {
        int playtime;
        const char* sorted;
    };
    // The sign of the interval does not matter: 5 and -5 both sort at minutes 5 and 10, and -1
    // sorts at each minute. Zero has to mean never instead of a division by zero, and the smallest
    // int, which has no positive counterpart, is not reached in ten minutes.
    for (const Case& test : {Case{5, "....5....10"}, Case{-5, "....5....10"}, Case{0, ".........."},
                             Case{-1, "12345678910"}, Case{std::numeric_limits<int>::min(), ".........."}})
    {
        data.segmentation.segmentationPlaytime = test.playtime;
        Start(3, 0);
        std::string sorted;
        for (int minute = 1; minute <= 10; ++minute)
        {
            // Emptied before each minute, because a player who stays in the same segment would
            // announce no change and the sorting would go unseen.
            saves.segmentationStorage().GetData()->SetSegment("");
            sorted += PassMinute().empty() ? "." : std::to_string(minute);
        }
        EXPECT_EQ(sorted, test.sorted) << test.playtime;
    }
}

TEST_F(Segmentation, KeepsBuyersUntilItIsSwitchedOff)
{
    // The first segment is that of the buyers, by the order in ConfigurationSettings.
    data.segmentation.segments[0].useTimers = true;
    data.segmentation.segments[0].adInterstitialCooldownBetween = 999;
    Start(3, 4);
    const GameConfigProvider rules(*segmentation);
    EXPECT_EQ(Buy(), "iap ");
    EXPECT_EQ(Watch(50), "");
    EXPECT_EQ(rules.GetAdInterstitialCooldownBetween(), 999);
    EXPECT_FALSE(rules.IsAdInterstitialEnabled());
    EXPECT_FALSE(rules.IsAdBannerEnabled());
    constexpr int Day = 86400;
    game.clock().SetUnixTime(1'000'000 + Day);
    EXPECT_FALSE(rules.IsAdBannerEnabled());
    // The banner stays off for a full day after the purchase, its last second included: at 86400
    // seconds it is still off, at 86401 it is back. The interstitial is still off then.
    game.clock().SetUnixTime(1'000'000 + Day + 1);
    EXPECT_TRUE(rules.IsAdBannerEnabled());
    EXPECT_FALSE(rules.IsAdInterstitialEnabled());
    EXPECT_EQ(Buy(), "iap ") << "the timers begin anew";
    EXPECT_FALSE(rules.IsAdBannerEnabled());

    segmentation->SendSegmentDebug(SegmentNamesType::Low);
    // The debug call leaves the present segment first, hence two announcements.
    EXPECT_EQ(std::exchange(trace, {}), "none ad_rw_low ");
    EXPECT_EQ(PassMinute(), "") << "time sorts no more";
    EXPECT_THROW(segmentation->SendSegmentDebug(SegmentNamesType(7)), std::out_of_range);

    Buy();
    Update({{"segmentation_enabled", RemoteValue("false")}});
    EXPECT_EQ(std::exchange(trace, {}), "none ");
    EXPECT_EQ(Buy(), "");
    // With segmentation off the cooldown is the general 240 again and not the 999 of the buyers,
    // and the banner returns although the purchase was a moment ago.
    EXPECT_EQ(rules.GetAdInterstitialCooldownBetween(), 240);
    EXPECT_TRUE(rules.IsAdInterstitialEnabled());
    EXPECT_EQ(rules.AdStats(), "InterstitialEnabled: True\nInterstitialStyles: 0\nInterstitialCooldownFirstRun: 240\n"
                               "InterstitialCooldownRepeatRun: 120\nInterstitialCooldownBetween: 240\n"
                               "InterstitialCooldownRewarded: 0\nBannerEnabled: True");
}

TEST_F(Segmentation, CountsPaidAdvertsWhereItShould)
{
    Start(3, 1);
    // The thresholds are fractions, and 3e38 days lies just below the largest float; sorting has
    // to go through with such a number in place.
    Update({{"segmentation_config",
             RemoteValue(R"({"countAdvertisementHigh": 0.4, "countAdvertisementLow": 0.1, "triggerPaid": true,
                             "countDaysBannerDisabled": 3e38})")}});
    EXPECT_EQ(Watch(10), "");
    // With `triggerPaid` the ten completed adverts above moved nobody. One paid advert in one
    // minute makes 1, which is over the 0.4 for high.
    saves.advertsStorage().GetData()->rewardedPaid = 1;
    adverts.OnRewardedPaidEvent.Raise({});
    EXPECT_EQ(trace, "ad_rw_high ");
}

} // namespace
