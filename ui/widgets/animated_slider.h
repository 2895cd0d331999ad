#pragma once

#include "core/names.h"
#include "platform/interface/widgets.h"

namespace game
{

/// A bar that runs to its new value.
class AnimatedSlider : public Component
{
    REFLECTED(AnimatedSlider)
public:
    const Handle<Slider>& GetSlider() const { return _slider; }
    /// As shown now.
    float value() const { return _slider->value(); }
    /// Runs to a share from 0 to 1. While it runs, later values wait for the end of the way and show at once.
    void SetValue(float value);
    /// At once.
    void InitValue(float value);
    void WhenDisabled() override;

private:
    Routine Animating();

    Handle<Slider> _slider;
    /// Ways a second.
    float _speed = 10;
    float _value = 0;
    bool _isAnimated = false;
    RoutineHandle _animation;
};

} // namespace game
