#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/base/tweens.h"
#include "platform/interface/ui_effects.h"

#include <functional>

namespace platform
{
class FeedbackPlayer;
}

namespace game
{

ENUMERATION(FadePhase, Clear, Closing, Closed, Opening)

/// Covers the whole screen while the game changes behind it, and shows a splash at the start of the scene.
class FadeScreen : public Component
{
    REFLECTED(FadeScreen)
public:
    void Init();
    void Starting();

    /// From the beginning of a fade-in to the end of the fade-out.
    bool IsFaded() const { return _isFaded; }
    FadePhase phase() const { return _phase; }
    Event<FadePhase> OnPhaseChanged;

    /// Covers, then calls. Nothing, not even the call, unless the screen is clear.
    void FadeIn(std::function<void()> onComplete = {});
    /// Uncovers, then calls. Nothing, not even the call, while the screen is clear.
    void FadeOut(std::function<void()> onComplete = {});

private:
    void SetPhase(FadePhase phase);
    void HideSplash();

    Handle<Canvas> _canvas;
    Handle<ScreenTransition> _transitionEffect;
    Handle<FeedbackPlayer> _fadeInFeedbacks;
    Handle<FeedbackPlayer> _fadeOutFeedbacks;
    Handle<Image> _logotype;
    Handle<Element> _splash;

    // Seconds.

    float _logotypeFlickDuration = 0.2f;
    float _logotypeMinAlpha = 0.7f;
    float _splashFadeOutDuration = 0.3f;
    float _splashFadeOutDelay = 0.5f;
    float _fadeInDuration = 2;
    float _fadeInDelay = 0.5f;
    float _fadeOutDuration = 2;
    float _fadeOutDelay = 2;

    Tween _flicking;
    bool _isFaded = false;
    FadePhase _phase = FadePhase::Clear;
};

} // namespace game
