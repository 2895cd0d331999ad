#pragma once

#include "core/configuration/segmentation_config.h"

#include <string>

namespace game
{

class SegmentationProvider;

/// The advert rules that hold for this player: those of the segment, or those of all.
class GameConfigProvider
{
public:
    explicit GameConfigProvider(const SegmentationProvider& segmentationProvider)
        : _segmentationProvider(segmentationProvider)
    {
    }

    bool IsAdInterstitialEnabled() const { return Rules().adInterstitialEnabled; }
    /// Seconds.
    int GetAdInterstitialCooldownRepeatRun() const { return Rules().adInterstitialCooldownRepeatRun; }
    int GetAdInterstitialCooldownBetween() const { return Rules().adInterstitialCooldownBetween; }
    bool IsAdBannerEnabled() const { return Rules().adBannerEnabled; }
    /// For the developers' panel.
    std::string AdStats() const;

private:
    SegmentRemoteData Rules() const;

    const SegmentationProvider& _segmentationProvider;
};

} // namespace game
