#pragma once

#include "core/adverts/adverts_service_data.h"
#include "core/configuration/segmentation_config.h"
#include "world/spawn_settings.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace game
{

struct BattlePassRemoteConfig;
struct CollectorRemoteConfig;
struct DailyGiftsRemoteConfig;
struct DiscountOfferRemoteConfig;
struct MiniGameRemoteConfig;
struct QuestsConfig;
struct RentRemoteConfig;
struct WantedRemoteConfig;

// Records of the remote configuration. Field names are the names in its texts.

struct HamsterConfig
{
    REFLECTED(HamsterConfig)
    /// Useful actions for each promo key of a day.
    std::vector<int> actionsPerKey;
};

struct PremiumConfig
{
    REFLECTED(PremiumConfig)
    /// Ids of the items whose rent is a premium.
    std::vector<int> rentItems;
};

/// Replaces the variants of the placed spawn group of that name for the players of one segment.
struct OverridenGroup
{
    REFLECTED(OverridenGroup)
    std::string name;
    std::string segment;
    bool overrideSettings = false;
    bool randomize = false;
    bool spawnNextUnused = false;
    bool skipExists = false;
    std::vector<std::string> variants;
};

struct SpawnConfig
{
    REFLECTED(SpawnConfig)
    SpawnSettings vehicles;
    SpawnSettings pedestrians;
    std::vector<OverridenGroup> overridenGroups;
};

struct MissionsConfig
{
    REFLECTED(MissionsConfig)
    bool itemsReward = true;
    bool fastTravel = true;
    int sessionStart = 1;
};

/// The most that an explosion takes of the player's health, in percent.
struct WeaponDamageConfig
{
    REFLECTED(WeaponDamageConfig)
    int maxPercentageDamagePlayerFromGrenade = 10;
    int maxPercentageDamagePlayerFromRocket = 10;
    int maxPercentageDamagePlayerFromIce = 10;
};

struct DetectorSetting
{
    REFLECTED(DetectorSetting)
    /// Metres.
    float distance = 0;
};

struct DetectionConfig
{
    REFLECTED(DetectionConfig)
    /// By the detector's number; those beyond the end go by their settings asset.
    std::vector<DetectorSetting> detectors;
};

/// The advert rules. Durations are in seconds.
struct AdConfig
{
    bool InterstitialEnabled = false;
    InterStyle InterstitialStyles{};
    std::int64_t InterstitialCooldownFirstRun = 0;
    std::int64_t InterstitialCooldownRepeatRun = 0;
    std::int64_t InterstitialCooldownBetween = 0;
    std::int64_t InterstitialCooldownRewarded = 0;
    bool BannerEnabled = false;
    std::int64_t BannerShowCooldown = 0;
    double BreakPauseDuration = 0;
    double RwPickupWalkingDuration = 0;
    double RwPickupDrivingDuration = 0;

    /// The rules for players whom no segment has rules for.
    SegmentRemoteData DefaultSegmentRemoteData() const;
};

/// What the game is tuned by from afar. An update replaces it as a whole; records that the update left alone
/// are shared with the configuration before.
struct Config
{
    template <class T>
    using Record = std::shared_ptr<const T>;

    /// Every record is there, with its defaults.
    Config();

    std::int64_t Version = 0;

    bool HamsterEnabled = false;
    Record<game::HamsterConfig> HamsterConfig;
    /// Seconds.
    std::int64_t HamsterTrackCooldown = 0;
    std::int64_t HamsterFirstRunCooldown = 0;
    std::int64_t HamsterFirstSessionTrackCooldown = 0;

    game::AdConfig AdConfig;
    Record<game::PremiumConfig> PremiumConfig;
    Record<BattlePassRemoteConfig> BattlePassConfig;
    Record<game::QuestsConfig> QuestsConfig;
    Record<MiniGameRemoteConfig> MiniGameConfig;

    bool RentVehiclesPremiumActive = false;
    std::int64_t RentVehiclesPremiumTries = 0;
    bool RentWeaponsPremiumActive = false;
    std::int64_t RentWeaponsPremiumTries = 0;

    std::string AbVariant;

    bool ShowGameplayPromo = false;
    // The first sessions in which these are shown.
    std::int64_t ShowMenuSession = 0;
    std::int64_t ShowDailyRewardSession = 0;
    std::int64_t ShowOfferSession = 0;
    std::int64_t AmmoMultiplier = 0;

    Record<game::SpawnConfig> SpawnConfig;
    Record<game::MissionsConfig> MissionsConfig;
    bool ShowReceiveItemScreen = false;
    bool ShowRespawnScreen = false;
    bool ShowJobBoard = false;
    Record<DiscountOfferRemoteConfig> DiscountOfferConfig;
    Record<CollectorRemoteConfig> CollectorConfig;
    Record<DailyGiftsRemoteConfig> DailyGiftsConfig;
    Record<game::WeaponDamageConfig> WeaponDamageConfig;

    bool SegmentationEnabled = false;
    Record<game::SegmentationConfig> SegmentationConfig;
    Record<game::SegmentationSegments> SegmentationSegments;

    Record<game::DetectionConfig> DetectionConfig;
    Record<RentRemoteConfig> RentConfig;
    Record<WantedRemoteConfig> WantedConfig;
    bool ViewChangedEnabled = false;
    bool IsThirdPersonDefaultView = false;

    /// For logs.
    std::string text() const;
};

} // namespace game
