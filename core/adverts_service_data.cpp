#include "core/adverts_service_data.h"

namespace game
{

REFLECT(AdvertsServiceData, Asset)
{
    FIELDS(AdvertsServiceData, rewarded, interstitial, banner, bannerStateOn, bannerEnabled,
           bannerShowCooldown, interEnabled, interStyles, interCooldownFirstRun, interCooldownRepeatRun,
           interCooldownBetween, interCooldownRewarded)
}

} // namespace game
