/*
 * Holds what single animations share: the tween now followed, its settings and its events. A
 * derived Run builds a tween with Settings and hands it to Follow, after which Stop can end it.
 */
#include "ui/tween/abstract_runnable.h"

#include "platform/game.h"

namespace game
{

void AbstractAnimation::Stop()
{
    if (!canRun())
        return;
    // The event is raised whenever canRun allows it, even if no tween is running at the time.
    _animation.Stop();
    events().onStopped.Raise();
}

void AbstractAnimation::WhenDestroyed()
{
    // A tween without a loop is not stopped here, so its destruction raises no onStopped.
    if (_parameters.loopType != TweenLoop::None)
        Stop();
}

TweenSettings AbstractAnimation::Settings()
{
    return {.duration = _parameters.duration,
            .delay = _parameters.delay,
            .ease = EasingMap::GetEasing(_parameters.easingName),
            .loop = _parameters.loopType,
            .unscaled = _parameters.ignoreTimeScale,
            .owner = life(),
            .onStart = [this] { events().onStarted.Raise(); },
            .onComplete = [this] { events().onComplete.Raise(); }};
}

void AbstractAnimation::Follow(Tween tween)
{
    // This stops the tween itself and not the animation, so running a loop again raises no
    // onStopped.
    if (_parameters.loopType != TweenLoop::None)
        _animation.Stop();
    _animation = std::move(tween);
}

void AbstractAnimation::DummyRun() { Follow(game().tweens().Timer(Settings())); }

REFLECT_FIELDS(AnimationEvents, onStarted, onComplete, onStopped)
REFLECT_FIELDS(AnimationParameters, ignoreTimeScale, isRelative, duration, delay, easingName, loopType)

REFLECT(AbstractRunnable, Component)
{
    type.Field("events", &AbstractRunnable::_events);
    type.Operation("SetStartState", &AbstractRunnable::SetStartState);
    type.Operation("SetFinishState", &AbstractRunnable::SetFinishState);
    type.Operation("Run", &AbstractRunnable::Run);
    type.Operation("Stop", &AbstractRunnable::Stop);
}

REFLECT(AbstractAnimation, AbstractRunnable) { type.Field("parameters", &AbstractAnimation::_parameters); }

} // namespace game
