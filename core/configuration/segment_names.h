#pragma once

#include "core/names.h"
#include "platform/data/reflection.h"

namespace game
{

ENUMERATION(SegmentNamesType, None, IAP, High, Low, Regular)

/// The advert segments as they are saved, configured and reported: who has bought something, and who watches
/// many, few or some rewarded adverts.
class SegmentNames
{
public:
    static constexpr const char* None = "none";
    static constexpr const char* IAP = "iap";
    static constexpr const char* High = "ad_rw_high";
    static constexpr const char* Low = "ad_rw_low";
    static constexpr const char* Regular = "ad_rw_regular";

    /// Throws for a number that is none of them.
    static const char* GetByEnumType(SegmentNamesType enumType);
};

} // namespace game
