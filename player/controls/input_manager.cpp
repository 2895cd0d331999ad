/*
 * Turns presses and releases of the player's controls into events and held flags, which other
 * parts listen to or read. Throwing is also timed, and a reset clears held state before it tells
 * its listeners.
 */
#include "player/controls/input_manager.h"

#include "platform/game.h"

namespace game
{

void InputManager::Press(BoundEvent<>& event, bool& flag)
{
    // A listener that reads the flag during this event still finds the value from before the
    // press.
    event.Raise();
    flag = true;
}

void InputManager::Release(BoundEvent<>& event, bool& flag)
{
    event.Raise();
    flag = false;
}

void InputManager::ThrowBodyInputDown()
{
    _throwDownStartTime = game().clock().time();
    Press(onThrowInputDown, ThrowBody);
}

void InputManager::ThrowBodyInputUp()
{
    // Set before the release event, so its listeners can already read the new duration: pressed at
    // 10.0 and released at 10.75 gives 0.75.
    _throwDownDuration = game().clock().time() - _throwDownStartTime;
    Release(onThrowInputUp, ThrowBody);
}

void InputManager::ResetInput()
{
    EnterVehicle = TriggerPhone = Jump = Crouch = Interact = ThrowBody = Fire = Aim = Reload = CameraTouched = false;
    CameraInput = {};
    _movementInput = {};
    // Comes last, so listeners find the fields cleared and can let go of their own state, as
    // DovrenJoystickProxy does with its stick.
    onResetInput.Raise();
}

REFLECT(InputManager, Component)
{
    FIELDS(InputManager, onTriggerPhoneDown, onTriggerPhoneUp, onJumpInputDown, onJumpInputUp, onCrouchInputDown,
           onCrouchInputUp, onInteractInputDown, onInteractInputUp, onVehicleEnterInputDown, onVehicleEnterInputUp,
           onFireInputDown, onFireInputUp, onADSInputDown, onADSInputUp, onViewSwitcherInputDown, onViewSwitcherInputUp,
           onThrowInputDown, onThrowInputUp, toggleInventoryUI, onReloadInputDown, onReloadInputUp, onResetInput)
    type.Operation("JumpInputDown", &InputManager::JumpInputDown);
    type.Operation("JumpInputUp", &InputManager::JumpInputUp);
    type.Operation("CrouchInputDown", &InputManager::CrouchInputDown);
    type.Operation("CrouchInputUp", &InputManager::CrouchInputUp);
    type.Operation("SetMovementInversion", &InputManager::SetMovementInversion);
    type.Operation("ResetInput", &InputManager::ResetInput);
}

} // namespace game
