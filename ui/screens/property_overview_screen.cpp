/*
 * Links the tour controls to the player machine: its cut scene state says when they appear and
 * leave, and their buttons drive the machine directly. Init must come before AddListeners, which
 * dereferences the stored machine.
 */
#include "ui/screens/property_overview_screen.h"

#include "flow/machines/player_machine.h"

namespace game
{

void PropertyOverviewScreen::Init(PlayerMachine& playerMachine)
{
    _playerMachine = &playerMachine;
    // Puts the show animation at its start, so the controls wait there until a tour is entered.
    _showControls->SetStartState();
}

void PropertyOverviewScreen::AddListeners()
{
    CutSceneState& cutScene = _playerMachine->cutSceneState();
    _listeners.Add(cutScene.OnOverviewPropertyEnterEvent, this, &PropertyOverviewScreen::OnEntered);
    _listeners.Add(cutScene.OnOverviewPropertyExitEvent, this, &PropertyOverviewScreen::OnLeft);
    _listeners.Add(_nextCamera->onClick, _playerMachine, &PlayerMachine::NextOverviewPropertyCamera);
    _listeners.Add(_stopOverview->onClick, _playerMachine, &PlayerMachine::FinishOverviewProperty);
}

REFLECT(PropertyOverviewScreen, Component)
{
    type.Field("stopOverview", &PropertyOverviewScreen::_stopOverview);
    type.Field("nextCamera", &PropertyOverviewScreen::_nextCamera);
    type.Field("showControls", &PropertyOverviewScreen::_showControls);
    type.Field("hideControls", &PropertyOverviewScreen::_hideControls);
}

} // namespace game
