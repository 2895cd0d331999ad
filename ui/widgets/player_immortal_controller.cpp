/*
 * Switches two objects against each other, one off when the other is on, and feeds the slider.
 * Refresh reads the feature's present state directly, which covers an immortality that began
 * before AddListeners; from then on the events keep the display current.
 */
#include "ui/widgets/player_immortal_controller.h"

#include "player/health/player_immortal_feature.h"

namespace game
{

void PlayerImmortalController::Show(bool isImmortal)
{
    SetActive(_health, !isImmortal);
    SetActive(_immortal, isImmortal);
}

void PlayerImmortalController::Refresh()
{
    Show(_feature.IsActive());
    _immortalSlider->InitValue(_feature.GetPercent());
}

void PlayerImmortalController::AddListeners()
{
    _listeners.Add(_feature.OnStartedEvent, this, &PlayerImmortalController::OnStarted);
    _listeners.Add(_feature.OnFinishedEvent, this, &PlayerImmortalController::OnFinished);
    _listeners.Add(_feature.OnUpdatedEvent, this, &PlayerImmortalController::OnUpdated);
}

} // namespace game
