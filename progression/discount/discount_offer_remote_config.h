#pragma once

#include "core/names.h"
#include "platform/data/reflection.h"

#include <string>

namespace game
{

/// The discount event that runs now; without an id there is none.
struct DiscountOfferRemoteConfig
{
    REFLECTED(DiscountOfferRemoteConfig)
    std::string eventId;
    std::string groupId;
    /// Local times as in 31-12-2025 20:00:00.
    std::string startDateTime;
    std::string finishDateTime;
    int discountPercent = 0;
    bool showMainOffer = false;
    bool showPurchaseOffer = false;
};

} // namespace game
