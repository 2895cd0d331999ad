#include "core/adverts/adverts_service_data.h"

#include "core/configuration/local_keys.h"
#include "platform/game.h"

namespace game
{

void AdvertsServiceData::WhenLoaded(Game& game)
{
    const LocalKeys* const keys =
        game.assets().Has(LocalKeys::Name) ? game.assets().Find<LocalKeys>(LocalKeys::Name) : nullptr;
    if (!keys)
        return;
    for (const auto& [unit, key] : {std::pair(&rewarded, &keys->rewarded),
                                    std::pair(&interstitial, &keys->interstitial), std::pair(&banner, &keys->banner)})
    {
        if (!key->empty())
            *unit = *key;
    }
}

REFLECT(AdvertsServiceData, Asset)
{
    FIELDS(AdvertsServiceData, rewarded, interstitial, banner, bannerStateOn, bannerEnabled, bannerShowCooldown,
           interEnabled, interStyles, interCooldownFirstRun, interCooldownRepeatRun, interCooldownBetween,
           interCooldownRewarded)
}

} // namespace game
