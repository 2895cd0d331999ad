/*
 * Looks up the advert rules of a segment by name in the settings asset and lists the fields that
 * reflection handles.
 */
#include "core/configuration/segmentation_settings_data.h"

#include <algorithm>
#include <stdexcept>

namespace game
{

const SegmentRemoteData& SegmentationSettingsData::GetSegment(const std::string& name) const
{
    // The first of several segments with the same name wins. The result refers into the list, so
    // it must not outlive a change to it.
    const auto segment = std::ranges::find(segments, name, &SegmentData::name);
    if (segment == segments.end())
        throw std::runtime_error(assetName() + " has no advert segment " + name);
    return *segment;
}

REFLECT(SegmentData, SegmentRemoteData) { FIELDS(SegmentData, name) }
REFLECT(SegmentationSettingsData, Asset)
{
    FIELDS(SegmentationSettingsData, active, sessionNumber, segmentationPlaytime, countAdvertisementHigh,
           countAdvertisementLow, countDaysInterstitialAdvertisingDisabled, countDaysBannerAdvertisingDisabled,
           segments)
}

} // namespace game
