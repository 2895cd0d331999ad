#include "platform/interface/desktop_controls.h"

#include "platform/game.h"
#include "platform/interface/interface.h"
#include "platform/picture/camera.h"

#include <bitset>

namespace platform
{
namespace
{

constexpr int MouseFinger = 0;
constexpr int KeyCount = int(Key::MouseMiddle) + 1;
/// Pointers of keys, apart from those of fingers.
constexpr int FirstKeyPointer = 500;
constexpr int FirstStickPointer = FirstKeyPointer - 2;

} // namespace

void DesktopControls::LetGo()
{
    if (!_table)
        return;
    for (const KeyControl& control : _table->controls)
        game().interface().PointerUp(FirstKeyPointer + int(control.key), false);
    Push(0, nullptr, {});
    Push(1, nullptr, {});
}

const Element* DesktopControls::FindStick(const std::vector<std::string>& names) const
{
    for (const std::string& name : names)
    {
        if (const Element* const stick = game().interface().FindTouchable(name))
            return stick;
    }
    return nullptr;
}

void DesktopControls::WhenDisabled()
{
    LetGo();
    game().input().LockCursor(false);
}

void DesktopControls::EachInput()
{
    if (!_table)
        return;
    Input& input = game().input();
    Interface& interface = game().interface();

    const Element* const stick = FindStick(_table->sticks);
    const Element* const second = FindStick(_table->secondSticks);
    const bool isLocked = stick && !input.Held(_table->freeCursor);
    input.LockCursor(isLocked);

    // Of several controls a key presses the first that can be touched, since that may bring out the next.
    std::bitset<KeyCount> taken;
    for (const KeyControl& control : _table->controls)
    {
        const int pointer = FirstKeyPointer + int(control.key);
        const bool isMouse = control.key >= Key::MouseLeft;
        const Element* const element = input.Pressed(control.key) && (isLocked || !isMouse) && !taken[int(control.key)]
                                           ? interface.FindTouchable(control.control)
                                           : nullptr;
        if (element)
        {
            taken.set(int(control.key));
            interface.PointerDown(pointer, element->placement().center());
        }
        if (input.Released(control.key))
            interface.PointerUp(pointer);
    }
    Push(0, stick, second ? input.letterAxes() : input.movementAxes());
    Push(1, second, input.arrowAxes());

    if (input.Pressed(Key::MouseLeft) && !isLocked)
        input.FingerDown(MouseFinger, input.mousePosition());
    input.FingerMoved(MouseFinger, input.mousePosition());
    if (input.Released(Key::MouseLeft))
        input.FingerUp(MouseFinger);
    Look(isLocked ? input.mouseMovement() * _table->lookScale : Vector2::Zero);
}

void DesktopControls::Push(int pointer, const Element* stick, Vector2 direction)
{
    Interface& interface = game().interface();
    const int id = FirstStickPointer + pointer;
    const bool pushes = stick && (direction.x != 0 || direction.y != 0);
    if (pushes)
    {
        const Placement at = stick->placement();
        if (!_isPushing[pointer])
            interface.PointerDown(id, at.center());
        interface.PointerMoved(id, at.center() + Normalized(direction) * (at.size.x / 2 * Length(at.xAxis)));
    }
    else if (_isPushing[pointer])
    {
        interface.PointerUp(id);
    }
    _isPushing[pointer] = pushes;
}

void DesktopControls::Look(Vector2 movement)
{
    // A new touch for each frame: one long touch would end with the first reset of the input.
    const Vector2 position{float(game().screen().width()) * 0.75f, float(game().screen().height()) * 0.5f};
    if (_isLooking)
        game().input().AddTouch({_lookPointer, TouchPhase::Ended, position, {}});
    _isLooking = movement.x != 0 || movement.y != 0;
    if (_isLooking)
    {
        _lookPointer = _lookPointer == Interface::FirstLookPointer ? _lookPointer + 1 : Interface::FirstLookPointer;
        game().input().AddTouch({_lookPointer, TouchPhase::Began, position, movement});
    }
}

REFLECT_FIELDS(KeyControl, key, control)

REFLECT(DesktopTable, Asset) { FIELDS(DesktopTable, controls, sticks, secondSticks, freeCursor, lookScale) }

REFLECT(DesktopControls, Component) {}

} // namespace platform
