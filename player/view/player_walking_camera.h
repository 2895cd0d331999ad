#pragma once

#include "flow/updatable.h"
#include "player/interaction/camera_ray_cast.h"
#include "player/sfx_manager.h"
#include "player/view/camera_look.h"
#include "player/view/field_of_view.h"
#include "player/view/player_selfie_controller.h"

#include <memory>

namespace game
{

class AimAssist;
class DamageHandler;
class EffectsHandler;
class FirstPersonItemHeadbob;
class InventoryLoader;
class InventoryObject;
class ItemManager;
class RentProvider;
class RigUniversal;

/// The root of what the walking player sees with: his eyes, his phone's camera, and what turns them.
class PlayerWalkingCamera : public Component, public IUpdatable, public ILateUpdatable
{
    REFLECTED(PlayerWalkingCamera)
public:
    void Init(PlayerMachine& playerMachine, EventMachine& eventMachine, PlayerHandler& playerHandler,
              SFXManager& sfxManager, SettingsProvider& settingsProvider, Camera& mainCamera, UIManager& uiManager,
              DamageHandler& damageHandler, EffectsHandler& effectsHandler, InventoryObject& inventoryObject,
              InventoryLoader& inventoryLoader, RentProvider& rentProvider,
              const ThirdPersonHandler& thirdPersonHandler);
    void AddListeners();
    void RemoveListeners();
    void UpdateFrame() override;
    void LateUpdateFrame() override;

    Handle<VirtualCamera> headCamera;
    Handle<VirtualCamera> phoneCamera;
    Handle<CameraLook> cameraLook;
    Handle<CameraRayCast> cameraRayCast;
    Handle<FieldOfView> cameraFieldOfView;
    Handle<AimAssist> cameraAimAssist;
    /// The arms, with all that they hold.
    Handle<FirstPersonItemHeadbob> firstPersonItemHeadbob;
    Handle<ItemManager> itemManager;
    Handle<FootstepSFXTrigger> footstepSfxTrigger;
    /// How he holds his phone up.
    Handle<RigUniversal> selfieRig;

private:
    std::unique_ptr<PlayerSelfieController> _playerSelfieController;
};

} // namespace game
