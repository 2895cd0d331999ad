#include "player/view/player_walking_camera.h"

#include "flow/player_handler.h"
#include "player/figures/rig_universal.h"
#include "player/weapons/aim_assist.h"
#include "player/weapons/arms_motion.h"
#include "player/weapons/item_manager.h"

namespace game
{

void PlayerWalkingCamera::Init(PlayerMachine& playerMachine, EventMachine& eventMachine, PlayerHandler& playerHandler,
                               SFXManager& sfxManager, SettingsProvider& settingsProvider, Camera& mainCamera,
                               UIManager& uiManager, DamageHandler& damageHandler, EffectsHandler& effectsHandler,
                               InventoryObject& inventoryObject, InventoryLoader& inventoryLoader,
                               RentProvider& rentProvider, const ThirdPersonHandler& thirdPersonHandler)
{
    _playerSelfieController =
        std::make_unique<PlayerSelfieController>(*this, playerHandler, playerMachine, eventMachine);
    cameraFieldOfView->Init(*headCamera);
    cameraLook->Init(*playerHandler.GetPlayerController(), *playerHandler.GetPlayerInputManager(), settingsProvider,
                     object(), thirdPersonHandler);
    footstepSfxTrigger->Init(sfxManager);
    cameraRayCast->Init(mainCamera, playerMachine, *playerHandler.GetPlayerInputManager(), uiManager, rentProvider,
                        thirdPersonHandler, playerHandler);
    cameraAimAssist->Init(*playerHandler.GetPlayerInputManager());
    itemManager->Init(*this, playerHandler, uiManager, damageHandler, effectsHandler, inventoryObject, inventoryLoader,
                      playerHandler.GetPlayerThirdPersonController());
    cameraRayCast->grabber().Init(playerHandler, playerMachine);
}

void PlayerWalkingCamera::AddListeners()
{
    cameraRayCast->Subscribe();
    itemManager->Subscribe();
    cameraLook->Subscribe();
    cameraRayCast->grabber().AddListeners();
    _playerSelfieController->AddListeners();
}

void PlayerWalkingCamera::RemoveListeners()
{
    if (itemManager)
        itemManager->Unsubscribe();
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
    cameraRayCast->UpdateFrame();
    itemManager->UpdateFrame();
    cameraLook->UpdateFrame();
}

void PlayerWalkingCamera::LateUpdateFrame()
{
    if (activeAndEnabled())
        cameraLook->LateUpdateFrame();
}

REFLECT(PlayerWalkingCamera, Component)
{
    FIELDS(PlayerWalkingCamera, headCamera, phoneCamera, cameraLook, cameraRayCast, cameraFieldOfView, cameraAimAssist,
           firstPersonItemHeadbob, itemManager, footstepSfxTrigger, selfieRig)
}

} // namespace game
