#include "player/player_selfie_controller.h"

#include "flow/event_machine.h"
#include "flow/player_handler.h"
#include "flow/player_machine.h"
#include "platform/game.h"
#include "player/input_manager.h"
#include "player/player_walking_camera.h"

namespace game
{

PlayerSelfieController::PlayerSelfieController(PlayerWalkingCamera& playerWalkingCamera, PlayerHandler& playerHandler,
                                               PlayerMachine& playerMachine, EventMachine& eventMachine)
    : _playerWalkingCamera(playerWalkingCamera), _playerMachine(playerMachine), _eventMachine(eventMachine),
      _selfieCamera(playerWalkingCamera.phoneCamera), _inputManager(playerHandler.GetPlayerInputManager())
{
    _selfieCamera->fieldOfView = DefaultFov;
}

void PlayerSelfieController::AddListeners()
{
    _playerMachine.walkingNormalState().OnEnterStateEvent.Add(this, &PlayerSelfieController::OnEnterWalkingMode);
    _playerMachine.walkingSelfieState().OnEnterStateEvent.Add(this, &PlayerSelfieController::OnEnterSelfieMode);
    _eventMachine.OnSelfieCameraToggle.Add(this, &PlayerSelfieController::OnSelfieCameraToggle);
    _eventMachine.OnSelfieCameraZoomChanged.Add(this, &PlayerSelfieController::OnSelfieCameraZoomChanged);
}

void PlayerSelfieController::RemoveListeners()
{
    _playerMachine.walkingNormalState().OnEnterStateEvent.Remove(this, &PlayerSelfieController::OnEnterWalkingMode);
    _playerMachine.walkingSelfieState().OnEnterStateEvent.Remove(this, &PlayerSelfieController::OnEnterSelfieMode);
    _eventMachine.OnSelfieCameraToggle.Remove(this, &PlayerSelfieController::OnSelfieCameraToggle);
    _eventMachine.OnSelfieCameraZoomChanged.Remove(this, &PlayerSelfieController::OnSelfieCameraZoomChanged);
}

void PlayerSelfieController::OnEnterWalkingMode()
{
    SetActive(_playerWalkingCamera.headCamera, true);
    SetActive(_selfieCamera, false);
    _inputManager->SetMovementInversion(false);
}

void PlayerSelfieController::OnEnterSelfieMode()
{
    SetActive(_playerWalkingCamera.headCamera, false);
    SetActive(_selfieCamera, true);
    _inputManager->SetMovementInversion(!_isFrontCameraMode);
}

void PlayerSelfieController::OnSelfieCameraToggle()
{
    _inputManager->SetMovementInversion(_isFrontCameraMode);
    _isFrontCameraMode = !_isFrontCameraMode;
    Object& camera = _selfieCamera->object();
    camera.SetLocalRotation(camera.localRotation() * AngleAxis(180, Vector3::Up));
}

void PlayerSelfieController::OnSelfieCameraZoomChanged(float zoom)
{
    _zoomAnimation.Stop();
    _zoomAnimation = _selfieCamera->game().tweens().Value(
        _selfieCamera->fieldOfView, DefaultFov + ExtraFov * zoom,
        {.duration = ZoomSpeed, .owner = _selfieCamera->life()},
        [camera = _selfieCamera](float value) { camera->fieldOfView = value; });
}

} // namespace game
