/*
 * Turns pointer events into clicks, numbers, switches and directions. Slider and Toggle send
 * pointer input through the same setters that other code calls; these drop a value that is already
 * set, then store it, update the look and raise the event last, so listeners find everything in
 * step. Slider and FixedJoystick first bring the pointer from the screen into the element's units.
 * The joystick raises no event: its direction is there to be read until Reset clears it.
 */
#include "platform/interface/widgets.h"

#include <cmath>

namespace platform
{

// ---- Button

void Button::WhenDisabled()
{
    // Otherwise a button disabled under a finger could come back looking pressed.
    _isHeld = false;
    ShowTint();
}

void Button::OnPointerDown(const Pointer&)
{
    _isHeld = true;
    ShowTint();
}

void Button::OnPointerUp(const Pointer&)
{
    _isHeld = false;
    ShowTint();
}

void Button::OnPointerClick(const Pointer&)
{
    // Its own listeners may end it.
    game().interface().OnButton.Raise();
    onClick.Raise();
}

void Button::SetInteractable(bool interactable)
{
    _interactable = interactable;
    ShowTint();
}

void Button::ShowTint()
{
    // Not being interactable outweighs being held.
    if (const Handle<Image> image = object().Find<Image>())
        image->SetTint(!_interactable ? 0.55f : _isHeld ? 0.75f : 1);
}

// ---- Slider

void Slider::OnPointerDrag(const Pointer& pointer)
{
    const Handle<Element> element = object().Find<Element>();
    if (!element || !_interactable)
        return;
    const Placement at = element->placement();
    const Rect rect = at.rect();
    const float share = InverseLerp(rect.x, rect.x + rect.width, at.ToLocal(pointer.position).x);
    // In a reversed slider from 0 to 10, a pointer a quarter of the way from the left gives 0.75
    // and so 7.5.
    SetValue(Lerp(_minValue, _maxValue, Along(share)));
}

void Slider::SetValue(float value)
{
    // When the range is upside down, the lower bound wins.
    value = _minValue <= _maxValue ? Clamp(value, _minValue, _maxValue) : _minValue;
    if (_wholeNumbers)
        value = std::nearbyint(value);
    // Compared after rounding, so dragging within one whole step raises nothing.
    if (value == _value)
        return;
    _value = value;
    Show();
    onValueChanged.Raise(value);
}

void Slider::SetRange(float min, float max)
{
    _minValue = min;
    _maxValue = max;
    SetValue(_value);
    // SetValue returns early if the value still fits, yet its place has moved: 5 lies at 0.5 in 0
    // to 10, but at 0.25 in 0 to 20.
    Show();
}

void Slider::SetWholeNumbers(bool whole)
{
    _wholeNumbers = whole;
    SetValue(_value);
}

void Slider::Show()
{
    const float share = Along(normalizedValue());
    if (_fill)
        _fill->SetAnchors({0, 0}, {share, 1});
    // Equal anchors move the handle without stretching it.
    if (_handle)
        _handle->SetAnchors({share, 0.5f}, {share, 0.5f});
}

// ---- Toggle

void Toggle::SetOn(bool on)
{
    if (on == _isOn)
        return;
    _isOn = on;
    Show();
    onValueChanged.Raise(on);
}

// ---- Joystick

void FixedJoystick::OnPointerDrag(const Pointer& pointer)
{
    const Handle<Element> element = object().Find<Element>();
    if (!element)
        return;
    const Placement at = element->placement();
    const Rect rect = at.rect();
    const float radius = rect.width / 2;
    if (radius <= 0)
        return;
    // Beyond the circle only the direction counts: with a width of 200, a finger 150 units to the
    // right gives 1, and the handle stops at 100.
    const Vector2 input = ClampLength((at.ToLocal(pointer.position) - rect.center()) / radius, 1);
    // The dead zone silences the direction only; the handle still follows small movements.
    _direction = Length(input) > _deadZone ? input : Vector2::Zero;
    if (_handle)
        _handle->SetAnchoredPosition(input * radius);
}

void FixedJoystick::Reset()
{
    _direction = {};
    if (_handle)
        _handle->SetAnchoredPosition({});
}

REFLECT(Button, Component)
{
    FIELDS(Button, onClick)
    type.Field("interactable", &Button::_interactable);
}

REFLECT(Slider, Component)
{
    type.Field("minValue", &Slider::_minValue);
    type.Field("maxValue", &Slider::_maxValue);
    type.Field("wholeNumbers", &Slider::_wholeNumbers);
    type.Field("value", &Slider::_value);
    type.Field("interactable", &Slider::_interactable);
    type.Field("reversed", &Slider::_isReversed);
    type.Field("fill", &Slider::_fill).Optional();
    type.Field("handle", &Slider::_handle).Optional();
    FIELDS(Slider, onValueChanged)
    type.Operation("SetValue", &Slider::SetValue);
}

REFLECT(Toggle, Component)
{
    type.Field("on", &Toggle::_isOn);
    type.Field("interactable", &Toggle::_interactable);
    type.Field("mark", &Toggle::_mark).Optional();
    FIELDS(Toggle, onValueChanged)
}

REFLECT(FixedJoystick, Component)
{
    type.Field("deadZone", &FixedJoystick::_deadZone);
    type.Field("handle", &FixedJoystick::_handle).Optional();
}

} // namespace platform
