/*
 * Builds the configuration from the game's own assets and later lays the remote values over it.
 * The constructor publishes the built-in values; LoadConfig then starts a chain of callbacks
 * through Fetch, FetchComplete and SetConfigFromDict. Each update fills a copy of the current
 * configuration and swaps the static pointer only when the copy is done, so a reader gets the old
 * values or the new ones, not a mixture. FetchDiscountOffer goes the same way but changes a single
 * record.
 */
#include "core/configuration/config_provider.h"

#include "core/adverts/break_pause_service_data.h"
#include "core/configuration/segment_names.h"
#include "core/configuration/segmentation_settings_data.h"
#include "core/settings/settings_data.h"
#include "core/start/crash_logger.h"
#include "core/start/firebase_module.h"
#include "flow/inventory/items.h"
#include "jobs/collector/collector_manager_data.h"
#include "jobs/levels/mini_game_remote_config.h"
#include "jobs/levels/mini_game_service_data.h"
#include "platform/base/text.h"
#include "platform/data/json.h"
#include "platform/game.h"
#include "progression/battlepass/battle_pass_remote_config.h"
#include "progression/discount/discount_offer_remote_config.h"
#include "progression/gifts/daily_gifts_remote_config.h"
#include "progression/partner/hamster_service_data.h"
#include "progression/quests/quests_config.h"
#include "shop/player_service_data.h"
#include "shop/rent/rent_remote_config.h"
#include "shop/rent/rent_service_data.h"
#include "world/streets/pedestrians_settings.h"
#include "world/streets/riders_settings.h"
#include "world/wanted/wanted_remote_config.h"

#include <cmath>

namespace game
{
namespace
{

// ---- The values built into the game

template <class T>
std::shared_ptr<const T> Share(T record)
{
    // The result is const because several configurations may hold the same record: a change
    // through one of them would show in the others.
    return std::make_shared<const T>(std::move(record));
}

// Gathers the advert rules from three assets. The named initializers must keep the order of the
// fields in AdConfig, or the code does not compile.
AdConfig Default(const AdvertsServiceData& adverts, const BreakPauseServiceData& breakPause,
                 const PlayerServiceData& player)
{
    return {.InterstitialEnabled = adverts.interEnabled,
            .InterstitialStyles = adverts.interStyles,
            .InterstitialCooldownFirstRun = adverts.interCooldownFirstRun,
            .InterstitialCooldownRepeatRun = adverts.interCooldownRepeatRun,
            .InterstitialCooldownBetween = adverts.interCooldownBetween,
            .InterstitialCooldownRewarded = adverts.interCooldownRewarded,
            .BannerEnabled = adverts.bannerEnabled,
            .BannerShowCooldown = adverts.bannerShowCooldown,
            .BreakPauseDuration = double(breakPause.duration),
            .RwPickupWalkingDuration = double(player.rwPickupWalkingDuration),
            .RwPickupDrivingDuration = double(player.rwPickupDrivingDuration)};
}

PremiumConfig Default(const PlayerServiceData& player)
{
    PremiumConfig premium;
    // Ids take the place of the item pointers, as the remote text can name items only by number. A
    // remote premium_config replaces this list as a whole and does not add to it.
    for (const ItemObject* const item : player.allowedRentItems)
        premium.rentItems.push_back(item->GetId());
    return premium;
}

MiniGameRemoteConfig Default(const LevelingData& leveling, const MiniGameServiceData& miniGames)
{
    const MiniGameRemoteData job{.levels = leveling.levels, .starsToXp = leveling.starsToXp};
    // All four jobs start from the same tables; remote values can then tune each job by itself.
    // The values go by position, the jobs first and the multiplier last.
    return {job, job, job, job, miniGames.adRewardMultiplier};
}

/// A job with empty tables keeps its own: without them no order would pay.
MiniGameRemoteConfig WithTables(MiniGameRemoteConfig remote, const MiniGameRemoteConfig& own)
{
    // Pointers to members let one body serve the four jobs. Another job in the record needs its
    // pointer in this list, or its empty tables would stay empty.
    for (MiniGameRemoteData MiniGameRemoteConfig::* const job :
         {&MiniGameRemoteConfig::taxi, &MiniGameRemoteConfig::police, &MiniGameRemoteConfig::ambulance,
          &MiniGameRemoteConfig::kitchen})
    {
        // Each table is judged alone: a job with remote levels but an empty starsToXp keeps those
        // levels and takes only starsToXp from its own values.
        if ((remote.*job).levels.empty())
            (remote.*job).levels = (own.*job).levels;
        if ((remote.*job).starsToXp.empty())
            (remote.*job).starsToXp = (own.*job).starsToXp;
    }
    return remote;
}

SpawnConfig Default(const PedestriansSettings& pedestrians, const RidersSettings& riders)
{
    // The riders' settings are copied field by field, while the pedestrians' settings serve
    // directly as spawn settings. The overriding groups stay empty, so no placed group changes its
    // variants until a remote spawn_config asks for it.
    return {.vehicles = {.totalSpawnLimit = riders.totalCount,
                         .minSpawnCount = riders.minSpawnCount,
                         .maxSpawnCount = riders.maxSpawnCount,
                         .minSpawnDelay = riders.minSpawnDelay,
                         .maxSpawnDelay = riders.maxSpawnDelay,
                         .playerMaxHoldingTime = riders.playerMaxHoldingTime,
                         .playerDistanceDelta = riders.playerDistanceDelta},
            .pedestrians = pedestrians};
}

SegmentationConfig Default(const SegmentationSettingsData& settings)
{
    // The trigger for paying players, triggerPaid, has no source in the settings and keeps the
    // default of its struct.
    return {.sessionNumber = settings.sessionNumber,
            .playtime = settings.segmentationPlaytime,
            .countAdvertisementHigh = settings.countAdvertisementHigh,
            .countAdvertisementLow = settings.countAdvertisementLow,
            .countDaysInterstitialDisabled = float(settings.countDaysInterstitialAdvertisingDisabled),
            .countDaysBannerDisabled = float(settings.countDaysBannerAdvertisingDisabled)};
}

SegmentationSegments DefaultSegments(const SegmentationSettingsData& settings)
{
    // The rules are looked up by the same names under which segments are saved and reported.
    // SegmentNames::None gets no rules of its own.
    return {.iap = settings.GetSegment(SegmentNames::IAP),
            .adRwHigh = settings.GetSegment(SegmentNames::High),
            .adRwLow = settings.GetSegment(SegmentNames::Low),
            .adRwRegular = settings.GetSegment(SegmentNames::Regular)};
}

RentRemoteConfig Default(const RentServiceData& rent)
{
    // The collections start empty and are filled below, with ids in place of item pointers.
    RentRemoteConfig config{rent.spawnOfferDuration, rent.spawnOfferDelay, {}};
    for (const RentSpawnCollection& collection : rent.spawnCollections)
    {
        // The reference is good for this pass only: the next emplace_back may move the elements.
        RentSpawnRemoteCollection& remote = config.spawnCollections.emplace_back();
        remote.level = collection.level;
        // Each entry must have its item set, since the id is read through the pointer.
        for (const RentSpawnCollectionItem& item : collection.items)
            remote.items.push_back({item.item->GetId(), item.count});
    }
    return config;
}

// ---- Remote values

/// Gives a field its remote value. Without one, or with one of another type, the field stays as it is.
class RemoteReader
{
public:
    // Keeps references only, so a reader must not outlive the values it was made with. Both users
    // create it on the stack inside the callback.
    RemoteReader(const RemoteValues& values, Log& log) : _values(values), _log(log) {}

    // The type of the field picks the overload and with it the conversion. Changing a field's type
    // in Config therefore also changes which remote values it accepts.
    void operator()(const char* key, bool& field) const { Read(key, field, &RemoteValue::boolean); }
    void operator()(const char* key, std::int64_t& field) const { Read(key, field, &RemoteValue::integer); }
    void operator()(const char* key, double& field) const { Read(key, field, &RemoteValue::real); }
    void operator()(const char* key, InterStyle& field) const
    {
        // Starting from the present bits means that a missing or refused value writes the same
        // style back.
        std::int64_t bits = std::int64_t(field);
        (*this)(key, bits);
        field = InterStyle(int(bits));
    }
    void operator()(const char* key, std::string& field) const
    {
        // Any text is taken here, even an empty one, whereas an empty text for a record counts as
        // no value.
        if (const RemoteValue* const value = Find(key))
            field = value->text();
    }
    /// A text that is no such record throws.
    template <class T>
    void operator()(const char* key, std::shared_ptr<const T>& record) const
    {
        // The record is replaced as a whole, not member by member. Parsing comes before the
        // assignment, so a text that throws leaves the old record in place.
        if (const RemoteValue* const value = Find(key); value && !value->text().empty())
            record = Share(FromJson<T>(value->text()));
    }
    /// The same for a record whose missing members keep the values they have.
    template <class T>
    void Merge(const char* key, std::shared_ptr<const T>& record) const
    {
        const RemoteValue* const value = Find(key);
        if (!value || value->text().empty())
            return;
        // The record is const and may be the very one that the published configuration holds, so
        // the merge needs its own copy.
        T merged = *record;
        // Writes over those members that the text has. A text with a single member thus leaves all
        // others at the values copied above.
        FromJson(value->text(), TypeOf<T>(), &merged);
        record = Share(std::move(merged));
    }

private:
    // Null means that the key is absent. The pointer leads into the map and is good only as long
    // as the map is.
    const RemoteValue* Find(const char* key) const
    {
        const auto found = _values.find(key);
        return found != _values.end() ? &found->second : nullptr;
    }
    template <class T>
    void Read(const char* key, T& field, std::optional<T> (RemoteValue::*as)() const) const
    {
        // An absent key is normal and passes in silence; only a value that is there but cannot be
        // used gets logged.
        const RemoteValue* const value = Find(key);
        if (!value)
            return;
        // Both a failed conversion and a number out of range end in the error below, with the
        // field untouched and the other keys still read.
        if (const std::optional<T> read = (value->*as)(); read && IsUsable(*read))
            field = *read;
        else
            _log.Error(Format("[FirebaseConfig] {0} cannot be \"{1}\"", key, value->text()));
    }
    /// Times and amounts are added up: a number beyond any of them must not overflow the sum.
    static bool IsUsable(std::int64_t value)
    {
        // The limit is 9007199254740992, itself refused, while 9007199254740991 passes. Even 1024
        // accepted values add up to less than 2^63, and a double holds each of them exactly.
        constexpr std::int64_t Limit = std::int64_t(1) << 53;
        return value > -Limit && value < Limit;
    }
    // NaN and the infinities are refused, as they would spread through every sum they enter.
    static bool IsUsable(double value) { return std::isfinite(value); }
    // Needed for the call in Read: a bool converts equally well to the integer and to the double,
    // so without this overload the call would be ambiguous.
    static bool IsUsable(bool) { return true; }

    const RemoteValues& _values;
    Log& _log;
};

} // namespace

// Begins with the defaults, so that config() gives no null pointer even before a provider exists.
std::shared_ptr<const Config> ConfigProvider::_config = std::make_shared<const Config>();
bool ConfigProvider::_isReady = false;

// Puts the built-in values in force at once, so that the game can read them before anything remote
// arrives. Battle pass, quests, missions, discount offer, daily gifts, weapon damage and detection
// have no source among these assets and keep the defaults of their records. The game, the Firebase
// module and the settings are kept by reference and must outlive the provider.
ConfigProvider::ConfigProvider(Game& game, FirebaseModule& firebaseModule, const SettingsData& settings,
                               const AdvertsServiceData& adverts, const HamsterServiceData& hamster,
                               const BreakPauseServiceData& breakPause, const PlayerServiceData& player,
                               const PedestriansSettings& pedestrians, const RidersSettings& riders,
                               const CollectorManagerData& collector, const LevelingData& leveling,
                               const MiniGameServiceData& miniGames, const SegmentationSettingsData& segmentation,
                               const RentServiceData& rent, const WantedManagerData& wanted)
    : _game(game), _firebaseModule(firebaseModule), _settings(settings)
{
    Config config;
    config.HamsterEnabled = hamster.active;
    config.HamsterConfig = Share(HamsterConfig{hamster.defaultActionsCount});
    config.HamsterTrackCooldown = hamster.trackCooldown;
    config.HamsterFirstRunCooldown = hamster.firstRunCooldown;
    config.HamsterFirstSessionTrackCooldown = hamster.firstSessionTrackCooldown;
    config.AdConfig = Default(adverts, breakPause, player);
    config.PremiumConfig = Share(Default(player));
    config.MiniGameConfig = Share(Default(leveling, miniGames));
    config.RentVehiclesPremiumActive = player.vehiclesPremiumActive;
    config.RentVehiclesPremiumTries = player.vehiclesPremiumTries;
    config.RentWeaponsPremiumActive = player.weaponsPremiumActive;
    config.RentWeaponsPremiumTries = player.weaponsPremiumTries;
    config.ShowGameplayPromo = player.showGameplayPromo;
    config.ShowMenuSession = player.showMenuSession;
    config.ShowDailyRewardSession = player.showDailyRewardSession;
    config.ShowOfferSession = player.showOfferSession;
    config.AmmoMultiplier = player.ammoMultiplier;
    config.SpawnConfig = Share(Default(pedestrians, riders));
    config.ShowReceiveItemScreen = player.showReceiveItemScreen;
    config.ShowRespawnScreen = player.showRespawnScreen;
    config.ShowJobBoard = player.showJobBoard;
    config.CollectorConfig = Share(CollectorRemoteConfig(collector));
    config.SegmentationEnabled = segmentation.active;
    config.SegmentationConfig = Share(Default(segmentation));
    config.SegmentationSegments = Share(DefaultSegments(segmentation));
    config.RentConfig = Share(Default(rent));
    // The settings are reached through a pointer, which must be set by the time the provider is
    // made.
    config.WantedConfig = Share(WantedRemoteConfig::Create(*wanted.settings));
    config.ViewChangedEnabled = player.viewChangedEnabled;
    config.IsThirdPersonDefaultView = player.isThirdPersonDefaultView;
    _config = Share(std::move(config));
    // Built-in values do not count as ready: LoadConfig waits for the remote ones.
    _isReady = false;
}

ConfigProvider::~ConfigProvider()
{
    // The next game of this process begins with its own values.
    _config = std::make_shared<const Config>();
    _isReady = false;
}

Routine ConfigProvider::LoadConfig()
{
    // The callbacks hold this provider by pointer, so it has to be alive when they run.
    _firebaseModule.OnReady([this] { Fetch([this](const RemoteValues& values) { SetConfigFromDict(values); }); });
    // The limit is compared with the game's clock, not with the time since this call: with a
    // timeout of 5 and a call at 3, about 2 remain. A failed fetch does not set the flag, so the
    // wait then lasts until the timeout.
    while (!_isReady && _game.clock().time() <= _settings.firebaseConfigWaitingTimeout)
        co_await NextFrame();
}

// Runs completion only after a successful fetch and activation; a failure goes to the log alone.
void ConfigProvider::FetchDiscountOffer(std::function<void()> completion)
{
    Fetch([this, completion = std::move(completion)](const RemoteValues& values) {
        // Copied when the values arrive, not when they were asked for, so an update made in the
        // meantime is kept.
        Config config = *_config;
        const RemoteReader read(values, _game.log());
        read("discount_offer_config", config.DiscountOfferConfig);
        _config = Share(std::move(config));
        // Comes after the swap, so that the callee finds the new offer in config().
        // OnConfigUpdatedEvent is not raised for this change.
        completion();
    });
}

void ConfigProvider::Fetch(std::function<void(const RemoteValues&)> completion)
{
    _game.remoteConfig().Fetch(
        0, [this, completion = std::move(completion)](bool completed) { FetchComplete(completed, completion); });
}

void ConfigProvider::FetchComplete(bool completed, std::function<void(const RemoteValues&)> completion)
{
    // Two questions are asked in turn: whether the retrieval ran to its end, and then whether it
    // brought a success. Either failure ends the chain before completion.
    if (!completed)
        return _game.log().Error("[FirebaseConfig] retrieval hasn't finished.");
    RemoteConfig& remote = _game.remoteConfig();
    if (remote.lastFetchStatus() != FetchStatus::Success)
        return _game.log().Error(Format("[FirebaseConfig] {0} was unsuccessful\n{1}: {2}", "FetchComplete",
                                        "LastFetchStatus", NameOf(remote.lastFetchStatus())));
    // The values are read inside the callback because fetched values take effect only with their
    // activation; read earlier, they could still be the previous ones.
    remote.Activate([&remote, completion = std::move(completion)] { completion(remote.values()); });
}

// Two kinds of bad input end differently. A number or flag of the wrong type is logged and skipped
// while the rest is applied; a record text that cannot be parsed throws and drops the whole
// update, with no event and no ready flag.
void ConfigProvider::SetConfigFromDict(const RemoteValues& values)
{
    Config config = *_config;
    try
    {
        const RemoteReader read(values, _game.log());
        read("version", config.Version);
        read("hamster_enabled", config.HamsterEnabled);
        read("hamster_config", config.HamsterConfig);
        // Keys are the names on the remote side and need not match the fields: this one says
        // trigger where the field says Track.
        read("hamster_trigger_cooldown", config.HamsterTrackCooldown);
        read("hamster_first_run_cooldown", config.HamsterFirstRunCooldown);
        read("hamster_first_session_track_cooldown", config.HamsterFirstSessionTrackCooldown);
        read("ad_interstitial_enabled", config.AdConfig.InterstitialEnabled);
        read("ad_interstitial_styles", config.AdConfig.InterstitialStyles);
        read("ad_interstitial_cooldown_first_run", config.AdConfig.InterstitialCooldownFirstRun);
        read("ad_interstitial_cooldown_repeat_run", config.AdConfig.InterstitialCooldownRepeatRun);
        read("ad_interstitial_cooldown_between", config.AdConfig.InterstitialCooldownBetween);
        read("ad_interstitial_cooldown_rewarded", config.AdConfig.InterstitialCooldownRewarded);
        read("ad_banner_enabled", config.AdConfig.BannerEnabled);
        read("ad_banner_show_cooldown", config.AdConfig.BannerShowCooldown);
        read("ad_break_pause_duration", config.AdConfig.BreakPauseDuration);
        read("rw_pickup_walking_duration", config.AdConfig.RwPickupWalkingDuration);
        read("rw_pickup_driving_duration", config.AdConfig.RwPickupDrivingDuration);
        read("premium_config", config.PremiumConfig);
        read("battle_pass_config", config.BattlePassConfig);
        read("quests_config", config.QuestsConfig);
        // Keeps the tables from before the merge alive, since Merge puts a new record into the
        // field.
        const Config::Record<MiniGameRemoteConfig> own = config.MiniGameConfig;
        read.Merge("minigame_config", config.MiniGameConfig);
        // A text that gives taxi an empty levels list has emptied that table in the merge; here it
        // gets the levels of own back.
        config.MiniGameConfig = Share(WithTables(*config.MiniGameConfig, *own));
        read("premium_vehicles_on", config.RentVehiclesPremiumActive);
        read("premium_vehicles_tries", config.RentVehiclesPremiumTries);
        read("premium_weapons_on", config.RentWeaponsPremiumActive);
        read("premium_weapons_tries", config.RentWeaponsPremiumTries);
        read("ab_variant", config.AbVariant);
        read("play_show_gameplay_promo", config.ShowGameplayPromo);
        read("play_show_menu_session", config.ShowMenuSession);
        read("play_show_daily_reward_session", config.ShowDailyRewardSession);
        read("play_show_offer_session", config.ShowOfferSession);
        read("play_ammo_multiplier", config.AmmoMultiplier);
        read("spawn_config", config.SpawnConfig);
        read("missions_config", config.MissionsConfig);
        read("play_show_item_receive_screen", config.ShowReceiveItemScreen);
        read("play_show_respawn_screen", config.ShowRespawnScreen);
        read("play_show_job_board", config.ShowJobBoard);
        read("discount_offer_config", config.DiscountOfferConfig);
        // Merged, so a text with only some members leaves the other collector values as built in.
        read.Merge("collector_config", config.CollectorConfig);
        read("daily_gifts_config", config.DailyGiftsConfig);
        read("weapon_damage_config", config.WeaponDamageConfig);
        read("segmentation_enabled", config.SegmentationEnabled);
        read("segmentation_config", config.SegmentationConfig);
        read("segmentation_segments", config.SegmentationSegments);
        read("detection_config", config.DetectionConfig);
        read("rent_config", config.RentConfig);
        read("wanted_config", config.WantedConfig);
        read("view_changed_enabled", config.ViewChangedEnabled);
        read("is_third_person_default_view", config.IsThirdPersonDefaultView);
    }
    catch (const std::exception&)
    {
        // One broken record makes the rest doubtful: the game goes on with the values it has.
        return CrashLogger::LogException(_game, std::current_exception());
    }
    _config = Share(std::move(config));
    _game.log().Info("[FirebaseConfig] " + _config->text());
    // Raised after the swap, so that handlers which ask config() get the new values.
    OnConfigUpdatedEvent.Raise();
    // Set last: whoever sees the flag can rely on the handlers having run.
    _isReady = true;
}

} // namespace game
