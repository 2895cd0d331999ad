#pragma once

#include "shop/products/products.h"

#include <cstdint>
#include <vector>

namespace game
{

/// When an offer pops up unasked.
ENUMERATION(OfferTriggerEvent,
            /// Shortly after the game has begun.
            Starting,
            /// After some minutes of play.
            Playtime,
            /// After an interstitial advert.
            Interstitial,
            /// The player has fallen into debt.
            NegativeBalance)

struct OfferImpressionRule
{
    REFLECTED(OfferImpressionRule)
    ProductItemData* product = nullptr;
    /// How often at most; 0 for as often as it comes.
    int impressions = 0;
    /// Seconds between two times at least. Play-time offers have theirs in common.
    std::int64_t interval = 0;
    OfferTriggerEvent offerTrigger = OfferTriggerEvent::Starting;
    /// After adverts: shown every other time.
    bool onlyOdd = false;
};

class OfferImpressionData : public Asset
{
    REFLECTED(OfferImpressionData)
public:
    /// Seconds.
    float startingDelay = 3;
    /// Seconds between two play-time offers.
    std::int64_t playTimeInterval = 43200;
    /// Of a run, in which the first may come.
    int playTimeMinute = 2;
    /// The first that fits counts.
    std::vector<OfferImpressionRule> rules;
};

} // namespace game
