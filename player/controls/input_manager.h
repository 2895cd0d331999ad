#pragma once

#include "core/names.h"
#include "platform/data/bound_event.h"
#include "platform/scene/scene.h"

namespace game
{

/// Where the walking player's controls meet: sources write, the player's parts read and listen.
class InputManager : public Component
{
    REFLECTED(InputManager)
public:
    void WhenFocusChanged(bool) override { ResetInput(); }
    void WhenPauseChanged(bool) override { ResetInput(); }

    // A press or release raises its event first and changes the flag afterwards.

    void TriggerPhoneDown() { Press(onTriggerPhoneDown, TriggerPhone); }
    void TriggerPhoneUp() { Release(onTriggerPhoneUp, TriggerPhone); }
    void JumpInputDown() { Press(onJumpInputDown, Jump); }
    void JumpInputUp() { Release(onJumpInputUp, Jump); }
    void CrouchInputDown() { Press(onCrouchInputDown, Crouch); }
    void CrouchInputUp() { Release(onCrouchInputUp, Crouch); }
    void InteractInputDown() { Press(onInteractInputDown, Interact); }
    void InteracInputUp() { Release(onInteractInputUp, Interact); }
    void EnterVehicleInputDown() { Press(onVehicleEnterInputDown, EnterVehicle); }
    void EnterVehicleInputUp() { Release(onVehicleEnterInputUp, EnterVehicle); }
    void FireInputDown() { Press(onFireInputDown, Fire); }
    void FireInputUp() { Release(onFireInputUp, Fire); }
    void ADSInputDown() { Press(onADSInputDown, Aim); }
    void ADSInputUp() { Release(onADSInputUp, Aim); }
    void ViewSwitcherInputDown() { Press(onViewSwitcherInputDown, ViewSwitched); }
    void ViewSwitcherInputUp() { Release(onViewSwitcherInputUp, ViewSwitched); }
    void ReloadInputDown() { Press(onReloadInputDown, Reload); }
    void ReloadInputUp() { Release(onReloadInputUp, Reload); }
    void ThrowBodyInputDown();
    void ThrowBodyInputUp();
    void ToggleInventoryUI() { toggleInventoryUI.Raise(); }

    /// Lets go of everything, without a release event.
    void ResetInput();

    /// x to the right, y forward, each in -1 to 1.
    Vector2 moveInput() const { return _invertedMovement ? -_movementInput : _movementInput; }
    void SetMoveInput(Vector2 input) { _movementInput = input; }
    void SetMovementInversion(bool inverted) { _invertedMovement = inverted; }
    /// Seconds that the throw control was held at its last release.
    float throwBodyDownDuration() const { return _throwDownDuration; }

    BoundEvent<> onTriggerPhoneDown, onTriggerPhoneUp;
    BoundEvent<> onJumpInputDown, onJumpInputUp;
    BoundEvent<> onCrouchInputDown, onCrouchInputUp;
    BoundEvent<> onInteractInputDown, onInteractInputUp;
    BoundEvent<> onVehicleEnterInputDown, onVehicleEnterInputUp;
    BoundEvent<> onFireInputDown, onFireInputUp;
    BoundEvent<> onADSInputDown, onADSInputUp;
    BoundEvent<> onViewSwitcherInputDown, onViewSwitcherInputUp;
    BoundEvent<> onThrowInputDown, onThrowInputUp;
    BoundEvent<> toggleInventoryUI;
    BoundEvent<> onReloadInputDown, onReloadInputUp;
    BoundEvent<> onResetInput;

    // While the control is held.
    bool TriggerPhone = false;
    bool Jump = false;
    bool Crouch = false;
    bool Interact = false;
    bool ThrowBody = false;
    bool Fire = false;
    bool Aim = false;
    bool Reload = false;
    bool EnterVehicle = false;
    bool ViewSwitched = false;
    /// This frame's turn in pixels: x is the pitch, y the yaw.
    Vector2 CameraInput;
    /// While a finger gives it, not a mouse.
    bool CameraTouched = false;

private:
    static void Press(BoundEvent<>& event, bool& flag);
    static void Release(BoundEvent<>& event, bool& flag);

    float _throwDownStartTime = 0;
    float _throwDownDuration = 0;
    Vector2 _movementInput;
    bool _invertedMovement = false;
};

} // namespace game
