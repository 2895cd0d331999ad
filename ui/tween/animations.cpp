/*
 * Carries out the animations declared in the header and registers their fields. The Move methods
 * only choose the tween for a kind of value; when to run and where to start is decided by
 * ChangeAnimation. The other animations build their tween in Run, from Settings, and pass it to
 * Follow, so that Stop and the loop handling of the base class work for them too. AniSwitch is the
 * exception: it has no tween and finishes inside Run. Targets may be missing, so they are checked
 * before use, and again inside those callbacks that write to a target on later steps.
 */
#include "ui/tween/animations.h"

#include "platform/game.h"
#include "platform/interface/ui_tweens.h"

namespace game
{

// ---- From a value to another

Tween AniChangeLocalPosition::Move(const Vector3& to, TweenSettings settings, std::optional<Vector3> from)
{
    return game().tweens().LocalPosition(_element, to, std::move(settings), from);
}

Tween AniChangeLocalRotation::Move(const Vector3& to, TweenSettings settings, std::optional<Vector3> from)
{
    return game().tweens().LocalEulerAngles(_element, to, std::move(settings), from);
}

Tween AniChangeLocalScale::Move(const Vector3& to, TweenSettings settings, std::optional<Vector3> from)
{
    return game().tweens().LocalScale(_element, to, std::move(settings), from);
}

Tween UIAniChangeCanvasGroupAlpha::Move(const float& to, TweenSettings settings, std::optional<float> from)
{
    return TweenOpacity(*_element, to, std::move(settings), from);
}

Tween UIAniChangeGraphicColor::Move(const Color& to, TweenSettings settings, std::optional<Color> from)
{
    return TweenColor(*_element, to, std::move(settings), from);
}

Tween UIAniChangeImageColor::Move(const Color& to, TweenSettings settings, std::optional<Color> from)
{
    return TweenColor(*_element, to, std::move(settings), from);
}

// Without an image the base Run would do nothing, and whoever waits for onComplete would wait for
// good. The timer takes the same delay and duration, 0.3 seconds by default, and raises the same
// events.
void UIAniChangeImageColor::Run()
{
    if (_element)
        ChangeAnimation::Run();
    else
        DummyRun();
}

Tween UIAniChangeShadowColor::Move(const Color& to, TweenSettings settings, std::optional<Color> from)
{
    // A plain value tween needs a definite start, so for a relative run the colour is read here,
    // when Run is called, and not after the delay. The callback holds its own copy of the handle
    // and checks it at each step, as the shadow can disappear while the tween runs.
    return game().tweens().Value(from.value_or(_element->color()), to, std::move(settings),
                                 [shadow = _element](Color color) {
                                     if (shadow)
                                         shadow->SetColor(color);
                                 });
}

// As with the image colour, a missing shadow still takes its time and raises the events.
void UIAniChangeShadowColor::Run()
{
    if (_element)
        ChangeAnimation::Run();
    else
        DummyRun();
}

// ---- UIAniMoveAnchoredPosition

void UIAniMoveAnchoredPosition::SetStartState()
{
    // Only the moved element may be missing; the elements that mark the start and the finish must
    // be set, as they are read without a check.
    if (_element)
        _element->SetAnchoredPosition(_startPosition->anchoredPosition());
}

void UIAniMoveAnchoredPosition::SetFinishState()
{
    if (_element)
        _element->SetAnchoredPosition(_finishPosition->anchoredPosition());
}

void UIAniMoveAnchoredPosition::Run()
{
    if (!_element)
        return;
    // Left empty for a relative run, which makes the tween begin where the element is now.
    std::optional<Vector2> from;
    if (!GetParameters().isRelative)
        from = _startPosition->anchoredPosition();
    // The finish is read once, so moving its marker later does not redirect a tween that has
    // begun.
    Follow(TweenAnchoredPosition(*_element, _finishPosition->anchoredPosition(), Settings(), from));
}

// ---- UIAniChangeImageSprite

void UIAniChangeImageSprite::SetStartState()
{
    if (_image)
        _image->SetSprite(_startSprite);
}

void UIAniChangeImageSprite::SetFinishState()
{
    if (_image)
        _image->SetSprite(_finishSprite);
}

void UIAniChangeImageSprite::Run()
{
    TweenSettings settings = Settings();
    // This replaces the callback that Settings filled in, so onStarted has to be raised by hand.
    // The sprite is set first, and listeners already find the new one.
    settings.onStart = [this] {
        if (!GetParameters().isRelative)
            SetStartState();
        events().onStarted.Raise();
    };
    // Replaced in the same way: the finish sprite is in place before onComplete is raised.
    settings.onComplete = [this] {
        SetFinishState();
        events().onComplete.Raise();
    };
    // The timer does not depend on the image. Without one the two state methods do nothing, but
    // the time passes and the events are raised.
    Follow(game().tweens().Timer(std::move(settings)));
}

// ---- Gradients

void UIAniChangeGradientColor::SetStartState()
{
    // A relative gradient keeps its present colours here, whereas the other animations put their
    // start value in place even when they are relative.
    if (!_element || GetParameters().isRelative)
        return;
    _element->SetFrom(_topColorStart);
    _element->SetTo(_bottomColorStart);
}

void UIAniChangeGradientColor::SetFinishState()
{
    if (!_element)
        return;
    _element->SetFrom(_topColorFinish);
    _element->SetTo(_bottomColorFinish);
}

void UIAniChangeGradientColor::Run()
{
    if (!_element)
        return;
    // The start colours are fixed once and captured by value. Reading them anew in each step would
    // blend from colours that the step before had already moved.
    const bool isRelative = GetParameters().isRelative;
    const Color top = isRelative ? _element->from() : _topColorStart;
    const Color bottom = isRelative ? _element->to() : _bottomColorStart;
    // One share from 0 to 1 drives both colours, so they stay in step: at 0.25 each has gone a
    // quarter of its way.
    Follow(game().tweens().Value(0.0f, 1.0f, Settings(), [this, top, bottom](float share) {
        if (!_element)
            return;
        // An easing may overshoot the range; a share of 1.1 counts as 1, so the colour does not
        // pass its finish.
        _element->SetFrom(Lerp(top, _topColorFinish, Clamp01(share)));
        _element->SetTo(Lerp(bottom, _bottomColorFinish, Clamp01(share)));
    }));
}

void UIAniChangeGradientRotation::SetStartState()
{
    if (_element)
        _element->SetAngle(_startValue);
}

void UIAniChangeGradientRotation::SetFinishState()
{
    if (_element)
        _element->SetAngle(_finishValue);
}

void UIAniChangeGradientRotation::Run()
{
    if (!_element)
        return;
    // Each run goes from the start value to the finish value. The element is checked at every step
    // because it may be gone before the tween ends.
    Follow(game().tweens().Value(_startValue, _finishValue, Settings(), [this](float angle) {
        if (_element)
            _element->SetAngle(angle);
    }));
}

// ---- Others

void AniFloatProgress::Run()
{
    // There is no target to check: each step only raises the value for those who listen.
    Follow(game().tweens().Value(_startValue, _finishValue, Settings(),
                                 [this](float value) { onValueUpdated.Raise(value); }));
}

void AniRotateTransform::Run()
{
    // The amount is added to the present rotation, so two full runs of 90 degrees make 180. The
    // last argument is true for world axes and false for the element's own.
    if (_element)
        Follow(game().tweens().RotateBy(_element, _amount, Settings(), _space == TurnSpace::World));
}

void AniShakeTransform::Run()
{
    // The shake is given the local position of this moment, so the element has to be in its place
    // before Run is called.
    if (_element)
        Follow(game().tweens().Shake(_element, _intensity, Settings(), _element->localPosition()));
}

void AniSwitch::Set(bool isDone)
{
    // The hidden list goes first, so an object in both lists ends as the shown list says.
    for (const Handle<Object>& object : _hidden)
        SetActive(object, !isDone);
    for (const Handle<Object>& object : _shown)
        SetActive(object, isDone);
}

void AniSwitch::Run()
{
    // Both events are raised within this call, so listeners of onComplete have run by the time Run
    // returns.
    events().onStarted.Raise();
    Set(true);
    events().onComplete.Raise();
}

// ---- Data

REFLECT(AniChangeLocalPosition, AbstractAnimation)
{
    // ChangeAnimation registers nothing itself, so each class registers the inherited members
    // under names of its own and gives AbstractAnimation as its base.
    type.Field("element", &AniChangeLocalPosition::_element).Optional();
    type.Field("startPosition", &AniChangeLocalPosition::_start);
    type.Field("finishPosition", &AniChangeLocalPosition::_finish);
}

REFLECT(AniChangeLocalRotation, AbstractAnimation)
{
    type.Field("element", &AniChangeLocalRotation::_element).Optional();
    type.Field("startRotation", &AniChangeLocalRotation::_start);
    type.Field("finishRotation", &AniChangeLocalRotation::_finish);
}

REFLECT(AniChangeLocalScale, AbstractAnimation)
{
    // The quoted names need not match the members: startSize fills _start and finishSize fills
    // _finish.
    type.Field("element", &AniChangeLocalScale::_element).Optional();
    type.Field("startSize", &AniChangeLocalScale::_start);
    type.Field("finishSize", &AniChangeLocalScale::_finish);
}

REFLECT(UIAniChangeCanvasGroupAlpha, AbstractAnimation)
{
    type.Field("element", &UIAniChangeCanvasGroupAlpha::_element).Optional();
    type.Field("startAlpha", &UIAniChangeCanvasGroupAlpha::_start);
    type.Field("finishAlpha", &UIAniChangeCanvasGroupAlpha::_finish);
}

REFLECT(UIAniChangeGraphicColor, AbstractAnimation)
{
    type.Field("graphic", &UIAniChangeGraphicColor::_element).Optional();
    type.Field("startColor", &UIAniChangeGraphicColor::_start);
    type.Field("finishColor", &UIAniChangeGraphicColor::_finish);
}

REFLECT(UIAniChangeImageColor, AbstractAnimation)
{
    type.Field("image", &UIAniChangeImageColor::_element).Optional();
    type.Field("startColor", &UIAniChangeImageColor::_start);
    type.Field("finishColor", &UIAniChangeImageColor::_finish);
}

REFLECT(UIAniChangeShadowColor, AbstractAnimation)
{
    type.Field("shadow", &UIAniChangeShadowColor::_element).Optional();
    type.Field("startColor", &UIAniChangeShadowColor::_start);
    type.Field("finishColor", &UIAniChangeShadowColor::_finish);
}

REFLECT(UIAniMoveAnchoredPosition, AbstractAnimation)
{
    type.Field("element", &UIAniMoveAnchoredPosition::_element).Optional();
    type.Field("startPosition", &UIAniMoveAnchoredPosition::_startPosition);
    type.Field("finishPosition", &UIAniMoveAnchoredPosition::_finishPosition);
}

REFLECT(UIAniChangeImageSprite, AbstractAnimation)
{
    type.Field("image", &UIAniChangeImageSprite::_image).Optional();
    // A sprite that is left out stays null, and null is then what SetSprite receives.
    type.Field("startSprite", &UIAniChangeImageSprite::_startSprite).Optional();
    type.Field("finishSprite", &UIAniChangeImageSprite::_finishSprite).Optional();
}

REFLECT(UIAniChangeGradientColor, AbstractAnimation)
{
    type.Field("element", &UIAniChangeGradientColor::_element).Optional();
    type.Field("topColorStart", &UIAniChangeGradientColor::_topColorStart);
    type.Field("topColorFinish", &UIAniChangeGradientColor::_topColorFinish);
    type.Field("bottomColorStart", &UIAniChangeGradientColor::_bottomColorStart);
    type.Field("bottomColorFinish", &UIAniChangeGradientColor::_bottomColorFinish);
}

REFLECT(UIAniChangeGradientRotation, AbstractAnimation)
{
    type.Field("element", &UIAniChangeGradientRotation::_element).Optional();
    type.Field("startValue", &UIAniChangeGradientRotation::_startValue);
    type.Field("finishValue", &UIAniChangeGradientRotation::_finishValue);
}

REFLECT(AniFloatProgress, AbstractAnimation)
{
    type.Field("startValue", &AniFloatProgress::_startValue);
    type.Field("finishValue", &AniFloatProgress::_finishValue);
    FIELDS(AniFloatProgress, onValueUpdated)
}

REFLECT(AniRotateTransform, AbstractAnimation)
{
    type.Field("element", &AniRotateTransform::_element).Optional();
    type.Field("amount", &AniRotateTransform::_amount);
    type.Field("space", &AniRotateTransform::_space);
}

// The base is AbstractRunnable, so a switch has no duration, delay, easing or loop to set.
REFLECT(AniSwitch, AbstractRunnable)
{
    type.Field("shown", &AniSwitch::_shown).Optional();
    type.Field("hidden", &AniSwitch::_hidden).Optional();
}

REFLECT(AniShakeTransform, AbstractAnimation)
{
    type.Field("element", &AniShakeTransform::_element).Optional();
    type.Field("intensity", &AniShakeTransform::_intensity);
}

} // namespace game
