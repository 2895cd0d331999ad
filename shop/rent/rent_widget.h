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
    // These two switch the object.

    Handle<AbstractRunnable> _showWidget;
    Handle<AbstractRunnable> _hideWidget;
    /// For more that is lent while it shows.
    Handle<AbstractRunnable> _triggerWidget;
    Handle<AbstractRunnable> _alertStateWidget;
    Handle<AbstractRunnable> _idleStateWidget;
    RentProvider* _rentProvider = nullptr;
    bool _visible = false;
    bool _alerted = false;
    Subscriptions _listeners;
};

/// Lends what goes back soon for longer, for an advert.
class RentExtendWidget : public Component
{
    REFLECTED(RentExtendWidget)
public:
    void Init(RentProvider& rentProvider) { _rentProvider = &rentProvider; }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    /// What became due while it was off shows now.
    void WhenEnabled() override { Refresh(); }
    void WhenDisabled() override;

private:
    void Refresh();
    void OnExtend();

    Handle<Image> _icon;
    Handle<Button> _extendButton;
    // These two switch the button.

    Handle<AbstractRunnable> _showRunnable;
    Handle<AbstractRunnable> _hideRunnable;
    /// For another thing in place of the last one.
    Handle<AbstractRunnable> _triggerRunnable;
    RentProvider* _rentProvider = nullptr;
    bool _visible = false;
    Subscriptions _listeners;
};

} // namespace game
