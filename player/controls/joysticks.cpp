/*
 * Feeds stick directions into the game. DovrenJoystickProxy and Joystick write the move input in
 * each frame, zero included, so they overwrite what another source wrote before them.
 * JoystickEventProxy raises an event for the scene instead and sends a zero direction when time is
 * paused or resumed.
 */
#include "player/controls/joysticks.h"

#include "core/start/provider_container.h"
#include "core/time/time_scale_provider.h"

#include <cmath>

namespace game
{

// ---- The fixed stick of the game

void DovrenJoystickProxy::Init(InputManager& inputManager)
{
    _inputManager = inputManager;
    _joystick = object().Find<FixedJoystick>();
}

void DovrenJoystickProxy::AddListeners() { _inputManager->onResetInput.Add(this, &DovrenJoystickProxy::OnResetInput); }

void DovrenJoystickProxy::RemoveListeners()
{
    if (_inputManager)
        _inputManager->onResetInput.Remove(this, &DovrenJoystickProxy::OnResetInput);
}

void DovrenJoystickProxy::OnResetInput()
{
    // WhenEnabled and WhenDisabled also come here, possibly before Init has filled the handles.
    if (!_inputManager)
        return;
    // The stick must be reset too, or the next EachFrame would write its old direction back.
    _joystick->Reset();
    _inputManager->SetMoveInput({});
}

void DovrenJoystickProxy::EachFrame()
{
    if (_inputManager)
        _inputManager->SetMoveInput(_joystick->direction());
}

// ---- A stick that the scene listens to

void JoystickEventProxy::WhenCreated()
{
    if (const Handle<ProviderContainer> container = ProviderContainer::Instance)
    {
        _timeScale.Add(container->timeScaleProvider().OnPauseEvent, this, &JoystickEventProxy::Release);
        _timeScale.Add(container->timeScaleProvider().OnPlayEvent, this, &JoystickEventProxy::Release);
    }
}

// ---- A stick that is dragged

void Joystick::WhenStarted()
{
    constexpr Vector2 Middle{0.5f, 0.5f};
    _background = object().Find<Element>();
    _handle = object().child(0).Find<Element>();
    // Data fills the field directly and passes by the setter, so this run takes the absolute
    // value: -0.5 becomes 0.5.
    SetHandleRange(_handleRange);
    _background->SetPivot(Middle);
    _handle->SetAnchors(Middle, Middle);
    _handle->SetPivot(Middle);
    _handle->SetAnchoredPosition({});
}

void Joystick::OnPointerDrag(const Pointer& pointer)
{
    const Placement at = _background->placement();
    const Vector2 radius = at.size / 2;
    const Vector2 offset = at.ToLocal(pointer.position);
    // In shares of the radius: with a size of 200 by 200, an offset of (150, 0) gives (1.5, 0),
    // which HandleInput cuts to (1, 0). An offset of (30, 40) gives (0.3, 0.4) and stays, so a
    // short drag means a slower walk.
    _input = {offset.x / radius.x, offset.y / radius.y};
    HandleInput(Length(_input), Normalized(_input));
    // Uses the limited input, so the handle stays within its range even when the pointer leaves
    // the background.
    _handle->SetAnchoredPosition(Vector2{_input.x * radius.x, _input.y * radius.y} * _handleRange);
}

void Joystick::HandleInput(float length, Vector2 normalised)
{
    if (length > 1)
        _input = normalised;
}

void Joystick::OnPointerUp(const Pointer&)
{
    _input = {};
    _handle->SetAnchoredPosition({});
}

void Joystick::EachFrame()
{
    if (_inputManager)
        _inputManager->SetMoveInput(_input);
}

REFLECT(DovrenJoystickProxy, Component) {}

REFLECT(JoystickEventProxy, Component)
{
    type.Field("joystick", &JoystickEventProxy::_joystick);
    FIELDS(JoystickEventProxy, onHandleDirection)
}

REFLECT(Joystick, Component) { type.Field("handleRange", &Joystick::_handleRange); }

} // namespace game
