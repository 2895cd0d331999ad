#pragma once

#include "core/names.h"
#include "core/word_ids.h"
#include "platform/base/tweens.h"
#include "platform/interface/ui.h"

namespace platform
{
class FeedbackPlayer;
}

namespace game
{

/// The console of the scanner that searches the city.
class CityScannerScreen : public Component
{
    REFLECTED(CityScannerScreen)
public:
    void WhenCreated() override;
    void StartAnimation();
    /// Hides the console, also in the middle.
    void StopAnimation();

    /// All is found, and has been seen for a while.
    Event<> OnAnimationFinished;

    Handle<Canvas> canvas;
    Handle<Element> canvasGroup;

    // Seconds.

    float totalDuration = 5;
    float totalDelayDuration = 1;
    float dotIncrementDuration = 0.8f;
    float activationDuration = 0.8f;

    Handle<FeedbackPlayer> sonarFeedbacks;
    Handle<FeedbackPlayer> sonarCompleteFeedbacks;

    Handle<Label> scanningTitle;
    WordIDs scanningText = NoText;
    WordIDs scanningFinishedText = NoText;
    float scanningTitleMinAlpha = 0.5f;
    float scanningTitleMaxAlpha = 1;
    float scanningTitleAlphaRate = 0.6f;
    float scanningTitleAlphaDelay = 0.1f;

    /// What is being sought right now.
    Handle<Label> destinationTitle;
    std::vector<WordIDs> destinationsTexts;
    WordIDs destinationFinishedText = NoText;
    Color destinationStartColor;
    Color destinationFinishColor;
    float destinationHoldDuration = 0.3f;
    float destinationColorRate = 0.5f;
    float destinationColorDelay = 0.1f;

private:
    Routine Scanning();
    Routine Dots();
    Routine Destinations();
    void StopSearch();

    RoutineHandle _scanning;
    RoutineHandle _dots;
    RoutineHandle _destinations;
    Tween _activation;
    Tween _destinationColor;
    Tween _titlePulse;
};

} // namespace game
