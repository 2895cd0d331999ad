/*
 * Plays scripts of short words against the advert service and compares a single text log of what
 * followed: answers to the caller, events, pauses of the game's time, and calls to the advertising
 * service in brackets. A test changes the settings, then builds the services, then raises the
 * start event. Reading the log empties it, so each reading holds only what came since the last.
 * Pausing and resuming act at once, while answers and reports wait for the next frame, so a script
 * needs a closing "." to show them. Later tests cover gift countdowns, the house advert, unit keys
 * and placement names.
 */
#include "core/adverts/ad_mediation_provider.h"
#include "core/adverts/adverts_gameplay_controller.h"
#include "core/adverts/adverts_main_menu_controller.h"
#include "core/adverts/adverts_placements.h"
#include "core/adverts/adverts_provider.h"
#include "core/adverts/break_pause_provider.h"
#include "core/adverts/break_pause_screen.h"
#include "core/configuration/game_config_provider.h"
#include "core/configuration/local_keys.h"
#include "core/configuration/segmentation_provider.h"
#include "core/saving/records.h"
#include "core/saving/save_machine.h"
#include "core/services/review_provider.h"
#include "core/settings/screen_resolution_provider.h"
#include "core/time/session_timer_provider.h"
#include "core/time/time_scale_provider.h"
#include "core/words.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/player_attention.h"
#include "platform/base/files.h"
#include "platform/base/text.h"
#include "platform/physics/physics.h"
#include "progression/battlepass/bp_provider.h"
#include "progression/discount/discount_offer_provider.h"
#include "progression/gifts/gifts_controller.h"
#include "progression/rewards/gifts_provider.h"
#include "shop/products/shop_data.h"
#include "tests/core/configured_game.h"
#include "tests/progression/battle_pass_services.h"
#include "tests/temporary_folder.h"

#include <gtest/gtest.h>

#include <sstream>

using namespace game;

namespace
{

/// Everything around the advert service, and a log of what it does. The callbacks of the advertising service
/// come from the test: its stand-in only takes the calls.
class AdvertService : public testing::Test, public ConfiguredGame
{
public:
    AdvertService() : ConfiguredGame({.assets = ASSETS_FOLDER}) { game.clock().SetUnixTime(1'000'000); }
    // Configure comes first because the segmentation needs the config it makes, and the rules in
    // turn need the segmentation. Changes to the settings in `data` must be made before this call
    // to reach the config. Adverts are still refused afterwards, until StartAdverts.
    void Start()
    {
        Configure();
        segmentation.emplace(game, session, *config, registration, saves.segmentationStorage(), adverts, purchases);
        rules.emplace(*segmentation);
        adverts.Initialize(mediation, time, registration, inventory, resolution, breakPause, session, battlePass,
                           discountOffer, *rules, *segmentation, attention);
        Listen();
    }
    /// The advertising service has started.
    void StartAdverts()
    {
        // The frame of no length lets work queued by the event run without moving the clock, so
        // waits in the tests count from zero. Taken then throws away whatever the start itself
        // logged.
        sdk.OnInitializedEvent.Raise();
        game.Frame(0);
        Taken();
    }

    /// Plays a script of words and returns what happened, with the calls of the advertising service in
    /// brackets.
    std::string Play(const std::string& script)
    {
        // The log is not emptied first, so entries made between the last reading and this script
        // come out in front of its own.
        std::istringstream words(script);
        for (std::string word; words >> word;)
            Do(word);
        return Taken();
    }
    // Calls are noted before the log is handed over, or those made since the last entry would turn
    // up in the next reading.
    std::string Taken()
    {
        NoteCalls();
        return std::exchange(trace, {});
    }
    // Goes in steps of one second and updates the session timer by hand after each. A "." in a
    // script moves the game without that update.
    void Wait(int seconds)
    {
        for (int i = 0; i < seconds; ++i)
        {
            game.Frame(1);
            session.UpdateFrame();
        }
    }
    // Noting the calls first keeps the order true: a call made before this entry stands before it
    // in the log.
    void Write(const std::string& line)
    {
        NoteCalls();
        trace += (trace.empty() ? "" : " ") + line;
    }

    // The order of these members matters, as each is built from ones above it: MakeInventory uses
    // `noAds` and `money`, the mediation needs `sdk`, and the discount offer takes parts of
    // `progression`.
    SaveMachine saves{game};
    SessionTimerProvider session{game.clock()};
    TimeScaleProvider time{game.clock()};
    ItemObject& noAds = game.assets().Get<ItemObject>("NoAdverts");
    ItemObject& money = game.assets().Get<ItemObject>("Money");
    InventoryMachine inventory{saves.inventoryStorage(), MakeInventory()};
    ScreenResolutionData resolutionData;
    ScreenResolutionProvider resolution{game.screen(), game.rendering(), resolutionData};
    PlayerAttention attention{game};
    BreakPauseProvider breakPause{game, game.assets().Get<BreakPauseServiceData>("BreakPauseServiceData")};
    DiscountOfferServiceData noDiscounts;
    Event<const ProductItemData*, const StoreProduct*> purchases;
    AdMediationServiceComponent& sdk = game.world().Create("Sdk").Add<AdMediationServiceComponent>();
    AdMediationProvider mediation{sdk, registration};
    AdvertsProvider adverts{game, saves.advertsStorage(), data.adverts};
    BattlePassServices progression{game, saves, inventory, session, registration, adverts};
    BpProvider& battlePass = progression.battlePass;
    DiscountOfferProvider discountOffer{{game, saves.discountOfferStorage(), inventory, session, progression.events,
                                         progression.player, saves, game.assets().Get<ShopData>("ShopData")},
                                        noDiscounts};
    // Both stay empty until Start, because they need the config that Configure makes.
    std::optional<SegmentationProvider> segmentation;
    std::optional<GameConfigProvider> rules;
    std::string trace;
    /// Of whoever asks for the adverts.
    std::optional<OwnLife> caller{std::in_place};

private:
    // The list of calls is only read here, and `_calls` remembers how far. With 3 calls in the
    // list and `_calls` at 2, just the third is added. This must not go through Write, which calls
    // it.
    void NoteCalls()
    {
        const std::vector<std::string>& calls = game.adverts().calls();
        while (_calls < calls.size())
            trace += (trace.empty() ? "[" : " [") + calls[_calls++] + "]";
    }
    // Runs while the members are still being built, so it may use only the game and members
    // declared above `inventory`.
    InventorySettings& MakeInventory()
    {
        InventorySettings& settings = game.assets().Add<InventorySettings>("TestInventorySettings");
        settings.inventory = &game.assets().Add<InventoryObject>("TestInventory");
        settings.noAdsItem = &noAds;
        settings.allItems = {&noAds, &money};
        return settings;
    }
    /// Single letters ask for a rewarded advert of that name, "i…" for an interstitial; "." is half a second.
    void Do(const std::string& word)
    {
        // Every advert earns the same 0.5, and the totals in the log add up: a second completed
        // one reads "2,1", which is two adverts and 0.5 + 0.5.
        const AdvertInfo info{.unit = "unit", .revenue = 0.5};
        // The order of the tests counts. The fixed words that begin with "i-" must be matched
        // before the check of the first letter, or they would ask for interstitials. "instant"
        // falls under that check too and gets a style that skips the cooldown, while other names
        // in "i" ask in the gift style. Whatever is left becomes a rewarded request, so a misspelt
        // word does not fail by itself but shows up as a strange entry in the log.
        if (word == ".")
            game.Frame(0.5);
        else if (word == "card")
            time.Pause();
        else if (word == "loaded")
            sdk.OnRvAdLoadedEvent.Raise("unit", info);
        else if (word == "unloaded")
            sdk.OnRvAdLoadFailedEvent.Raise("unit", {204});
        else if (word == "displayed")
            sdk.OnRvAdDisplayedEvent.Raise("unit", info);
        else if (word == "refused")
            sdk.OnRvAdDisplayFailedEvent.Raise("unit", {-23}, info);
        else if (word == "paid")
            sdk.OnRvAdRevenuePaidEvent.Raise("unit", info);
        else if (word == "earned")
            sdk.OnRvAdReceivedRewardEvent.Raise("unit", {}, info);
        else if (word == "hidden")
            sdk.OnRvAdHiddenEvent.Raise("unit", info);
        else if (word == "i-displayed")
            sdk.OnIntAdDisplayedEvent.Raise("unit", info);
        else if (word == "i-refused")
            sdk.OnIntAdDisplayFailedEvent.Raise("unit", {-23}, info);
        else if (word == "i-hidden")
            sdk.OnIntAdHiddenEvent.Raise("unit", info);
        else if (word == "i-unloaded")
            sdk.OnIntAdLoadFailedEvent.Raise("unit", {204});
        else if (word[0] == 'i')
            adverts.ShowInterstitial(
                *caller, word, [this, word] { Write("closed-" + word); },
                word == "instant" ? InterStyle::Instant | InterStyle::WithoutCooldown : InterStyle::Gift);
        else
            Ask(word);
    }
    // Logs "+" and the name for a reward, "-" and the name for an advert that gave none.
    void Ask(const std::string& name)
    {
        adverts.ShowRewarded(
            *caller, name,
            [this, name] {
                Write("+" + name);
                // Asks again from inside the reward callback, to see that the new request survives
                // the clearing up after the old one.
                if (name == "x")
                    Ask("y");
            },
            [this, name] { Write("-" + name); });
    }
    void Listen()
    {
        // These helpers make the listeners. The listeners copy `mark` and `this` because they
        // outlive the helpers, which end with this method; the marks are string literals, so the
        // pointers stay valid.
        const auto text = [this](const char* mark) {
            return [this, mark](const std::string& placement) { Write(mark + placement); };
        };
        const auto complete = [this](const char* mark) {
            return [this, mark](const AdCompleteEvent& event) {
                Write(Format("{0}{1},{2},{3}", mark, event.Placement, event.Count, event.Revenue));
            };
        };
        // The name passed first is left out, so "fail:-1,-23" is attempt and code. A failed
        // display reports -1 as its attempt, while failed loads are counted from 1.
        const auto failed = [this](const char* mark) {
            return [this, mark](const std::string&, int attempt, int code) {
                Write(Format("{0}{1},{2}", mark, attempt, code));
            };
        };
        const auto report = [this](const char* mark) {
            return [this, mark](const AdEvent& event) { Write(mark + NameOf(event.AdFormatType)); };
        };
        _heard.Add(time.OnPauseEvent.Subscribe([this] { Write("pause"); }));
        _heard.Add(time.OnPlayEvent.Subscribe([this] { Write("play"); }));
        _heard.Add(adverts.OnAdPaidEvent.Subscribe(report("paid:")));
        _heard.Add(adverts.OnAdHiddenEvent.Subscribe(report("gone:")));
        _heard.Add(adverts.OnRewardedStartedEvent.Subscribe(text("start:")));
        _heard.Add(adverts.OnRewardedStartedUninitializedEvent.Subscribe(text("early:")));
        _heard.Add(adverts.OnRewardedCompleteEvent.Subscribe(complete("complete:")));
        // Logged as "count:" to tell it from the plain "paid:" report, which comes before it.
        _heard.Add(adverts.OnRewardedPaidEvent.Subscribe(
            [this](const AdPaidEvent& event) { Write(Format("count:{0},{1}", event.Placement, event.Count)); }));
        _heard.Add(adverts.OnRewardedCanceledEvent.Subscribe(text("cancel:")));
        _heard.Add(adverts.OnRewardedFailedEvent.Subscribe(failed("fail:")));
        _heard.Add(adverts.OnInterstitialStartedEvent.Subscribe(text("i-start:")));
        _heard.Add(adverts.OnInterstitialStartedUninitializedEvent.Subscribe(text("i-early:")));
        _heard.Add(adverts.OnInterstitialRequestedEvent.Subscribe(text("i-request:")));
        _heard.Add(adverts.OnInterstitialCompleteEvent.Subscribe(complete("i-complete:")));
        _heard.Add(adverts.OnInterstitialFailedEvent.Subscribe(failed("i-fail:")));
    }

    // How many of the advertising service's calls are already in the log.
    std::size_t _calls = 0;
    // Declared after everything it listens to, so the subscriptions are dropped before the events
    // and the log they write to.
    Subscriptions _heard;
};

struct Script
{
    // The log is compared as a whole, so an extra call or event fails a script just as a missing
    // one does.
    const char* script;
    const char* log;
};

class RewardedScripts : public AdvertService, public testing::WithParamInterface<Script>
{
};

TEST_P(RewardedScripts, EndInOneCallbackEach)
{
    Start();
    StartAdverts();
    EXPECT_EQ(Play(GetParam().script), GetParam().log) << GetParam().script;
}

// A "." is half a second, which decides whether a second request counts. After "a . b . b" the two
// later requests come at 0.5 and 1 second and are dropped without an answer; after "a . . . b" the
// request comes at 1.5 seconds and is taken. The three dots after "x displayed" are there for the
// same reason: without them the request for y would come too soon. When b replaces a, a gets no
// callback, and its closing is logged as a cancel without a placement.
INSTANTIATE_TEST_SUITE_P(
    , RewardedScripts,
    testing::Values(
        // Watched to the end: the report of the revenue, then the reward.
        Script{"a displayed paid earned hidden .", "start:a [show house_rewarded] pause play paid:Rewarded "
                                                   "count:a,1 +a complete:a,1,0.5 gone:Rewarded "
                                                   "[load house_rewarded]"},
        // Closed early.
        Script{"a displayed hidden .",
               "start:a [show house_rewarded] pause play -a cancel:a gone:Rewarded [load house_rewarded]"},
        // Never shown, while a card holds the game: the card's pause stays.
        Script{"card a refused .", "pause start:a [show house_rewarded] -a fail:-1,-23 [load house_rewarded]"},
        // Fails on the screen.
        Script{"a displayed refused .",
               "start:a [show house_rewarded] pause play -a fail:-1,-23 [load house_rewarded]"},
        // A second request within a second, and after exactly one, is a slip of the finger.
        Script{"a . b . b displayed earned hidden .", "start:a [show house_rewarded] pause play +a "
                                                      "complete:a,1,0.5 gone:Rewarded [load house_rewarded]"},
        // Later it takes the place of the first. The advert on the screen goes on holding the game when the
        // other fails.
        Script{"a . . . b displayed refused . hidden .",
               "start:a [show house_rewarded] start:b [show house_rewarded] pause -b fail:-1,-23 [load "
               "house_rewarded] "
               "play cancel: gone:Rewarded [load house_rewarded]"},
        // A request between the end of an advert and its reward has nothing to do with either.
        Script{"a displayed . . . earned hidden b . refused .",
               "start:a [show house_rewarded] pause play start:b [show house_rewarded] +a complete:a,1,0.5 "
               "gone:Rewarded "
               "[load house_rewarded] -b fail:-1,-23 [load house_rewarded]"},
        // Nor has one that the reward itself makes.
        Script{"x displayed . . . earned hidden . displayed earned hidden .",
               "start:x [show house_rewarded] pause play +x start:y [show house_rewarded] "
               "complete:x,1,0.5 gone:Rewarded [load house_rewarded] pause play +y complete:y,2,1 gone:Rewarded "
               "[load house_rewarded]"}));

class InterstitialScripts : public AdvertService, public testing::WithParamInterface<Script>
{
};

TEST_P(InterstitialScripts, LetTheCallerGoOn)
{
    // Set before Start, since the config is made from these settings there.
    data.adverts.interStyles = InterStyle::Instant | InterStyle::WithoutCooldown;
    Start();
    AdvertsMainMenuController menu(adverts);
    menu.AddListeners();
    StartAdverts();
    EXPECT_EQ(Play(GetParam().script), GetParam().log) << GetParam().script;
}

// Each request is answered with "closed-", whether or not an advert is shown, so the caller is
// never held up. Two requests in one frame give one show and two answers. The last script ends
// without a frame, so the answer to its third request is still waiting and is missing from the
// log.
INSTANTIATE_TEST_SUITE_P(
    , InterstitialScripts,
    testing::Values(
        // Too early, unless the cooldown does not count.
        Script{"i1 .", "closed-i1"},
        Script{"instant . i-displayed i-hidden .",
               "i-start:instant [show house_interstitial] closed-instant pause play i-complete:instant,1,0.5 "
               "gone:Interstitial [load house_interstitial]"},
        // One at a time; a failed one makes room.
        Script{"instant instant i-refused . . instant",
               "i-start:instant [show house_interstitial] closed-instant closed-instant i-fail:-1,-23 "
               "[load house_interstitial] i-start:instant [show house_interstitial]"}));

TEST_F(AdvertService, RefusesBeforeItHasStarted)
{
    Start();
    EXPECT_FALSE(adverts.IsRewardedAvailable());
    // A rewarded request made too early gets no callback, only the "early:" event. Interstitials
    // still answer, because the caller waits for that to go on.
    EXPECT_EQ(Play("a . i1 instant ."), "early:a i-early:i1 i-early:instant closed-i1 closed-instant");
}

TEST_F(AdvertService, AnswersNobodyWhoIsGone)
{
    Start();
    StartAdverts();
    // No frame follows, so the reward for a and the answer to i1 are still waiting when the caller
    // goes. Neither is delivered, yet the count, the report and the next load go ahead.
    Play("a displayed earned hidden i1");
    caller.reset();
    EXPECT_EQ(Play("."), "complete:a,1,0.5 gone:Rewarded [load house_rewarded]");
    caller.emplace();
    // The two frames, with the one before, put b 1.5 seconds after a, late enough not to be taken
    // for a repeat.
    Play(". . b displayed");
    caller.reset();
    // The game's time must run again even though nobody is left to be told of the failure.
    EXPECT_EQ(Play("refused ."), "play fail:-1,-23 [load house_rewarded]");
}

TEST_F(AdvertService, GoesOnWhateverItsListenersDo)
{
    data.adverts.interStyles = InterStyle::Instant | InterStyle::WithoutCooldown;
    Start();
    StartAdverts();
    const auto fail = [](const AdCompleteEvent&) { throw std::runtime_error("a listener"); };
    const Subscription rewarded = adverts.OnRewardedCompleteEvent.Subscribe(fail);
    const Subscription interstitial = adverts.OnInterstitialCompleteEvent.Subscribe(fail);
    // This request passes a reward callback alone, and it throws.
    adverts.ShowRewarded(*caller, "a", [] { throw std::runtime_error("a caller"); });
    Play("displayed earned hidden . instant . i-displayed i-hidden .");
    game.Frame(0.5);
    // One each from the caller, the rewarded listener and the interstitial listener. Every one is
    // logged, and none keeps the count, the loading or later adverts from going on.
    EXPECT_EQ(game.log().Count(LogKind::Uncaught), 3);
    EXPECT_EQ(adverts.GetStorageData()->rewardedComplete, 1);
    EXPECT_TRUE(adverts.IsRewardedAvailable());
    EXPECT_TRUE(adverts.IsInterstitialAvailable(true));
}

TEST_F(AdvertService, SpacesInterstitials)
{
    Start();
    AdvertsMainMenuController menu(adverts);
    menu.AddListeners();
    StartAdverts();
    // i1 is asked for at 239 seconds and refused. Its own frame and the next bring the clock to
    // 240, when i2 is let through. An interstitial in the gift style logs "i-request:" before
    // "i-start:"; an instant one has no such entry.
    Wait(239);
    EXPECT_EQ(Play("i1 ."), "closed-i1");
    game.Frame(0.5);
    EXPECT_EQ(Play("i2 . i-displayed i-hidden ."),
              "i-request:i2 i-start:i2 [show house_interstitial] closed-i2 pause play i-complete:i2,1,0.5 "
              "gone:Interstitial [load house_interstitial]");
    // i2 was hidden at 240.5 seconds. i3 comes 239.5 seconds after that and is refused, i4 comes
    // 241 seconds after it and is shown.
    Wait(239);
    EXPECT_EQ(Play("i3 ."), "closed-i3");
    Wait(1);
    EXPECT_EQ(Play("i4 ."), "i-request:i4 i-start:i4 [show house_interstitial] closed-i4");
    Play("i-refused .");

    // The service has to be told to read the new values. After the rewarded advert, 28.5 seconds
    // are too few and 30 are enough, the sum of the 10 and 20 set here.
    Update({{"ad_interstitial_cooldown_first_run", RemoteValue("10")},
            {"ad_interstitial_cooldown_rewarded", RemoteValue("20")}});
    adverts.UpdateConfigDependencies();
    Play("a displayed earned hidden .");
    Wait(28);
    EXPECT_EQ(Play("i5 ."), "closed-i5") << "a rewarded advert makes the wait longer";
    Wait(1);
    EXPECT_TRUE(adverts.IsInterstitialAvailable(false));
    inventory.AddItemTemporary(noAds, 1);
    // The argument leaves the cooldown out of the question, but the item still forbids
    // interstitials, even when held for a time only.
    EXPECT_FALSE(adverts.IsInterstitialAvailable(true));
}

TEST_F(AdvertService, TriesFailedLoadsAgainEverMoreSeldom)
{
    Start();
    StartAdverts();
    int failures = 0;
    // The wait doubles with each failure in a row and stops growing at 64 seconds.
    for (const int delay : {2, 4, 8, 16, 32, 64, 64})
    {
        Play("unloaded");
        // A hundred seconds pass here while the game's time stands still. They must not count
        // towards the wait, which is then checked to the half second: nothing happens before it is
        // over.
        game.clock().SetTimeScale(0);
        game.Frames(2, 50);
        game.clock().SetTimeScale(1);
        game.Frame(delay - 0.5);
        EXPECT_EQ(Taken(), "");
        game.Frame(0.5);
        EXPECT_EQ(Taken(), Format("fail:{0},204 [load house_rewarded]", ++failures));
    }
    // A successful load starts the count afresh, so the next retry comes after 2 seconds as
    // attempt 1 and not after 64. Interstitials keep a count of their own.
    Play("loaded unloaded i-unloaded");
    game.Frame(2);
    EXPECT_EQ(Taken(), "fail:1,204 [load house_rewarded] i-fail:1,204 [load house_interstitial]");
}

TEST_F(AdvertService, ShowsTheBannerToWhoHasBeenAround)
{
    // One segment without a banner, so that changing to it later must take the banner away.
    data.segmentation.segments[3].enabled = true;
    data.segmentation.segments[3].adBannerEnabled = false;
    Start();
    EXPECT_EQ(adverts.GetBannerSize(), Vector2(1280, 50));
    StartAdverts();
    resolution.ChangeResolution();
    // Nothing to show yet, whoever closes a screen.
    battlePass.OnScreenCreatedEvent.Raise({});
    battlePass.OnScreenDisposedEvent.Raise({});
    // The banner appears after 300 seconds. The change of resolution and the closing screen before
    // that make no calls, as there is no banner to act on.
    Wait(299);
    EXPECT_EQ(Taken(), "");
    Wait(1);
    EXPECT_EQ(Taken(), "[create banner house_banner] [refresh house_banner] [show banner house_banner]");

    // The screens overlap: the battle pass opens before the discount offer closes. The banner is
    // hidden once, and neither that closing nor a direct ShowBanner brings it back until the last
    // screen has gone.
    discountOffer.OnScreenOpenedEvent.Raise({});
    battlePass.OnScreenCreatedEvent.Raise({});
    discountOffer.OnScreenClosedEvent.Raise({}, true, false);
    adverts.ShowBanner();
    EXPECT_EQ(Taken(), "[hide banner house_banner] [no refresh house_banner]");
    battlePass.OnScreenDisposedEvent.Raise({});
    EXPECT_EQ(Taken(), "[refresh house_banner] [show banner house_banner]");

    // Taking a banner away also stops its refreshing before it is destroyed.
    constexpr const char* Gone = "[hide banner house_banner] [no refresh house_banner] [destroy banner house_banner]";
    segmentation->SendSegmentDebug(SegmentNamesType::Regular);
    EXPECT_EQ(Taken(), Gone);
    EXPECT_EQ(adverts.GetBannerSize(), Vector2());
    segmentation->SendSegmentDebug(SegmentNamesType::Low);
    EXPECT_EQ(Taken(), "[create banner house_banner] [refresh house_banner] [show banner house_banner]");
    inventory.AddItem(noAds, 1);
    EXPECT_EQ(Taken(), Gone);
    // With the item owned, a change of segment must not create the banner anew.
    segmentation->SendSegmentDebug(SegmentNamesType::High);
    Wait(20);
    EXPECT_EQ(Taken(), "") << "no banner for who has paid to have none";
    EXPECT_EQ(adverts.GetBannerSize(), Vector2());
}

TEST_F(AdvertService, AMadeBannerAlwaysGoes)
{
    Start();
    StartAdverts();
    EXPECT_FALSE(adverts.HasBanner());
    // Reading the config again creates the banner at once, without the wait of 300 seconds.
    adverts.UpdateConfigDependencies();
    EXPECT_EQ(Taken(), "[create banner house_banner] [refresh house_banner] [show banner house_banner]");
    EXPECT_TRUE(adverts.HasBanner());
    inventory.AddItem(noAds, 1);
    EXPECT_EQ(Taken(), "[hide banner house_banner] [no refresh house_banner] [destroy banner house_banner]");
    // From here on an event of the advertising service must leave no trace, neither a report nor a
    // new load.
    adverts.RemoveListeners();
    sdk.OnIntAdHiddenEvent.Raise("unit", {});
    game.Frame(1);
    EXPECT_EQ(Taken(), "");
}

/// The city, where interstitials come with gifts.
class AdvertGifts : public AdvertService
{
public:
    // The gifts and the countdown are set up before the adverts start, and the city listens last.
    // The 240 seconds use up the first cooldown, so a test can ask for an interstitial straight
    // away, and what they logged is thrown away.
    AdvertGifts()
    {
        gifts.Init(saves, events, adverts, registration, attention);
        breakPause.SetMode(BreakMode::Rewarded);
        Start();
        StartAdverts();
        city.AddListeners();
        _card.Add(events.OnLootPresent.Subscribe([this](const LootData& data) { card = data; }));
        Wait(240);
        Taken();
    }
    // The countdown screen must be up and the path must exist, since neither result is checked.
    std::string Text(const char* path)
    {
        return game.world().Find<BreakPauseScreen>()->object().FindChild(path)->Find<Label>()->text();
    }

    EventMachine& events = progression.events;
    ReviewProvider reviews{game.device()};
    GiftsController gifts{game.world().Create("Gifts").Add<BoxCollider>(), progression.gifts, reviews};
    int offers = 0;
    AdvertsGameplayController city{game, adverts, gifts, breakPause, [this] { ++offers; }, events};
    // Empty until loot is presented, which is how the tests tell whether a gift has come.
    std::optional<LootData> card;

private:
    Subscriptions _card;
};

TEST_F(AdvertGifts, MakeUpForInterstitials)
{
    // Fixes the next random draw, on which the gift of 200 depends.
    game.random().Queue(0);
    Play("i1 .");
    EXPECT_EQ(Text("Panel/Gift"), "+200");
    // While the counter is hidden the countdown stands still: five seconds pass without a gift,
    // and once it is shown again three more bring one.
    adverts.HideCounter();
    Wait(5);
    EXPECT_FALSE(card);
    adverts.ShowCounter();
    Wait(3);
    ASSERT_TRUE(card);
    EXPECT_EQ(card->Title, "+200");
    EXPECT_TRUE(card->HasBonus);
    Taken();
    // Called outside a script, so the start of the interstitial is logged here and comes out with
    // the next Play.
    card->OnComplete();
    EXPECT_EQ(Play("i-displayed i-hidden ."), "i-start:i1 [show house_interstitial] pause play i-complete:i1,1,0.5 "
                                              "gone:Interstitial [load house_interstitial]");
    EXPECT_EQ(inventory.GetItemAmount(money), 200);
    EXPECT_EQ(offers, 1);
}

TEST_F(AdvertGifts, WaitForWhoHasBegunSomethingDuringTheCountdown)
{
    Play("i1 .");
    // Taking the player's attention during the countdown drops the gift. A new request works once
    // the peace has passed.
    attention.Take();
    Wait(3);
    EXPECT_FALSE(card);
    Wait(int(PlayerAttention::Peace));
    Play("i2 .");
    Wait(3);
    EXPECT_TRUE(card);
}

TEST_F(AdvertGifts, AreDoubledByARewardedAdvertInstead)
{
    game.random().Queue(0);
    Play("i1 .");
    Wait(3);
    ASSERT_TRUE(card);
    // Pays twice the 200 of the plain gift. The cooldown starts again as well, although no
    // interstitial was shown, so only a request that ignores it would pass.
    card->OnCompleteWithBonus();
    EXPECT_EQ(inventory.GetItemAmount(money), 400);
    EXPECT_FALSE(adverts.IsInterstitialAvailable(false));
    EXPECT_TRUE(adverts.IsInterstitialAvailable(true));
}

TEST_F(AdvertService, ShowsAHouseAdvert)
{
    Start();
    // Here the mediation itself raises the events that other tests raise by hand.
    mediation.Initialize();
    game.Frames(3, 0.1);
    ASSERT_TRUE(adverts.IsRewardedAvailable());
    Play("a .");
    EXPECT_EQ(game.clock().timeScale(), 0);
    Taken();
    // 52 frames of 0.1 are 5.2 seconds, in which the house advert must end by itself although the
    // game's time is stopped. It brings no revenue, hence the 0 at the end of "complete:a,1,0".
    game.Frames(52, 0.1);
    EXPECT_EQ(game.clock().timeScale(), 1);
    EXPECT_EQ(Taken(), "play paid:Rewarded count:a,1 +a complete:a,1,0 gone:Rewarded [load house_rewarded]");
    EXPECT_TRUE(adverts.IsRewardedAvailable());
}

TEST(AdvertUnits, ComeFromTheLocalKeysAndStayOutOfTheLog)
{
    const TemporaryFolder folder;
    // Writes both files before the game is made, as it loads them from this folder, and returns a
    // copy of the unit because the game ends with the call.
    const auto unit = [&](const std::string& keys) {
        WriteFileSafely(folder.path() / "settings/AdvertsServiceData.json", R"({"type": "AdvertsServiceData"})");
        WriteFileSafely(folder.path() / "settings/LocalKeys.json", keys);
        Game game({.assets = folder.path()});
        const std::string found = game.assets().Get<AdvertsServiceData>("AdvertsServiceData").rewarded;
        for (const LogLine& line : game.log().lines())
            EXPECT_EQ(line.text.find("secret"), std::string::npos) << line.text;
        return found;
    };
    EXPECT_EQ(unit(R"({"type": "LocalKeys", "rewarded": "secret"})"), "secret");
    EXPECT_EQ(unit(R"({"type": "LocalKeys", "banner": "secret"})"), "house_rewarded");
    // The closing quote is missing, so the keys cannot be read. The default unit is used, and the
    // complaint must not quote the text of the file.
    EXPECT_EQ(unit(R"({"type": "LocalKeys", "rewarded": "secret)"), "house_rewarded");
}

TEST(AdvertsPlacements, NameWhereTheyAre)
{
    ItemObject ammunition;
    ammunition.itemNameID = WordIDs::gift_ammo;
    PurchasableObject offer;
    offer.item = &ammunition;
    offer.count = 30;
    EXPECT_EQ(AdvertsPlacements::AmmoReloadPlacement(offer), "reload_gift_ammo_30");
    EXPECT_EQ(AdvertsPlacements::MenuPlacement(MenuType::FoodShopInteraction), "menu_hide_FoodShopInteraction");
    EXPECT_EQ(AdvertsPlacements::MiniGameRewardMultiply(MiniGameType::Taxi), "mini_rewards_multiply_Taxi");
    // A value outside the enumeration has no name, so only the prefix is left.
    EXPECT_EQ(AdvertsPlacements::MiniGameRewardsScreenClosed(MiniGameType(99)), "mini_rewards_closed_");
}

} // namespace
