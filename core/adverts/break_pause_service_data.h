#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

namespace game
{

class BreakPauseScreen;

class BreakPauseServiceData : public Asset
{
    REFLECTED(BreakPauseServiceData)
public:
    Handle<BreakPauseScreen> screenTemplate;
    /// Seconds of the countdown before an interstitial.
    float duration = 3;
};

} // namespace game
