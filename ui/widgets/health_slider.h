#pragma once

#include "ui/widgets/animated_slider.h"
#include "ui/widgets/camera_faced_sticker.h"

namespace game
{

/// A health bar over somebody. Health counts from 0 to 1.
class HealthSlider : public Component
{
    REFLECTED(HealthSlider)
public:
    Handle<AnimatedSlider> slider;
    Handle<CameraFacedSticker> sticker;

    void Init(const Handle<Object>& target, float health);
    void SetHealth(float health) { slider->SetValue(health); }
};

} // namespace game
