/*
 * Declares a widget for the progress in one job, which its owner fills and connects through
 * separate calls.
 */
#pragma once

#include "jobs/levels/mastering_handler.h"
#include "ui/widgets/animated_slider.h"

namespace game
{

/// How far the player has come in a job.
class LevelingWidget : public Component
{
    REFLECTED(LevelingWidget)
public:
    // Both the first values and the subscription are asked for by this type, so it has to be set
    // before them.
    LevelType levelType = LevelType::Taxi;

    void Init(MasteringHandler& masteringHandler) { _masteringHandler = &masteringHandler; }
    /// At once.
    void InitValues();
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void Write(const LevelModel& model);
    void OnLevelUpdated(const LevelModel& model);

    Handle<AnimatedSlider> _slider;
    Handle<Label> _levelText;
    Handle<Label> _xpText;
    // Not owned, and null until Init.
    MasteringHandler* _masteringHandler = nullptr;
    Subscriptions _listeners;
};

} // namespace game
