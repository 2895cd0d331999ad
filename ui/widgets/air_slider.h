#pragma once

#include "ui/tween/abstract_runnable.h"
#include "ui/widgets/animated_slider.h"

namespace game
{

class PlayerMapLimiter;

/// The air that is left, as long as the player is under water.
class AirSlider : public Component
{
    REFLECTED(AirSlider)
public:
    void Init(PlayerMapLimiter& playerMapLimiter) { _playerMapLimiter = &playerMapLimiter; }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnEntered();
    void OnUpdated(float percent) { _slider->SetValue(1 - percent); }
    void OnExited() { _hide->Run(); }

    Handle<AnimatedSlider> _slider;
    Handle<AbstractRunnable> _show;
    Handle<AbstractRunnable> _hide;
    PlayerMapLimiter* _playerMapLimiter = nullptr;
    Subscriptions _listeners;
};

} // namespace game
