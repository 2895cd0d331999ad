#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

#include <vector>

namespace game
{

/// What the player is doing, as far as his screens are concerned. `Shop` stands for every full screen that pauses him.
ENUMERATION(HudMoment, Walking, Driving, Selfie, BeforePrison, InPrison, OutPrison, BeforeHospital, InHospital,
            OutHospital, PresentProperty, OverviewProperty, Dialogue, Cinematic, Shop)

/// Beside a canvas that stands in the gameplay scene from the start: its object is on only while the player is doing one
/// of these things. What has to be seen always, or opens by itself, goes without it.
class HudCanvas : public Component
{
    REFLECTED(HudCanvas)
public:
    std::vector<HudMoment> seenWhile;
};

} // namespace game
