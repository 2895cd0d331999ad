#pragma once

#include "core/names.h"

namespace game
{

/// Decides when an offer pops up. The shop has no offers yet, so none ever does.
class OfferImpressionProvider
{
public:
    /// After an interstitial and its gift.
    void ShowInterstitialOffer() {}
};

} // namespace game
