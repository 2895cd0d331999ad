#pragma once

#include "core/names.h"
#include "platform/data/reflection.h"

#include <string>

namespace game
{

ENUMERATION(AdFormatType, Rewarded = 1, Interstitial = 2, Banner = 3)

/// One advert as the advertising service describes it, for reports.
struct AdEvent
{
    std::string AdPlatform;
    std::string AdUnitIdentifier;
    std::string AdFormat;
    std::string NetworkName;
    std::string NetworkPlacement;
    std::string Placement;
    std::string CreativeIdentifier;
    double Revenue = 0;
    std::string RevenuePrecision;
    std::string DspName;
    std::string AdCurrency;
    game::AdFormatType AdFormatType{};
};

/// An advert that was seen to its end.
struct AdCompleteEvent
{
    /// The game's, as in AdvertsPlacements.
    std::string Placement;
    /// All adverts of this kind that the player has ever completed, and what they earned in dollars.
    int Count = 0;
    double Revenue = 0;
};

/// A rewarded advert that earned something.
struct AdPaidEvent
{
    std::string Placement;
    /// All that ever did.
    int Count = 0;
};

} // namespace game
