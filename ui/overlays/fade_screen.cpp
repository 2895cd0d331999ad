/*
 * Drives a transition effect between 0 and 1 to cover and uncover the screen, and fades out the
 * splash shown at the start. Init comes before Starting, because the end of the splash stops the
 * flicker that Init begins. FadeIn raises _isFaded at once and the end of FadeOut lowers it, so
 * one flag spans the whole cycle, while the phase goes from Clear through Closing, Closed and
 * Opening back to Clear. The splash and both fades run on unscaled time, so they also finish while
 * the game is stopped.
 */
#include "ui/overlays/fade_screen.h"

#include "platform/effects/feedback.h"
#include "platform/game.h"
#include "platform/interface/ui_tweens.h"

namespace game
{

void FadeScreen::Init()
{
    _splash->SetOpacity(1);
    SetActive(_splash, true);
    Color dimmed = _logotype->color();
    dimmed.a = _logotypeMinAlpha;
    // Swings the alpha between the logo's own value and _logotypeMinAlpha, since the target
    // differs from the present colour in nothing else. The tween is kept so that HideSplash can
    // stop it.
    _flicking =
        TweenColor(*_logotype, dimmed,
                   {.duration = _logotypeFlickDuration, .ease = Ease::InOutStrong, .loop = TweenLoop::PingPong});
}

// With the default times the splash stays for 0.5 s and fades for 0.3 s, so HideSplash runs about
// 0.8 s after this call.
void FadeScreen::Starting()
{
    // A screen that begins with the city holds its time.
    TweenOpacity(*_splash, 0,
                 {.duration = _splashFadeOutDuration,
                  .delay = _splashFadeOutDelay,
                  .ease = Ease::Linear,
                  .unscaled = true,
                  .owner = life(),
                  .onComplete = [this] { HideSplash(); }},
                 1.0f);
}

void FadeScreen::HideSplash()
{
    _flicking.Stop();
    SetActive(_splash, false);
}

void FadeScreen::SetPhase(FadePhase phase)
{
    // Stored before the event is raised, so that a listener that asks phase() gets the new value.
    _phase = phase;
    OnPhaseChanged.Raise(phase);
}

void FadeScreen::FadeIn(std::function<void()> onComplete)
{
    // The flag goes up before the delay begins, so a second call during the wait is refused as
    // well.
    if (std::exchange(_isFaded, true))
        return;
    SetPhase(FadePhase::Closing);
    game().tweens().Value(0.0f, 1.0f,
                          {.duration = _fadeInDuration,
                           .delay = _fadeInDelay,
                           .unscaled = true,
                           .owner = life(),
                           .onStart =
                               [this] {
                                   if (_fadeInFeedbacks)
                                       _fadeInFeedbacks->Play();
                                   _canvas->SetEnabled(true);
                               },
                           .onComplete =
                               [this, onComplete = std::move(onComplete)] {
                                   // A FadeOut that came before the cover was complete has already
                                   // set Opening, and Closed must not overwrite it. The caller is
                                   // told in either case.
                                   if (_phase == FadePhase::Closing)
                                       SetPhase(FadePhase::Closed);
                                   if (onComplete)
                                       onComplete();
                               }},
                          [this](float share) { _transitionEffect->SetEffectFactor(share); });
}

void FadeScreen::FadeOut(std::function<void()> onComplete)
{
    if (!_isFaded)
        return;
    // Announced before the delay: with the defaults, Opening lasts 4 s, of which the first 2 s are
    // still fully covered.
    SetPhase(FadePhase::Opening);
    game().tweens().Value(1.0f, 0.0f,
                          {.duration = _fadeOutDuration,
                           .delay = _fadeOutDelay,
                           // A screen that has opened behind it may have stopped the game.
                           .unscaled = true,
                           .owner = life(),
                           .onStart =
                               [this] {
                                   if (_fadeOutFeedbacks)
                                       _fadeOutFeedbacks->Play();
                               },
                           .onComplete =
                               [this, onComplete = std::move(onComplete)] {
                                   // The call comes while _isFaded is still set, so a FadeIn made
                                   // from inside it does nothing. A listener that waits for Clear
                                   // can start one, because the flag is lowered before that phase
                                   // is raised.
                                   if (onComplete)
                                       onComplete();
                                   _canvas->SetEnabled(false);
                                   _isFaded = false;
                                   SetPhase(FadePhase::Clear);
                               }},
                          [this](float share) { _transitionEffect->SetEffectFactor(share); });
}

REFLECT(FadeScreen, Component)
{
    type.Field("canvas", &FadeScreen::_canvas);
    type.Field("transitionEffect", &FadeScreen::_transitionEffect);
    // The two feedbacks may be left unset, which is why the fades test them before playing and use
    // the canvas and the effect without a test.
    type.Field("fadeInFeedbacks", &FadeScreen::_fadeInFeedbacks).Optional();
    type.Field("fadeOutFeedbacks", &FadeScreen::_fadeOutFeedbacks).Optional();
    type.Field("logotype", &FadeScreen::_logotype);
    type.Field("splash", &FadeScreen::_splash);
    type.Field("logotypeFlickDuration", &FadeScreen::_logotypeFlickDuration);
    type.Field("logotypeMinAlpha", &FadeScreen::_logotypeMinAlpha);
    type.Field("splashFadeOutDuration", &FadeScreen::_splashFadeOutDuration);
    type.Field("splashFadeOutDelay", &FadeScreen::_splashFadeOutDelay);
    type.Field("fadeInDuration", &FadeScreen::_fadeInDuration);
    type.Field("fadeInDelay", &FadeScreen::_fadeInDelay);
    type.Field("fadeOutDuration", &FadeScreen::_fadeOutDuration);
    type.Field("fadeOutDelay", &FadeScreen::_fadeOutDelay);
}

} // namespace game
