#include "player/view/player_walking_camera.h"

#include "flow/player_handler.h"
#include "player/figures/rig_universal.h"

namespace game
{

void PlayerWalkingCamera::Init(PlayerMachine& playerMachine, EventMachine& eventMachine, PlayerHandler& playerHandler,
                               SFXManager& sfxManager, SettingsProvider& settingsProvider)
{
    _playerSelfieController =
        std::make_unique<PlayerSelfieController>(*this, playerHandler, playerMachine, eventMachine);
    cameraFieldOfView->Init(*headCamera);
    cameraLook->Init(*playerHandler.GetPlayerController(), *playerHandler.GetPlayerInputManager(), settingsProvider,
                     object());
    footstepSfxTrigger->Init(sfxManager);
}

void PlayerWalkingCamera::AddListeners()
{
    cameraLook->Subscribe();
    _playerSelfieController->AddListeners();
}

void PlayerWalkingCamera::RemoveListeners()
{
    if (cameraLook)
        cameraLook->Unsubscribe();
    _playerSelfieController->RemoveListeners();
}

void PlayerWalkingCamera::UpdateFrame()
{
    if (activeAndEnabled())
        cameraLook->UpdateFrame();
}

void PlayerWalkingCamera::LateUpdateFrame()
{
    if (activeAndEnabled())
        cameraLook->LateUpdateFrame();
}

REFLECT(PlayerWalkingCamera, Component)
{
    FIELDS(PlayerWalkingCamera, headCamera, phoneCamera, cameraLook, cameraFieldOfView, footstepSfxTrigger, selfieRig)
}

} // namespace game
