#pragma once

#include "platform/data/bound_event.h"
#include "platform/interface/interface.h"

namespace platform
{

/// Raises its event for each click.
class Button : public Component, public PointerListener
{
    REFLECTED(Button)
public:
    void WhenEnabled() override { ShowTint(); }
    void WhenDisabled() override;
    void OnPointerDown(const Pointer&) override;
    void OnPointerUp(const Pointer&) override;
    void OnPointerClick(const Pointer&) override;
    bool interactable() const override { return _interactable; }
    /// A button that does not answer looks faded.
    void SetInteractable(bool interactable);

    BoundEvent<> onClick;

private:
    void ShowTint();
    bool _interactable = true;
    bool _isHeld = false;
};

/// Chooses a number by where its handle lies.
class Slider : public Component, public PointerListener
{
    REFLECTED(Slider)
public:
    void WhenEnabled() override { Show(); }
    void OnPointerDown(const Pointer& pointer) override { OnPointerDrag(pointer); }
    void OnPointerDrag(const Pointer& pointer) override;
    bool Follows(Vector2) const override { return true; }
    bool interactable() const override { return _interactable; }
    void SetInteractable(bool interactable) { _interactable = interactable; }

    float value() const { return _value; }
    /// Keeps it in the range, and whole if asked.
    void SetValue(float value);
    float minValue() const { return _minValue; }
    float maxValue() const { return _maxValue; }
    void SetRange(float min, float max);
    void SetWholeNumbers(bool whole);
    /// 0 to 1.
    float normalizedValue() const { return InverseLerp(_minValue, _maxValue, _value); }

    /// For each real change, whoever made it.
    BoundEvent<float> onValueChanged;

private:
    void Show();
    /// From a share of the way from the left edge to one of the range, or back.
    float Along(float share) const { return _isReversed ? 1 - share : share; }

    float _minValue = 0;
    float _maxValue = 1;
    float _value = 0;
    bool _wholeNumbers = false;
    bool _interactable = true;
    /// The largest value lies on the left.
    bool _isReversed = false;
    /// Reaches from the left edge to the handle.
    Handle<Element> _fill;
    Handle<Element> _handle;
};

/// Goes on and off with each click.
class Toggle : public Component, public PointerListener
{
    REFLECTED(Toggle)
public:
    void WhenEnabled() override { Show(); }
    void OnPointerClick(const Pointer&) override { SetOn(!_isOn); }
    bool interactable() const override { return _interactable; }
    void SetInteractable(bool interactable) { _interactable = interactable; }

    bool isOn() const { return _isOn; }
    void SetOn(bool on);

    /// For each real change, whoever made it.
    BoundEvent<bool> onValueChanged;

private:
    void Show() { SetActive(_mark, _isOn); }

    bool _isOn = false;
    bool _interactable = true;
    /// Seen only while it is on.
    Handle<Object> _mark;
};

/// A stick that stays in its place: its handle follows the finger within the circle.
class FixedJoystick : public Component, public PointerListener
{
    REFLECTED(FixedJoystick)
public:
    void WhenDisabled() override { Reset(); }
    void OnPointerDown(const Pointer& pointer) override { OnPointerDrag(pointer); }
    void OnPointerDrag(const Pointer& pointer) override;
    bool Follows(Vector2) const override { return true; }
    void OnPointerUp(const Pointer&) override { Reset(); }

    /// At most 1 long; zero within the dead zone.
    Vector2 direction() const { return _direction; }
    /// Back to the centre, also while a finger holds it.
    void Reset();

private:
    float _deadZone = 0.1f;
    Handle<Element> _handle;
    Vector2 _direction;
};

} // namespace platform
