#pragma once

#include "core/names.h"
#include "platform/data/reflection.h"

namespace game
{

/// When a player is sorted into which advert segment.
struct SegmentationConfig
{
    REFLECTED(SegmentationConfig)
    /// The first session in which the passing of time sorts.
    int sessionNumber = 0;
    /// Sorts whenever the total playtime is a multiple of so many minutes; -1 for every minute.
    int playtime = 0;
    /// Rewarded adverts for each minute of play: from the first on the player belongs to the high segment,
    /// down from the second to the low one.
    float countAdvertisementHigh = 0;
    float countAdvertisementLow = 0;
    /// Days without interstitials and banner after entering a segment with timers.
    float countDaysInterstitialDisabled = 0;
    float countDaysBannerDisabled = 0;
    /// Counts the adverts that were paid for, not those that were watched to the end.
    bool triggerPaid = false;
};

/// The advert rules of one segment.
struct SegmentRemoteData
{
    REFLECTED(SegmentRemoteData)
    bool enabled = false;
    bool useTimers = false;
    bool adInterstitialEnabled = false;
    /// Seconds.
    int adInterstitialCooldownBetween = 0;
    int adInterstitialCooldownRepeatRun = 0;
    bool adBannerEnabled = false;
};

struct SegmentationSegments
{
    REFLECTED(SegmentationSegments)
    SegmentRemoteData iap;
    SegmentRemoteData adRwHigh;
    SegmentRemoteData adRwLow;
    SegmentRemoteData adRwRegular;
};

} // namespace game
