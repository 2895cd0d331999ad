/*
 * Declares the animations that a scene can put on objects and interface elements. ChangeAnimation
 * holds the common course for one value with a start and a finish: its Run works out where to
 * begin and calls Move for the tween, while the state methods call Set. Classes that need two
 * values, two markers, sprites or no target at all derive from AbstractAnimation directly and
 * write these steps themselves. What canRun returns must agree with Run, because Stop does nothing
 * when it is false.
 */
#pragma once

#include "platform/interface/ui_effects.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

/// Leads a value of its target from start to finish, or from what it is by now.
template <class Target, class Value>
class ChangeAnimation : public AbstractAnimation
{
public:
    // Puts the start value in place even for a relative animation, as isRelative only matters to
    // Run.
    void SetStartState() override
    {
        if (_element)
            Set(_start);
    }
    void SetFinishState() override
    {
        if (_element)
            Set(_finish);
    }
    void Run() override
    {
        // With a start of 0, a finish of 1 and a present value of 0.4, a relative run goes from
        // 0.4 to 1 and any other from 0 to 1. The start is wrapped in an optional because the two
        // branches need a common type with nullopt.
        if (_element)
            Follow(Move(_finish, Settings(), GetParameters().isRelative ? std::nullopt : std::optional<Value>(_start)));
    }

protected:
    // Set and Move are called only once _element has been checked, so the overrides use it
    // directly.
    virtual void Set(const Value& value) = 0;
    virtual Tween Move(const Value& to, TweenSettings settings, std::optional<Value> from) = 0;
    // Without a target nothing was started, so Stop raises no onStopped either.
    bool canRun() const override { return bool(_element); }

    Handle<Target> _element;
    // Protected, so that derived classes can register both values and change their defaults.
    Value _start{};
    Value _finish{};
};

class AniChangeLocalPosition : public ChangeAnimation<Object, Vector3>
{
    REFLECTED(AniChangeLocalPosition)
protected:
    void Set(const Vector3& position) override { _element->SetLocalPosition(position); }
    Tween Move(const Vector3& to, TweenSettings settings, std::optional<Vector3> from) override;
};

/// Degree by degree, so that 360 is a full turn.
class AniChangeLocalRotation : public ChangeAnimation<Object, Vector3>
{
    REFLECTED(AniChangeLocalRotation)
protected:
    void Set(const Vector3& degrees) override { _element->SetLocalEulerAngles(degrees); }
    Tween Move(const Vector3& to, TweenSettings settings, std::optional<Vector3> from) override;
};

class AniChangeLocalScale : public ChangeAnimation<Object, Vector3>
{
    REFLECTED(AniChangeLocalScale)
public:
    // The base leaves the finish value-initialized; a scale ends at its full size unless the data
    // says otherwise.
    AniChangeLocalScale() { _finish = Vector3::One; }

protected:
    void Set(const Vector3& scale) override { _element->SetLocalScale(scale); }
    Tween Move(const Vector3& to, TweenSettings settings, std::optional<Vector3> from) override;
};

/// Of the element and all below it.
class UIAniChangeCanvasGroupAlpha : public ChangeAnimation<Element, float>
{
    REFLECTED(UIAniChangeCanvasGroupAlpha)
protected:
    void Set(const float& alpha) override { _element->SetOpacity(alpha); }
    Tween Move(const float& to, TweenSettings settings, std::optional<float> from) override;
};

class UIAniChangeGraphicColor : public ChangeAnimation<Graphic, Color>
{
    REFLECTED(UIAniChangeGraphicColor)
protected:
    void Set(const Color& color) override { _element->SetColor(color); }
    Tween Move(const Color& to, TweenSettings settings, std::optional<Color> from) override;
};

/// Keeps its time in a sequence also without its image.
class UIAniChangeImageColor : public ChangeAnimation<Image, Color>
{
    REFLECTED(UIAniChangeImageColor)
public:
    void Run() override;

protected:
    void Set(const Color& color) override { _element->SetColor(color); }
    Tween Move(const Color& to, TweenSettings settings, std::optional<Color> from) override;
    // Run starts a timer even without an image, and Stop must be able to end that timer too.
    bool canRun() const override { return true; }
};

/// Keeps its time in a sequence also without its shadow.
class UIAniChangeShadowColor : public ChangeAnimation<DropShadow, Color>
{
    REFLECTED(UIAniChangeShadowColor)
public:
    void Run() override;

protected:
    void Set(const Color& color) override { _element->SetColor(color); }
    Tween Move(const Color& to, TweenSettings settings, std::optional<Color> from) override;
    // True without a shadow as well, since Stop then has a timer to end.
    bool canRun() const override { return true; }
};

/// Between the places of two other elements, read when it is run.
class UIAniMoveAnchoredPosition : public AbstractAnimation
{
    REFLECTED(UIAniMoveAnchoredPosition)
public:
    void SetStartState() override;
    void SetFinishState() override;
    void Run() override;

protected:
    // Only the moved element counts here, not the two that mark its start and finish.
    bool canRun() const override { return bool(_element); }

private:
    Handle<Element> _element;
    Handle<Element> _startPosition;
    Handle<Element> _finishPosition;
};

/// Shows the start sprite when it begins, unless it is relative, and the finish sprite at its end.
class UIAniChangeImageSprite : public AbstractAnimation
{
    REFLECTED(UIAniChangeImageSprite)
public:
    void SetStartState() override;
    void SetFinishState() override;
    void Run() override;

private:
    // May be empty. canRun is not overridden, because the timer in Run goes on without an image
    // and has to stay stoppable.
    Handle<Image> _image;
    const Sprite* _startSprite = nullptr;
    const Sprite* _finishSprite = nullptr;
};

// Leads both colours of a gradient at once: the top colours go to its from end and the bottom
// colours to its to end.
class UIAniChangeGradientColor : public AbstractAnimation
{
    REFLECTED(UIAniChangeGradientColor)
public:
    void SetStartState() override;
    void SetFinishState() override;
    void Run() override;

protected:
    bool canRun() const override { return bool(_element); }

private:
    Handle<Gradient> _element;
    Color _topColorStart;
    Color _topColorFinish;
    Color _bottomColorStart;
    Color _bottomColorFinish;
};

// Leads the angle of a gradient between two fixed values, by default from 0 to 360.
class UIAniChangeGradientRotation : public AbstractAnimation
{
    REFLECTED(UIAniChangeGradientRotation)
public:
    void SetStartState() override;
    void SetFinishState() override;
    void Run() override;

protected:
    bool canRun() const override { return bool(_element); }

private:
    Handle<Gradient> _element;
    float _startValue = 0;
    float _finishValue = 360;
};

/// Leads a number that others follow.
class AniFloatProgress : public AbstractAnimation
{
    REFLECTED(AniFloatProgress)
public:
    // The states raise the value event, since that is the only way for followers to learn the
    // number; onStarted and onComplete stay silent.
    void SetStartState() override { onValueUpdated.Raise(_startValue); }
    void SetFinishState() override { onValueUpdated.Raise(_finishValue); }
    void Run() override;

    BoundEvent<float> onValueUpdated;

private:
    float _startValue = 0;
    float _finishValue = 1;
};

// Names the axes for AniRotateTransform: Self for the element's own, World for those of the scene.
ENUMERATION(TurnSpace, Self, World)

/// Turns on by an amount, from wherever it stands.
class AniRotateTransform : public AbstractAnimation
{
    REFLECTED(AniRotateTransform)
public:
    // A turn by an amount has no fixed start or finish, so setting either state leaves the element
    // as it is.
    void SetStartState() override {}
    void SetFinishState() override {}
    void Run() override;

protected:
    bool canRun() const override { return bool(_element); }

private:
    Handle<Object> _element;
    Vector3 _amount;
    TurnSpace _space = TurnSpace::Self;
};

// Shakes an object about the local position it has when Run is called. It keeps no start or
// finish, so the state methods change nothing.
class AniShakeTransform : public AbstractAnimation
{
    REFLECTED(AniShakeTransform)
public:
    void SetStartState() override {}
    void SetFinishState() override {}
    void Run() override;

protected:
    bool canRun() const override { return bool(_element); }

private:
    Handle<Object> _element;
    Vector3 _intensity;
};

/// Shows some objects and hides others, at once.
class AniSwitch : public AbstractRunnable
{
    REFLECTED(AniSwitch)
public:
    void SetStartState() override { Set(false); }
    void SetFinishState() override { Set(true); }
    void Run() override;
    // Run is over before it returns, so there is never anything to stop or in progress, and no
    // onStopped is raised.
    void Stop() override {}
    bool InProgress() const override { return false; }

private:
    // True gives the finish state, with the shown list active and the hidden list not; false gives
    // the reverse.
    void Set(bool isDone);

    std::vector<Handle<Object>> _shown;
    std::vector<Handle<Object>> _hidden;
};

} // namespace game
