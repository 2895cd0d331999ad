#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

#include <cstdint>
#include <string>

namespace game
{

/// How an interstitial comes. The remote configuration holds these numbers.
/// - Gift: with a gift card.
/// - Instant: without the countdown.
/// - WithoutCooldown: however recent the last one is.
FLAGS(InterStyle, Gift = 2, Instant = 4, WithoutCooldown = 8)

/// The advert units, and the advert rules for as long as no remote configuration changes them.
class AdvertsServiceData : public Asset
{
    REFLECTED(AdvertsServiceData)
public:
    // Unit ids: those of the local keys, or of house adverts.
    std::string rewarded = "house_rewarded";
    std::string interstitial = "house_interstitial";
    std::string banner = "house_banner";

    /// Off, there is no banner whatever the remote configuration says.
    bool bannerStateOn = true;
    bool bannerEnabled = true;
    /// Seconds from the start of a banner period to the first banner.
    std::int64_t bannerShowCooldown = 300;

    bool interEnabled = true;
    /// The styles that requests may use.
    InterStyle interStyles{};
    /// Seconds until the first interstitial of the very first session, of a later one, between two, and on
    /// top after a rewarded advert.
    std::int64_t interCooldownFirstRun = 240;
    std::int64_t interCooldownRepeatRun = 120;
    std::int64_t interCooldownBetween = 240;
    std::int64_t interCooldownRewarded = 0;

    void WhenLoaded(Game& game) override;
};

} // namespace game
