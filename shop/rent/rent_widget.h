#pragma once

#include "ui/tween/abstract_runnable.h"
#include "ui/widgets/animated_slider.h"

namespace game
{

class RentProvider;

/// How much is lent to the player, and how soon the first of it goes back.
class RentWidget : public Component
{
    REFLECTED(RentWidget)
public:
    void Init(RentProvider& rentProvider) { _rentProvider = &rentProvider; }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    void WhenDisabled() override { _alertStateWidget->Stop(); }

private:
    void OnCountChanged(int count);
    void OnRemainingTimeChanged(float share);

    Handle<AnimatedSlider> _slider;
    Handle<Label> _title;
    /// For more that is lent while it shows.
    Handle<AbstractRunnable> _triggerWidget;
    Handle<AbstractRunnable> _alertStateWidget;
    Handle<AbstractRunnable> _idleStateWidget;
    RentProvider* _rentProvider = nullptr;
    bool _alerted = false;
    Subscriptions _listeners;
};

} // namespace game
