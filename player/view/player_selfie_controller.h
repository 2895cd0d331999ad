#pragma once

#include "core/names.h"
#include "platform/base/tweens.h"
#include "platform/picture/camera.h"

namespace game
{

class EventMachine;
class InputManager;
class PlayerHandler;
class PlayerMachine;
class PlayerWalkingCamera;

/// Changes between the player's own eyes and his phone's camera.
class PlayerSelfieController
{
public:
    PlayerSelfieController(PlayerWalkingCamera& playerWalkingCamera, PlayerHandler& playerHandler,
                           PlayerMachine& playerMachine, EventMachine& eventMachine);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    /// Degrees; the zoom takes all of the extra ones.
    static constexpr float DefaultFov = 105;
    static constexpr float ExtraFov = -80;
    static constexpr float ZoomSpeed = 0.3f;

    void OnEnterWalkingMode();
    void OnEnterSelfieMode();
    void OnSelfieCameraToggle();
    void OnSelfieCameraZoomChanged(float zoom);

    PlayerWalkingCamera& _playerWalkingCamera;
    PlayerMachine& _playerMachine;
    EventMachine& _eventMachine;
    Handle<VirtualCamera> _selfieCamera;
    PlayerHandler& _playerHandler;
    Handle<InputManager> _inputManager;
    Tween _zoomAnimation;
    bool _isFrontCameraMode = false;
    Subscriptions _listeners;
};

} // namespace game
