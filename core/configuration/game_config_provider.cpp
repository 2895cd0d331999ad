/*
 * Chooses between the advert rules of the player's segment and the general ones. The choice is
 * made anew at each call and nothing is stored, so an update of the configuration shows at the
 * next question.
 */
#include "core/configuration/game_config_provider.h"

#include "core/configuration/config_provider.h"
#include "core/configuration/segmentation_provider.h"
#include "platform/base/text.h"

namespace game
{

SegmentRemoteData GameConfigProvider::Rules() const
{
    return _segmentationProvider.IsEnabled() ? _segmentationProvider.GetConfigSettings()
                                             : ConfigProvider::config()->AdConfig.DefaultSegmentRemoteData();
}

std::string GameConfigProvider::AdStats() const
{
    const AdConfig& config = ConfigProvider::config()->AdConfig;
    // Four lines use the getters and show the rules chosen for this player; the styles and the
    // other two cooldowns have no segment variant.
    return Format("InterstitialEnabled: {0}\n", IsAdInterstitialEnabled()) +
           Format("InterstitialStyles: {0}\n", config.InterstitialStyles) +
           Format("InterstitialCooldownFirstRun: {0}\n", config.InterstitialCooldownFirstRun) +
           Format("InterstitialCooldownRepeatRun: {0}\n", GetAdInterstitialCooldownRepeatRun()) +
           Format("InterstitialCooldownBetween: {0}\n", GetAdInterstitialCooldownBetween()) +
           Format("InterstitialCooldownRewarded: {0}\n", config.InterstitialCooldownRewarded) +
           Format("BannerEnabled: {0}", IsAdBannerEnabled());
}

} // namespace game
