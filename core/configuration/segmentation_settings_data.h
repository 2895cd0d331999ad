#pragma once

#include "core/configuration/segmentation_config.h"
#include "platform/data/assets.h"

#include <string>
#include <vector>

namespace game
{

struct SegmentData : SegmentRemoteData
{
    REFLECTED(SegmentData)
    SegmentData()
        : SegmentRemoteData{.adInterstitialEnabled = true,
                            .adInterstitialCooldownBetween = 240,
                            .adInterstitialCooldownRepeatRun = 120,
                            .adBannerEnabled = true}
    {
    }
    std::string name;
};

/// Segmentation for as long as no remote configuration changes it.
class SegmentationSettingsData : public Asset
{
    REFLECTED(SegmentationSettingsData)
public:
    bool active = true;
    int sessionNumber = 3;
    int segmentationPlaytime = 5;
    float countAdvertisementHigh = 10;
    float countAdvertisementLow = 5;
    int countDaysInterstitialAdvertisingDisabled = 2;
    int countDaysBannerAdvertisingDisabled = 1;
    /// One for each name but "none".
    std::vector<SegmentData> segments;

    /// Throws when the segment is missing.
    const SegmentRemoteData& GetSegment(const std::string& name) const;
};

} // namespace game
