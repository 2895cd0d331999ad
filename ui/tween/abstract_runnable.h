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

/// A single movement of a single thing. Without its target it does nothing and raises no event.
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
    virtual bool canRun() const { return true; }
    /// The tween's settings by the parameters, with the events as its callbacks.
    TweenSettings Settings();
    /// The tween that it has begun. An earlier one that loops would never end by itself.
    void Follow(Tween tween);
    /// Takes its time and moves nothing.
    void DummyRun();

private:
    AnimationParameters _parameters;
    Tween _animation;
};

} // namespace game
