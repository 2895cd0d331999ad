/*
 * Runs the city scanner cinematic: entering it starts the screen animation and moves the camera to
 * the look point, and the end of the animation finishes the cinematic. The handlers share
 * _playing, so whichever end comes first stops the screen and the other does nothing.
 */
#include "flow/scenarios/city_scanner_scenario.h"

#include "flow/scenarios/game_play_scenario_handler.h"

namespace game
{

void CityScannerScenario::AddListeners()
{
    CutSceneState& cutScene = _playerMachine->cutSceneState();
    _listeners.Add(cutScene.OnCinematicEnterEvent, this, &CityScannerScenario::OnCinematicEntered);
    _listeners.Add(cutScene.OnCinematicExitEvent, this, &CityScannerScenario::OnCinematicLeft);
    _listeners.Add(_bindings.screen->OnAnimationFinished, this, &CityScannerScenario::OnScanned);
}

void CityScannerScenario::OnCinematicEntered(Cinematic cinematic)
{
    if (cinematic != Cinematic::CityScanner)
        return;
    _playing = true;
    _bindings.screen->StartAnimation();
    _scenarioHandler->StartCutSceneAtView();
    _scenarioHandler->MoveCinematicCamera(_bindings.cityScannerLook->position(), _bindings.cityScannerLook->rotation());
}

void CityScannerScenario::OnScanned()
{
    // Cleared before FinishCinematic, so if that raises the exit event, OnCinematicLeft finds
    // nothing left to stop.
    if (!std::exchange(_playing, false))
        return;
    _bindings.screen->StopAnimation();
    _playerMachine->FinishCinematic();
    _scenarioHandler->FinishCutSceneAtView();
}

void CityScannerScenario::OnCinematicLeft()
{
    // Somebody has killed or caught him meanwhile: what comes now is another's scene.
    if (std::exchange(_playing, false))
        _bindings.screen->StopAnimation();
}

REFLECT_FIELDS(CityScannerScenarioBindings, screen, cityScannerLook)

} // namespace game
