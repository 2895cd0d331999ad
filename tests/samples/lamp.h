#pragma once

#include "core/names.h"
#include "platform/assets.h"
#include "platform/bound_event.h"
#include "platform/scene.h"

namespace game
{

class LampSettings : public Asset
{
    REFLECTED(LampSettings)
public:
    /// Seconds from one blink to the next.
    float interval = 1;
};

/// Blinks while it is on.
class Lamp : public Component
{
    REFLECTED(Lamp)
public:
    LampSettings* settings = nullptr;
    BoundEvent<int> OnBlink;

    void WhenEnabled() override { StartRoutine(Blinking()); }

private:
    Routine Blinking();
};

} // namespace game
