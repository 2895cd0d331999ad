#include "player/view/player_selfie_controller.h"

#include "flow/event_machine.h"
#include "flow/machines/player_machine.h"
#include "flow/player_handler.h"
#include "platform/game.h"
#include "player/controls/input_manager.h"
#include "player/figures/rig_universal.h"
#include "player/movement/crouching.h"
#include "player/view/player_walking_camera.h"
#include "player/weapons/arms_motion.h"

namespace game
{

PlayerSelfieController::PlayerSelfieController(PlayerWalkingCamera& playerWalkingCamera, PlayerHandler& playerHandler,
                                               PlayerMachine& playerMachine, EventMachine& eventMachine)
    : _playerWalkingCamera(playerWalkingCamera), _playerMachine(playerMachine), _eventMachine(eventMachine),
      _selfieCamera(playerWalkingCamera.phoneCamera), _playerHandler(playerHandler),
      _inputManager(playerHandler.GetPlayerInputManager())
{
    _selfieCamera->fieldOfView = DefaultFov;
}

void PlayerSelfieController::AddListeners()
{
    _listeners.Add(_playerMachine.walkingNormalState().OnEnterStateEvent, this,
                   &PlayerSelfieController::OnEnterWalkingMode);
    _listeners.Add(_playerMachine.walkingSelfieState().OnEnterStateEvent, this,
                   &PlayerSelfieController::OnEnterSelfieMode);
    _listeners.Add(_eventMachine.OnSelfieCameraToggle, this, &PlayerSelfieController::OnSelfieCameraToggle);
    _listeners.Add(_eventMachine.OnSelfieCameraZoomChanged, this, &PlayerSelfieController::OnSelfieCameraZoomChanged);
}

void PlayerSelfieController::OnEnterWalkingMode()
{
    SetActive(_playerWalkingCamera.headCamera, true);
    SetActive(_playerWalkingCamera.firstPersonItemHeadbob, true);
    SetActive(_selfieCamera, false);
    _playerWalkingCamera.cameraRayCast->Activate();
    _inputManager->SetMovementInversion(false);
    _playerHandler.UnRigActor();
}

void PlayerSelfieController::OnEnterSelfieMode()
{
    SetActive(_playerWalkingCamera.headCamera, false);
    SetActive(_playerWalkingCamera.firstPersonItemHeadbob, false);
    SetActive(_selfieCamera, true);
    _playerWalkingCamera.cameraRayCast->Deactivate();
    // The phone would look at his belt.
    _playerHandler.GetPlayerController()->crouching->Crouch(false);
    _inputManager->SetMovementInversion(!_isFrontCameraMode);
    _playerHandler.RigActor(_playerWalkingCamera.selfieRig);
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
    _zoomAnimation =
        _selfieCamera->game().tweens().Value(_selfieCamera->fieldOfView, DefaultFov + ExtraFov * zoom,
                                             {.duration = ZoomSpeed, .owner = _selfieCamera->life()},
                                             [camera = _selfieCamera](float value) { camera->fieldOfView = value; });
}

} // namespace game
