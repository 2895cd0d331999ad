#pragma once

#include "platform/interface/widgets.h"
#include "player/controls/input_manager.h"
#include "player/orders.h"

namespace game
{

class TimeScaleProvider;

/// Moves the player by the fixed stick on its object.
class DovrenJoystickProxy : public Component
{
    REFLECTED(DovrenJoystickProxy)
public:
    static constexpr int Order = OrderOfInput;

    void Init(InputManager& inputManager);
    void AddListeners();
    void RemoveListeners();
    void OnResetInput();

    void WhenEnabled() override { OnResetInput(); }
    void WhenDisabled() override { OnResetInput(); }
    void EachFrame() override;

private:
    Handle<FixedJoystick> _joystick;
    Handle<InputManager> _inputManager;
};

/// Tells the scene where a stick points; nowhere while the game stands still or is away.
class JoystickEventProxy : public Component
{
    REFLECTED(JoystickEventProxy)
public:
    static constexpr int Order = OrderOfInput;

    BoundEvent<Vector2> onHandleDirection;

    void WhenCreated() override;
    void WhenEnabled() override { Release(); }
    void WhenDisabled() override { Release(); }
    void WhenFocusChanged(bool) override { Release(); }
    void WhenPauseChanged(bool) override { Release(); }
    void EachFrame() override { onHandleDirection.Raise(_joystick->direction()); }

private:
    void Release() { onHandleDirection.Raise({}); }

    Handle<FixedJoystick> _joystick;
    Subscriptions _timeScale;
};

/// A stick that is dragged: its first child is the handle.
class Joystick : public Component, public PointerListener
{
    REFLECTED(Joystick)
public:
    static constexpr int Order = OrderOfInput;

    void Init(InputManager& inputManager) { _inputManager = inputManager; }
    /// Share of the radius over which the handle moves.
    float handleRange() const { return _handleRange; }
    void SetHandleRange(float range) { _handleRange = std::abs(range); }
    Vector2 input() const { return _input; }

    void WhenStarted() override;
    void EachFrame() override;
    void OnPointerDown(const Pointer& pointer) override { OnPointerDrag(pointer); }
    void OnPointerDrag(const Pointer& pointer) override;
    void OnPointerUp(const Pointer&) override;

private:
    void HandleInput(float length, Vector2 normalised);

    float _handleRange = 1;
    Handle<InputManager> _inputManager;
    Handle<Element> _background;
    Handle<Element> _handle;
    Vector2 _input;
};

} // namespace game
