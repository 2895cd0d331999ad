#pragma once

#include "platform/interface/input.h"
#include "player/controls/input_manager.h"
#include "player/orders.h"

#include <optional>

namespace game
{

/// Turns the view by swipes that begin on the right half of the screen, off the controls. Stands below its input.
class TouchSwipeInput : public Component
{
    REFLECTED(TouchSwipeInput)
public:
    static constexpr int Order = OrderOfInput;

    void WhenCreated() override;
    void WhenEnabled() override { OnResetInput(); }
    void WhenDisabled() override { OnResetInput(); }
    void WhenStarted() override;
    void EachFrame() override;

private:
    void OnResetInput();

    /// Smoothed, in pixels a second: x is up.
    Vector2 _speed;
    Touch _myTouch;
    int _cameraControlAreaTouchId = -1;
    Handle<InputManager> _inputManager;
};

/// Keys for a scene without on-screen controls.
class KeyboardInput : public Component
{
    REFLECTED(KeyboardInput)
public:
    static constexpr int Order = OrderOfInput;

    void WhenCreated() override { _inputManager = object().parent()->Find<InputManager>(); }
    void EachFrame() override;

private:
    Key _jump = Key::Space;
    Key _crouch = Key::C;
    Key _reload = Key::R;
    Key _interact = Key::E;
    Key _viewSwitching = Key::V;
    Handle<InputManager> _inputManager;
};

/// The mouse for a scene without on-screen controls.
class MouseCameraInput : public Component
{
    REFLECTED(MouseCameraInput)
public:
    static constexpr int Order = OrderOfInput;

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void ToggleLockCursor();

private:
    Key _fire = Key::MouseLeft;
    Key _ads = Key::MouseRight;
    Key _inventory = Key::Tab;
    Handle<InputManager> _inputManager;
    bool _cursorLocked = false;
};

} // namespace game
