/*
 * Follows the game's config from the local settings to the remote values laid over them. Configure
 * builds the first config from the settings in `data`, and each update puts a new one in its place
 * without touching the old. A single value that cannot be read is skipped, while a broken record
 * throws out the whole update. The last tests time how long the start waits for an answer and load
 * the settings the game ships with.
 */
#include "core/configuration/ab_experiment_provider.h"
#include "flow/inventory/items.h"
#include "jobs/levels/mini_game_remote_config.h"
#include "platform/services/crash.h"
#include "shop/rent/rent_remote_config.h"
#include "tests/core/configured_game.h"
#include "world/wanted/wanted_remote_config.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

class Configuration : public testing::Test, public ConfiguredGame
{
public:
    // The reference belongs to the config of the moment. Hold the shared pointer instead, as
    // `before` does below, to compare across an update.
    const Config& Current() { return *ConfigProvider::config(); }
};

TEST_F(Configuration, BeginsWithTheSettingsOfTheGame)
{
    ItemObject rifle;
    rifle.id = 7;
    // The settings keep plain pointers to these local objects, so the objects must live as long as
    // the config is being made. The config itself holds ids, such as the 7 here.
    data.player.allowedRentItems = {&rifle};
    data.rent.spawnCollections = {{.level = 2, .items = {{.item = &rifle, .count = 30}}}};
    UnitSettings policeman;
    data.wantedSettings.rules.resize(2);
    data.wantedSettings.rules[1].arrestTime = 6;
    data.wantedSettings.rules[1].npcList = {{.units = {&policeman}, .count = 4}};
    data.wantedSettings.scores = {{UnitType::Police, 3}};
    data.leveling.levels = {{.xp = 100, .multiplier = 1}};
    data.segmentation.segments[2].adInterstitialCooldownBetween = 99;
    Configure();

    // The config can be used already, but it counts as ready only once remote values have arrived.
    EXPECT_FALSE(ConfigProvider::isReady());
    EXPECT_EQ(Current().PremiumConfig->rentItems, std::vector{7});
    EXPECT_EQ(Current().RentConfig->spawnCollections[0].items[0].id, 7);
    EXPECT_EQ(Current().WantedConfig->wantedForceKillsCount, 3);
    EXPECT_EQ(Current().WantedConfig->rules[1].arrestTime, 6);
    EXPECT_EQ(Current().WantedConfig->rules[1].npcList[0].count, 4);
    EXPECT_EQ(Current().WantedConfig->scores[0].unitType, 1);
    EXPECT_EQ(Current().MiniGameConfig->kitchen.levels.size(), 1u);
    EXPECT_EQ(Current().SpawnConfig->vehicles.totalSpawnLimit, 10);
    EXPECT_EQ(Current().SpawnConfig->pedestrians.totalSpawnLimit, 25);
    EXPECT_EQ(Current().SegmentationSegments->adRwLow.adInterstitialCooldownBetween, 99);
    EXPECT_EQ(Current().AdConfig.DefaultSegmentRemoteData().adInterstitialCooldownRepeatRun, 120);

    // The config needs every segment, so a shortened list throws instead of leaving one without
    // values.
    data.segmentation.segments.pop_back();
    EXPECT_THROW(Configure(), std::runtime_error);
}

TEST_F(Configuration, TakesOverWhatTheRemoteOneHas)
{
    Configure();
    AbExperimentProvider experiment(*config);
    std::string trace;
    const Subscription variant = experiment.OnAbVariantUpdatedEvent.Subscribe([&](std::string name) { trace += name; });
    // Logs " ready" or the text of the config, to show which state listeners find during an
    // update.
    const Subscription updated = config->OnConfigUpdatedEvent.Subscribe(
        [&] { trace += ConfigProvider::isReady() ? " ready" : " " + Current().text(); });
    const std::shared_ptr<const Config> before = ConfigProvider::config();
    Update(
        {{"version", RemoteValue("7")}, {"ab_variant", RemoteValue("")}, {"discount_offer_config", RemoteValue("")}});
    // The variant is announced before the update. During this first update the config is not yet
    // ready, and it becomes so only after the listeners have run.
    EXPECT_EQ(trace, "none Version=7");
    EXPECT_TRUE(ConfigProvider::isReady());
    // Whoever holds the old config goes on seeing the old values, and sections that were not sent
    // are carried over.
    EXPECT_EQ(before->Version, 0);
    EXPECT_EQ(Current().WantedConfig, before->WantedConfig);
    EXPECT_EQ(Current().DiscountOfferConfig, before->DiscountOfferConfig);

    Update({{"ad_interstitial_styles", RemoteValue("6")},
            {"ad_break_pause_duration", RemoteValue("1.5")},
            {"spawn_config", RemoteValue(R"({"vehicles": {"totalSpawnLimit": 3}, "news": 1})")},
            {"missions_config", RemoteValue(R"({"fastTravel": false})")},
            {"ab_variant", RemoteValue("b")},
            // None of these reads as its type, or can be counted with.
            {"ad_interstitial_enabled", RemoteValue("maybe")},
            {"ad_interstitial_cooldown_between", RemoteValue("9223372036854775807")},
            {"rw_pickup_walking_duration", RemoteValue("nan")}});
    // This update has no version, so the 7 from the last one stays.
    EXPECT_EQ(Current().Version, 7);
    EXPECT_EQ(Current().AdConfig.InterstitialStyles, InterStyle::Gift | InterStyle::Instant);
    EXPECT_EQ(Current().AdConfig.BreakPauseDuration, 1.5);
    EXPECT_EQ(Current().SpawnConfig->vehicles.totalSpawnLimit, 3);
    // The record for spawning replaces its whole section. It says nothing of pedestrians, so their
    // limit falls to 0 and does not keep the 25 of the settings. The unknown "news" is ignored.
    EXPECT_EQ(Current().SpawnConfig->pedestrians.totalSpawnLimit, 0);
    EXPECT_TRUE(Current().MissionsConfig->itemsReward);
    EXPECT_FALSE(Current().MissionsConfig->fastTravel);
    EXPECT_EQ(Current().AdConfig.InterstitialEnabled, before->AdConfig.InterstitialEnabled);
    EXPECT_EQ(Current().AdConfig.InterstitialCooldownBetween, before->AdConfig.InterstitialCooldownBetween);
    EXPECT_EQ(Current().AdConfig.RwPickupWalkingDuration, before->AdConfig.RwPickupWalkingDuration);
    // One error for each of the three bad values. They keep what they had, and the rest of the
    // same update still counts.
    EXPECT_EQ(game.log().Count(LogKind::Error), 3);
    // The second variant, "b", is not announced again.
    EXPECT_EQ(trace, "none Version=7 ready");
}

TEST_F(Configuration, RefusesABrokenRecordWithAllThatCameWithIt)
{
    // Text that breaks off, text where a list belongs, and a number beyond the 2147483647 that a
    // 32-bit int can hold.
    for (const char* const broken : {"{", R"({"levels": "none"})", R"({"minSpawnCount": 3000000000})"})
    {
        // Made anew for each case, so that every one begins at version 0.
        Configure();
        int updates = 0;
        const Subscription updated = config->OnConfigUpdatedEvent.Subscribe([&] { ++updates; });
        const std::size_t reports = game.crash().reports().size();
        Update({{"version", RemoteValue("7")},
                {"spawn_config", RemoteValue("{\"vehicles\": " + std::string(broken) + "}")},
                {"minigame_config", RemoteValue("{\"taxi\": " + std::string(broken) + "}")}});
        EXPECT_EQ(Current().Version, 0) << broken;
        EXPECT_EQ(updates, 0) << broken;
        EXPECT_FALSE(ConfigProvider::isReady()) << broken;
        // Two records are broken, but the update is refused as one and gives a single report. Even
        // the good version in it is dropped.
        EXPECT_EQ(game.crash().reports().size(), reports + 1) << broken;
    }
    EXPECT_EQ(game.log().failures(), 0);
}

TEST_F(Configuration, KeepsTheNumbersOfJobsThatTheRemoteOnesLack)
{
    data.leveling.levels = {{.xp = 100, .multiplier = 1}};
    Configure();
    const int multiplier = Current().MiniGameConfig->maxRewardsMultiplier;
    EXPECT_GT(multiplier, 0);
    // Unlike spawning, this section is laid over the local numbers. The false is taken, the empty
    // list of levels is not, and the multiplier that was not sent stays.
    Update({{"minigame_config", RemoteValue(R"({"taxi": {"autoOrder": false, "levels": []}})")}});
    EXPECT_FALSE(Current().MiniGameConfig->taxi.autoOrder);
    EXPECT_FALSE(Current().MiniGameConfig->taxi.levels.empty());
    EXPECT_EQ(Current().MiniGameConfig->maxRewardsMultiplier, multiplier);
    Update({{"collector_config", RemoteValue(R"({"collectiblesMaxCount": 40})")}});
    EXPECT_EQ(Current().CollectorConfig->collectiblesMaxCount, 40);
    EXPECT_EQ(Current().CollectorConfig->sessionDurationSeconds, 120);
}

TEST_F(Configuration, KeepsTheStartWaitingOnlySoLong)
{
    struct Case
    {
        const char* name;
        bool available;
        bool fails;
        float delay;
        /// Seconds until the start goes on, and whether the values come at all.
        float waits;
        bool comes;
    };
    for (const Case& test : {Case{"soon", true, false, 2, 2.5f, true},
                             {"late", true, false, 8, 5.25f, true},
                             {"refused", true, true, 1, 5.25f, false},
                             {"missing", false, false, 1, 5.25f, false}})
    {
        // A game of its own for each case, so the clock begins at zero.
        ConfiguredGame run;
        run.Configure();
        RemoteConfig& remote = run.game.remoteConfig();
        remote.available = test.available;
        remote.fails = test.fails;
        remote.delay = test.delay;
        remote.answer = RemoteValues{{"version", RemoteValue("7")}};
        const RoutineHandle start = run.StartLoading();
        // The limit of 20 seconds keeps a start that never ends from hanging the test.
        while (start.running() && run.game.clock().time() < 20)
            run.game.Frame(0.25);
        // Multiples of 0.25 are exact in binary, so the times can be compared without a tolerance.
        EXPECT_EQ(run.game.clock().time(), test.waits) << test.name;
        // Five more seconds reach past the late answer at 8 seconds. It is still taken over,
        // though the start went on without it.
        run.game.Frames(20, 0.25);
        EXPECT_EQ(ConfigProvider::isReady(), test.comes) << test.name;
        EXPECT_EQ(run.game.log().Has(LogKind::Error, "[FirebaseConfig] FetchComplete was unsuccessful\n"
                                                     "LastFetchStatus: Failure"),
                  test.fails)
            << test.name;
    }
}

TEST(ShippedConfiguration, IsComplete)
{
    Game game({.assets = ASSETS_FOLDER});
    Assets& assets = game.assets();
    const RegistrationProvider registration(game);
    FirebaseModule firebase(game, registration);
    // Uses the shipped settings with no changes by a test, so a missing or incomplete one shows up
    // here.
    ConfigProvider config(
        game, firebase, assets.Get<SettingsData>("SettingsData"), assets.Get<AdvertsServiceData>("AdvertsServiceData"),
        assets.Get<HamsterServiceData>("HamsterServiceData"),
        assets.Get<BreakPauseServiceData>("BreakPauseServiceData"), assets.Get<PlayerServiceData>("PlayerServiceData"),
        assets.Get<PedestriansSettings>("PedestriansSettings"), assets.Get<RidersSettings>("RidersSettings"),
        assets.Get<CollectorManagerData>("CollectorManagerData"), assets.Get<LevelingData>("LevelingData"),
        assets.Get<MiniGameServiceData>("MiniGameServiceData"),
        assets.Get<SegmentationSettingsData>("SegmentationSettingsData"),
        assets.Get<RentServiceData>("RentServiceData"), assets.Get<WantedManagerData>("WantedManagerData"));
    firebase.Initialize();
    // The loading is a routine and needs a component in the world to run it; four frames are
    // enough for it to finish.
    game.world().Create("Host").Add<Component>().StartRoutine(config.LoadConfig());
    game.Frames(4, 0.1);
    EXPECT_TRUE(ConfigProvider::isReady());
    EXPECT_EQ(ConfigProvider::config()->CollectorConfig->sessionDurationSeconds, 120);
    EXPECT_EQ(game.log().failures(), 0);
    EXPECT_EQ(game.log().Count(LogKind::Error), 0);
}

} // namespace
