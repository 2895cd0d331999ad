#include "player/view/player_walking_camera.h"

#include "flow/player_handler.h"
#include "player/figures/rig_universal.h"

namespace game
{

void PlayerWalkingCamera::Init(PlayerMachine& playerMachine, EventMachine& eventMachine, PlayerHandler& playerHandler,
                               SFXManager& sfxManager, SettingsProvider& settingsProvider, Camera& mainCamera,
                               UIManager& uiManager, const ThirdPersonHandler& thirdPersonHandler)
{
    _playerSelfieController =
        std::make_unique<PlayerSelfieController>(*this, playerHandler, playerMachine, eventMachine);
    cameraFieldOfView->Init(*headCamera);
    cameraLook->Init(*playerHandler.GetPlayerController(), *playerHandler.GetPlayerInputManager(), settingsProvider,
                     object());
    footstepSfxTrigger->Init(sfxManager);
    cameraRayCast->Init(mainCamera, playerMachine, *playerHandler.GetPlayerInputManager(), uiManager,
                        thirdPersonHandler, playerHandler);
    cameraRayCast->grabber().Init(playerHandler, playerMachine);
}

void PlayerWalkingCamera::AddListeners()
{
    cameraLook->Subscribe();
    cameraRayCast->Subscribe();
    cameraRayCast->grabber().AddListeners();
    _playerSelfieController->AddListeners();
}

void PlayerWalkingCamera::RemoveListeners()
{
    if (cameraLook)
        cameraLook->Unsubscribe();
    if (cameraRayCast)
    {
        cameraRayCast->Unsubscribe();
        cameraRayCast->grabber().RemoveListeners();
    }
    _playerSelfieController->RemoveListeners();
}

void PlayerWalkingCamera::UpdateFrame()
{
    if (!activeAndEnabled())
        return;
    cameraLook->UpdateFrame();
    cameraRayCast->UpdateFrame();
}

void PlayerWalkingCamera::LateUpdateFrame()
{
    if (activeAndEnabled())
        cameraLook->LateUpdateFrame();
}

REFLECT(PlayerWalkingCamera, Component)
{
    FIELDS(PlayerWalkingCamera, headCamera, phoneCamera, cameraLook, cameraRayCast, cameraFieldOfView,
           footstepSfxTrigger, selfieRig)
}

} // namespace game
