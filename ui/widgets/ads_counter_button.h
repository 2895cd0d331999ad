#pragma once

#include "ui/tween/abstract_runnable.h"

namespace platform
{
class Button;
class Label;
} // namespace platform

namespace game
{

/// A button that an advert pays for: blocked while none is ready.
class AdsCounterButton : public Component
{
    REFLECTED(AdsCounterButton)
public:
    /// Seconds between two looks at whether an advert is ready.
    static constexpr float CheckDuration = 1;

    Event<> OnClickedEvent;

    /// How many of how many are used; nothing without a total.
    void SetCounter(int current, int total);
    void Show() { object().SetActive(true); }
    void Hide() { object().SetActive(false); }

    void WhenEnabled() override;
    void WhenDisabled() override;
    void EachFrame() override;

private:
    void CheckRewardState();
    void SetBlocked(bool blocked);
    void OnClick();

    Handle<Label> _counter;
    Handle<Button> _button;
    Handle<Object> _blocker;
    Handle<AbstractRunnable> _blockerRunnable;
    bool _isBlockerVisible = false;
    float _timer = 0;
    Subscriptions _clicks;
};

} // namespace game
