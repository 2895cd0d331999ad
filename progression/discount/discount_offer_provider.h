#pragma once

#include "core/names.h"
#include "platform/base/events.h"

#include <string>

namespace game
{

struct DiscountOfferScreenData
{
    std::string ScreenId;
    /// Where the screen was opened from.
    std::string PlacementId;
};

/// The discount event. No offer has been made yet, so its screens never open.
class DiscountOfferProvider
{
public:
    Event<DiscountOfferScreenData> OnScreenOpenedEvent;
    /// With whether the player closed it, and whether it goes without a sound.
    Event<DiscountOfferScreenData, bool, bool> OnScreenClosedEvent;
};

} // namespace game
