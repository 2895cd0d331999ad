#include "ui/abstract_runnable.h"

#include "platform/game.h"

namespace game
{

void AbstractAnimation::Stop()
{
    if (!hasTarget())
        return;
    _animation.Stop();
    events().onStopped.Raise();
}

void AbstractAnimation::WhenDestroyed()
{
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

void AniChangeLocalPosition::SetStartState()
{
    if (_element)
        _element->SetLocalPosition(_startPosition);
}

void AniChangeLocalPosition::SetFinishState()
{
    if (_element)
        _element->SetLocalPosition(_finishPosition);
}

void AniChangeLocalPosition::Run()
{
    if (!_element)
        return;
    const std::optional<Vector3> from =
        GetParameters().isRelative ? std::nullopt : std::optional<Vector3>(_startPosition);
    _animation = game().tweens().LocalPosition(_element, _finishPosition, Settings(), from);
}

void AniChangeLocalScale::SetStartState()
{
    if (_element)
        _element->SetLocalScale(_startSize);
}

void AniChangeLocalScale::SetFinishState()
{
    if (_element)
        _element->SetLocalScale(_finishSize);
}

void AniChangeLocalScale::Run()
{
    if (!_element)
        return;
    const std::optional<Vector3> from = GetParameters().isRelative ? std::nullopt : std::optional<Vector3>(_startSize);
    _animation = game().tweens().LocalScale(_element, _finishSize, Settings(), from);
}

void AniAutoPlayer::WhenEnabled()
{
    if (_universalAnimation)
        _universalAnimation->Run();
}

void AniAutoPlayer::WhenDisabled()
{
    if (_universalAnimation && _useOnDisable)
        _universalAnimation->Stop();
}

REFLECT_FIELDS(AnimationEvents, onStarted, onComplete, onStopped)
REFLECT_FIELDS(AnimationParameters, ignoreTimeScale, isRelative, duration, delay, easingName, loopType)

REFLECT(AbstractRunnable, Component)
{
    type.Field("events", &AbstractRunnable::_events);
    type.Operation("Run", &AbstractRunnable::Run);
    type.Operation("Stop", &AbstractRunnable::Stop);
}

REFLECT(AbstractAnimation, AbstractRunnable) { type.Field("parameters", &AbstractAnimation::_parameters); }

REFLECT(AniChangeLocalPosition, AbstractAnimation)
{
    type.Field("element", &AniChangeLocalPosition::_element).Optional();
    type.Field("startPosition", &AniChangeLocalPosition::_startPosition);
    type.Field("finishPosition", &AniChangeLocalPosition::_finishPosition);
}

REFLECT(AniAutoPlayer, Component)
{
    type.Field("universalAnimation", &AniAutoPlayer::_universalAnimation).Optional();
    type.Field("useOnDisable", &AniAutoPlayer::_useOnDisable);
}

REFLECT(AniChangeLocalScale, AbstractAnimation)
{
    type.Field("element", &AniChangeLocalScale::_element).Optional();
    type.Field("startSize", &AniChangeLocalScale::_startSize);
    type.Field("finishSize", &AniChangeLocalScale::_finishSize);
}

} // namespace game
