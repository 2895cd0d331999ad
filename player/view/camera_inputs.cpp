#include "player/view/camera_inputs.h"

#include "core/helpers/ui_view.h"
#include "platform/game.h"
#include "platform/interface/interface.h"
#include "platform/picture/camera.h"

namespace game
{
namespace
{

/// Of what is missing to the finger's speed, each second.
constexpr float SwipeSmoothing = 25;

} // namespace

// ---- Swipes

void TouchSwipeInput::WhenCreated()
{
    _inputManager = object().parent()->Find<InputManager>();
    _inputManager->onResetInput.Add(this, &TouchSwipeInput::OnResetInput);
}

void TouchSwipeInput::WhenStarted() { game().input().SetMultiTouch(true); }

void TouchSwipeInput::EachFrame()
{
    const float screenHalf = float(game().screen().width()) * 0.5f;
    for (const Touch& touch : game().input().touches())
    {
        const bool isFollowed = touch.fingerId == _cameraControlAreaTouchId;
        switch (touch.phase)
        {
        case TouchPhase::Began:
            if (_cameraControlAreaTouchId == -1 && touch.position.x >= screenHalf &&
                !UIView::IsOverUI(game(), touch.fingerId))
            {
                _cameraControlAreaTouchId = touch.fingerId;
                _myTouch = touch;
            }
            break;
        case TouchPhase::Moved:
            if (isFollowed)
                _myTouch = touch;
            break;
        case TouchPhase::Stationary:
            if (isFollowed || touch.position.x >= screenHalf)
                _myTouch = {};
            break;
        case TouchPhase::Ended:
        case TouchPhase::Canceled:
            if (isFollowed)
            {
                _cameraControlAreaTouchId = -1;
                _myTouch = {};
            }
            break;
        }
    }
    // A long frame gathers more of the same movement.
    const float seconds = game().clock().unscaledFrameTime();
    if (seconds > 0)
        _speed = Lerp(_speed, Vector2{_myTouch.movement.y, _myTouch.movement.x} / seconds, SwipeSmoothing * seconds);
    _inputManager->CameraInput = _speed * seconds;
    _inputManager->CameraTouched =
        _cameraControlAreaTouchId != -1 && _cameraControlAreaTouchId < Interface::FirstLookPointer;
}

void TouchSwipeInput::OnResetInput()
{
    _myTouch = {};
    _speed = {};
    _cameraControlAreaTouchId = -1;
}

// ---- Keys and mouse

void KeyboardInput::EachFrame()
{
    const Input& input = game().input();
    _inputManager->SetMoveInput(input.movementAxes());
    const auto pass = [&](Key key, void (InputManager::*down)(), void (InputManager::*up)()) {
        if (input.Pressed(key))
            (_inputManager.get()->*down)();
        if (input.Released(key))
            (_inputManager.get()->*up)();
    };
    pass(_jump, &InputManager::JumpInputDown, &InputManager::JumpInputUp);
    pass(_crouch, &InputManager::CrouchInputDown, &InputManager::CrouchInputUp);
    pass(_reload, &InputManager::ReloadInputDown, &InputManager::ReloadInputUp);
    pass(_interact, &InputManager::InteractInputDown, &InputManager::InteracInputUp);
    pass(_viewSwitching, &InputManager::ViewSwitcherInputDown, &InputManager::ViewSwitcherInputUp);
}

void MouseCameraInput::WhenCreated()
{
    _inputManager = object().parent()->Find<InputManager>();
    _inputManager->toggleInventoryUI.Add(this, &MouseCameraInput::ToggleLockCursor);
}

void MouseCameraInput::WhenStarted()
{
    _cursorLocked = false;
    ToggleLockCursor();
}

void MouseCameraInput::ToggleLockCursor()
{
    _cursorLocked = !_cursorLocked;
    game().input().LockCursor(_cursorLocked);
}

void MouseCameraInput::EachFrame()
{
    const Input& input = game().input();
    _inputManager->CameraInput = {input.mouseMovement().y, input.mouseMovement().x};
    if (input.Pressed(_ads))
        _inputManager->ADSInputDown();
    if (input.Released(_ads))
        _inputManager->ADSInputUp();
    if (input.Pressed(_fire))
        _inputManager->FireInputDown();
    if (input.Released(_fire))
        _inputManager->FireInputUp();
    if (input.Pressed(_inventory))
        _inputManager->ToggleInventoryUI();
}

REFLECT(TouchSwipeInput, Component) {}

REFLECT(KeyboardInput, Component)
{
    type.Field("jump", &KeyboardInput::_jump);
    type.Field("crouch", &KeyboardInput::_crouch);
    type.Field("reload", &KeyboardInput::_reload);
    type.Field("interact", &KeyboardInput::_interact);
    type.Field("viewSwitching", &KeyboardInput::_viewSwitching);
}

REFLECT(MouseCameraInput, Component)
{
    type.Field("fire", &MouseCameraInput::_fire);
    type.Field("ADS", &MouseCameraInput::_ads);
    type.Field("inventory", &MouseCameraInput::_inventory);
}

} // namespace game
