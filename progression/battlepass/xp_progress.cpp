#include "progression/battlepass/xp_progress.h"

#include "platform/game.h"

namespace game
{
namespace
{

constexpr float UpdateProgressDuration = 0.3f;

} // namespace

void XpProgress::Run(const Slider& bar, float target, std::function<void(float)> step, std::function<void()> end)
{
    if (_tween.running() && Approximately(_target, target))
        return;
    _tween.Stop();
    _target = target;
    TweenSettings settings{.duration = UpdateProgressDuration, .ease = Ease::OutBack, .unscaled = true};
    settings.owner = bar.life();
    settings.onComplete = std::move(end);
    _tween = bar.game().tweens().Value(bar.value(), target, std::move(settings), std::move(step));
}

} // namespace game
