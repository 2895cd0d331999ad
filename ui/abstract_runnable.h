#pragma once

#include "core/helpers/easing.h"
#include "core/names.h"
#include "platform/data/bound_event.h"

namespace game
{

struct AnimationEvents
{
    REFLECTED(AnimationEvents)
    BoundEvent<> onStarted;
    BoundEvent<> onComplete;
    BoundEvent<> onStopped;
};

/// An animation that a scene describes and code only starts.
class AbstractRunnable : public Component
{
    REFLECTED(AbstractRunnable)
public:
    AnimationEvents& events() { return _events; }

    // At once, without an event.

    virtual void SetStartState() = 0;
    virtual void SetFinishState() = 0;

    virtual void Run() = 0;
    /// Where it is; it does not complete.
    virtual void Stop() = 0;
    virtual bool InProgress() const = 0;

private:
    AnimationEvents _events;
};

struct AnimationParameters
{
    REFLECTED(AnimationParameters)
    bool ignoreTimeScale = false;
    /// Starts from the target's current value.
    bool isRelative = false;
    float duration = 0.3f;
    float delay = 0;
    EasingName easingName = EasingName::EaseInOut;
    TweenLoop loopType = TweenLoop::None;
};

/// A single movement of a single thing.
class AbstractAnimation : public AbstractRunnable
{
    REFLECTED(AbstractAnimation)
public:
    const AnimationParameters& GetParameters() const { return _parameters; }
    void Stop() override;
    /// Not while it waits out its delay.
    bool InProgress() const override { return _animation.status() == TweenStatus::Running; }
    void WhenDestroyed() override;

protected:
    virtual bool hasTarget() const = 0;
    /// The tween's settings by the parameters, with the events as its callbacks.
    TweenSettings Settings();

    Tween _animation;

private:
    AnimationParameters _parameters;
};

class AniChangeLocalPosition : public AbstractAnimation
{
    REFLECTED(AniChangeLocalPosition)
public:
    void SetStartState() override;
    void SetFinishState() override;
    void Run() override;

protected:
    bool hasTarget() const override { return bool(_element); }

private:
    Handle<Object> _element;
    Vector3 _startPosition;
    Vector3 _finishPosition;
};

class AniChangeLocalScale : public AbstractAnimation
{
    REFLECTED(AniChangeLocalScale)
public:
    void SetStartState() override;
    void SetFinishState() override;
    void Run() override;

protected:
    bool hasTarget() const override { return bool(_element); }

private:
    Handle<Object> _element;
    Vector3 _startSize;
    Vector3 _finishSize{1, 1, 1};
};

/// Runs an animation whenever its object is switched on.
class AniAutoPlayer : public Component
{
    REFLECTED(AniAutoPlayer)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    Handle<AbstractRunnable> _universalAnimation;
    /// Stops it with the object.
    bool _useOnDisable = false;
};

} // namespace game
