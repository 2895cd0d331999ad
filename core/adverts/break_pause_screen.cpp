#include "core/adverts/break_pause_screen.h"

#include "platform/game.h"

#include <algorithm>
#include <cmath>

namespace game
{

void BreakPauseScreen::SetTimer(double seconds, std::function<void()> onComplete)
{
    // The remote configuration may hold any number; nobody waits longer than this.
    constexpr double Longest = 3600;
    _duration = seconds > 0 ? float(std::min(seconds, Longest)) : 0;
    _onComplete = std::move(onComplete);
    _elapsedTime = 0;
    _complete = false;
    Show(std::ceil(_duration));
}

void BreakPauseScreen::SetGift(const Phrase& countText, Sprite* icon)
{
    _giftsCountText->SetText(countText);
    _giftsIcon->SetSprite(icon);
}

void BreakPauseScreen::EachFrame()
{
    if (_complete)
        return;
    _elapsedTime += game().clock().frameTime();
    const float left = std::ceil(std::max(_duration - _elapsedTime - float(TimeTolerance), 0.0f));
    Show(left);
    if (left <= 0)
        FinishTimer();
}

void BreakPauseScreen::Show(float secondsLeft) { _timerText->SetText(std::to_string(int(secondsLeft))); }

void BreakPauseScreen::FinishTimer()
{
    _complete = true;
    object().SetActive(false);
    // It may begin the next countdown, or end the scene.
    if (const auto onComplete = std::exchange(_onComplete, {}))
        onComplete();
}

REFLECT(BreakPauseScreen, Component)
{
    type.Field("timerText", &BreakPauseScreen::_timerText);
    type.Field("giftsCountText", &BreakPauseScreen::_giftsCountText);
    type.Field("giftsIcon", &BreakPauseScreen::_giftsIcon);
}

} // namespace game
