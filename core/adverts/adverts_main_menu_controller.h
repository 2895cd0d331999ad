/*
 * Answers interstitial requests from AdvertsProvider by triggering the advert with the same
 * placement, with no gift screen in between, from AddListeners until RemoveListeners.
 */
#pragma once

#include "core/adverts/adverts_provider.h"

namespace game
{

/// Interstitials of the main menu show at once.
class AdvertsMainMenuController
{
public:
    explicit AdvertsMainMenuController(AdvertsProvider& advertsProvider) : _advertsProvider(advertsProvider) {}
    void AddListeners()
    {
        // The callback holds this controller, so the subscription must not outlast it.
        _requested = _advertsProvider.OnInterstitialRequestedEvent.Subscribe(
            [this](const std::string& placement) { _advertsProvider.TriggerInterstitial(placement); });
    }
    void RemoveListeners() { _requested.End(); }

private:
    AdvertsProvider& _advertsProvider;
    Subscription _requested;
};

} // namespace game
