/*
 * Moves a slider to a new value over several frames. SetValue stores the goal and starts a routine
 * unless one is running, while InitValue ends the routine and sets the bar directly. Disabling
 * halfway jumps to the goal.
 */
#include "ui/widgets/animated_slider.h"

#include "platform/game.h"

namespace game
{

void AnimatedSlider::SetValue(float value)
{
    if (!activeAndEnabled())
        return InitValue(value);
    _value = Clamp01(value);
    if (!_isAnimated)
        _animation = StartRoutine(Animating());
}

void AnimatedSlider::InitValue(float value)
{
    _animation.Stop();
    // A stopped routine never reaches its own last line, so the flag is cleared here; otherwise
    // SetValue would not start another.
    _isAnimated = false;
    _slider->SetValue(value);
}

void AnimatedSlider::WhenDisabled()
{
    if (_isAnimated)
        InitValue(_value);
}

Routine AnimatedSlider::Animating()
{
    _isAnimated = true;
    const float start = value();
    const float finish = _value;
    for (float share = 0; std::abs(finish - value()) > 0.001f;)
    {
        co_await NextFrame();
        // The share grows by time, not distance: at speed 10 any way takes about 0.1 seconds.
        share += game().clock().unscaledFrameTime() * _speed;
        _slider->SetValue(Lerp(start, finish, Clamp01(share)));
    }
    // The goal may have changed since the routine copied it into finish, so the stored value is
    // read again.
    _slider->SetValue(_value);
    _isAnimated = false;
}

REFLECT(AnimatedSlider, Component)
{
    type.Field("slider", &AnimatedSlider::_slider);
    type.Field("speed", &AnimatedSlider::_speed);
}

} // namespace game
