#include "ui/overlays/city_scanner_screen.h"

#include "core/texts/ln.h"
#include "platform/effects/feedback.h"
#include "platform/game.h"
#include "platform/interface/ui_tweens.h"

namespace game
{

void CityScannerScreen::WhenCreated()
{
    canvasGroup->SetOpacity(0);
    canvas->SetEnabled(false);
}

void CityScannerScreen::StartAnimation()
{
    StopAnimation();
    canvas->SetEnabled(true);
    _scanning = StartRoutine(Scanning());
}

void CityScannerScreen::StopAnimation()
{
    _scanning.Stop();
    StopSearch();
    _activation.Stop();
    // Otherwise the next search would begin with the end of this one.
    scanningTitle->SetText(Ln::Get(game(), scanningText));
    canvasGroup->SetOpacity(0);
    canvas->SetEnabled(false);
}

void CityScannerScreen::StopSearch()
{
    _dots.Stop();
    _destinations.Stop();
    _destinationColor.Stop();
    _titlePulse.Stop();
    if (sonarFeedbacks)
        sonarFeedbacks->Stop();
}

Routine CityScannerScreen::Scanning()
{
    _activation = TweenOpacity(*canvasGroup, 1, {.duration = activationDuration, .ease = Ease::OutStrong});
    if (sonarFeedbacks)
        sonarFeedbacks->Play();
    destinationTitle->SetColor(destinationStartColor);
    _destinationColor =
        TweenColor(*destinationTitle, destinationFinishColor,
                   {.duration = destinationColorRate, .delay = destinationColorDelay, .loop = TweenLoop::PingPong});
    _titlePulse = TweenOpacity(
        *scanningTitle, scanningTitleMaxAlpha,
        {.duration = scanningTitleAlphaRate, .delay = scanningTitleAlphaDelay, .loop = TweenLoop::PingPong},
        scanningTitleMinAlpha);
    _dots = StartRoutine(Dots());
    _destinations = StartRoutine(Destinations());
    co_await Seconds(totalDuration);

    StopSearch();
    scanningTitle->SetOpacity(1);
    scanningTitle->SetText(Ln::Get(game(), scanningFinishedText));
    destinationTitle->SetText(Ln::Get(game(), destinationFinishedText));
    destinationTitle->SetColor(destinationFinishColor);
    if (sonarCompleteFeedbacks)
        sonarCompleteFeedbacks->Play();
    co_await Seconds(totalDelayDuration);
    OnAnimationFinished.Raise();
}

Routine CityScannerScreen::Dots()
{
    for (std::size_t count = 1;; count = (count + 1) % 4)
    {
        co_await Seconds(dotIncrementDuration);
        scanningTitle->SetText(Ln::Get(game(), scanningText) + std::string(count, '.'));
    }
}

Routine CityScannerScreen::Destinations()
{
    for (std::size_t i = 0; !destinationsTexts.empty(); i = (i + 1) % destinationsTexts.size())
    {
        destinationTitle->SetText(Ln::Get(game(), destinationsTexts[i]));
        co_await Seconds(destinationHoldDuration);
    }
}

REFLECT(CityScannerScreen, Component)
{
    FIELDS(CityScannerScreen, canvas, canvasGroup, totalDuration, totalDelayDuration, dotIncrementDuration,
           activationDuration, scanningTitle, scanningText, scanningFinishedText, scanningTitleMinAlpha,
           scanningTitleMaxAlpha, scanningTitleAlphaRate, scanningTitleAlphaDelay, destinationTitle, destinationsTexts,
           destinationFinishedText, destinationStartColor, destinationFinishColor, destinationHoldDuration,
           destinationColorRate, destinationColorDelay)
    type.Field("sonarFeedbacks", &CityScannerScreen::sonarFeedbacks).Optional();
    type.Field("sonarCompleteFeedbacks", &CityScannerScreen::sonarCompleteFeedbacks).Optional();
}

} // namespace game
