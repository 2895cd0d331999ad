#pragma once

#include "core/names.h"
#include "platform/interface/ui.h"

#include <functional>
#include <string>

namespace game
{

/// Counts down to an interstitial and shows the gift that comes with it. It stands still while its object is
/// off or the game's time is paused.
class BreakPauseScreen : public Component
{
    REFLECTED(BreakPauseScreen)
public:
    /// Begins anew; who waited for the last countdown waits in vain.
    void SetTimer(double seconds, std::function<void()> onComplete);
    void SetGift(const Phrase& countText, Sprite* icon);
    /// Also before the first countdown.
    bool IsComplete() const { return _complete; }
    void EachFrame() override;

private:
    void Show(float secondsLeft);
    void FinishTimer();

    Handle<Label> _timerText;
    Handle<Label> _giftsCountText;
    Handle<Image> _giftsIcon;
    std::function<void()> _onComplete;
    float _duration = 0;
    float _elapsedTime = 0;
    bool _complete = true;
};

} // namespace game
