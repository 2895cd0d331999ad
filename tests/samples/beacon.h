#pragma once

#include "core/names.h"
#include "platform/data/assets.h"
#include "platform/data/bound_event.h"
#include "platform/scene/scene.h"

namespace game
{

class BeaconSettings : public Asset
{
    REFLECTED(BeaconSettings)
public:
    /// Seconds from one blink to the next.
    float interval = 1;
};

/// Blinks while it is on.
class Beacon : public Component
{
    REFLECTED(Beacon)
public:
    BeaconSettings* settings = nullptr;
    BoundEvent<int> OnBlink;

    void WhenEnabled() override { StartRoutine(Blinking()); }

private:
    Routine Blinking();
};

} // namespace game
