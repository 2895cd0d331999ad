/*
 * Fills a fresh configuration with a default record behind each pointer, puts the general advert
 * rules into the shape that segments use, and lists the members by which records are read from
 * text. Config and AdConfig have no such list, because the provider fills them key by key.
 */
#include "core/configuration/config.h"

#include "jobs/collector/collector_remote_config.h"
#include "jobs/levels/mini_game_remote_config.h"
#include "platform/base/text.h"
#include "progression/battlepass/battle_pass_remote_config.h"
#include "progression/discount/discount_offer_remote_config.h"
#include "progression/gifts/daily_gifts_remote_config.h"
#include "progression/quests/quests_config.h"
#include "shop/rent/rent_remote_config.h"
#include "world/wanted/wanted_remote_config.h"

namespace game
{

SegmentRemoteData AdConfig::DefaultSegmentRemoteData() const
{
    // The 64-bit cooldowns are cast because braces allow no silent narrowing to int.
    // GameConfigProvider reads just the four advert fields of the result.
    return {.enabled = true,
            .useTimers = false,
            .adInterstitialEnabled = InterstitialEnabled,
            .adInterstitialCooldownBetween = int(InterstitialCooldownBetween),
            .adInterstitialCooldownRepeatRun = int(InterstitialCooldownRepeatRun),
            .adBannerEnabled = BannerEnabled};
}

// Readers, and the merging of remote records, dereference these pointers without a check, so a new
// record has to be made here too. The types need their namespace in front because the members bear
// the same names.
Config::Config()
    : HamsterConfig(std::make_shared<game::HamsterConfig>()), PremiumConfig(std::make_shared<game::PremiumConfig>()),
      BattlePassConfig(std::make_shared<BattlePassRemoteConfig>()),
      QuestsConfig(std::make_shared<game::QuestsConfig>()), MiniGameConfig(std::make_shared<MiniGameRemoteConfig>()),
      SpawnConfig(std::make_shared<game::SpawnConfig>()), MissionsConfig(std::make_shared<game::MissionsConfig>()),
      DiscountOfferConfig(std::make_shared<DiscountOfferRemoteConfig>()),
      CollectorConfig(std::make_shared<CollectorRemoteConfig>()),
      DailyGiftsConfig(std::make_shared<DailyGiftsRemoteConfig>()),
      WeaponDamageConfig(std::make_shared<game::WeaponDamageConfig>()),
      SegmentationConfig(std::make_shared<game::SegmentationConfig>()),
      SegmentationSegments(std::make_shared<game::SegmentationSegments>()),
      DetectionConfig(std::make_shared<game::DetectionConfig>()), RentConfig(std::make_shared<RentRemoteConfig>()),
      WantedConfig(std::make_shared<WantedRemoteConfig>())
{
}

// Logged once the remote values are in force. A version of 12 gives "Version=12"; without a remote
// one it stays at 0.
std::string Config::text() const { return Format("Version={0}", Version); }

// The remote texts know the members by exactly these names, so the spelling of overridenGroups has
// to stay as long as texts use it.
REFLECT_FIELDS(HamsterConfig, actionsPerKey)
REFLECT_FIELDS(PremiumConfig, rentItems)
REFLECT_FIELDS(OverridenGroup, name, segment, overrideSettings, randomize, spawnNextUnused, skipExists, variants)
REFLECT_FIELDS(SpawnConfig, vehicles, pedestrians, overridenGroups)
REFLECT_FIELDS(MissionsConfig, itemsReward, fastTravel, sessionStart)
REFLECT_FIELDS(WeaponDamageConfig, maxPercentageDamagePlayerFromGrenade, maxPercentageDamagePlayerFromRocket,
               maxPercentageDamagePlayerFromIce)
REFLECT_FIELDS(DetectorSetting, distance)
REFLECT_FIELDS(DetectionConfig, detectors)
REFLECT_FIELDS(SegmentationConfig, sessionNumber, playtime, countAdvertisementHigh, countAdvertisementLow,
               countDaysInterstitialDisabled, countDaysBannerDisabled, triggerPaid)
REFLECT_FIELDS(SegmentRemoteData, enabled, useTimers, adInterstitialEnabled, adInterstitialCooldownBetween,
               adInterstitialCooldownRepeatRun, adBannerEnabled)
REFLECT_FIELDS(SegmentationSegments, iap, adRwHigh, adRwLow, adRwRegular)

} // namespace game
