#pragma once

#include "platform/base/math.h"
#include "platform/data/reflection.h"

#include <bitset>
#include <string>
#include <string_view>
#include <vector>

namespace platform
{

enum class TouchPhase
{
    Began,
    Moved,
    /// In every frame while the finger rests.
    Stationary,
    Ended,
    /// Taken away by the system: nobody lifted the finger.
    Canceled,
};

/// What one finger did since the last frame. Positions are pixels from the lower left.
struct Touch
{
    int fingerId = 0;
    TouchPhase phase = TouchPhase::Began;
    Vector2 position;
    Vector2 movement;
};

ENUMERATION(Key, None, A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z, Digit0, Digit1,
            Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9, Space, Enter, Escape, Tab, Backspace, Up,
            Down, Left, Right, PageUp, PageDown, Shift, Control, Alt, F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
            LeftBracket, RightBracket, MouseLeft, MouseRight, MouseMiddle, WheelUp, WheelDown)

/// Touches, keys and mouse as they stand in this frame. The window tells of them as they come; tests do it by hand.
class Input
{
public:
    /// In the order in which the fingers came down.
    const std::vector<Touch>& touches() const { return _touches; }
    /// Off, only the first finger counts.
    void SetMultiTouch(bool on) { _multiTouch = on; }

    bool Held(Key key) const { return _held[std::size_t(key)]; }
    /// In this frame.
    bool Pressed(Key key) const { return _pressed[std::size_t(key)]; }
    bool Released(Key key) const { return _released[std::size_t(key)]; }
    bool anyPressed() const { return _pressed.any(); }
    // Each -1, 0 or 1: WASD, the arrow keys, both together.

    Vector2 letterAxes() const { return Axes(Key::A, Key::D, Key::S, Key::W); }
    Vector2 arrowAxes() const { return Axes(Key::Left, Key::Right, Key::Down, Key::Up); }
    Vector2 movementAxes() const;
    /// What was written since the last frame, "\b" for each letter taken back and "\n" at its end.
    const std::string& typed() const { return _typed; }
    /// While somebody writes, keys do nothing else: they are up, but for those of the mouse.
    void SetTyping(bool typing) { _isTyping = typing; }

    /// Pixels that the mouse moved since the last frame, up positive.
    Vector2 mouseMovement() const { return _mouseMovement; }
    Vector2 mousePosition() const { return _mousePosition; }
    /// Notches that its wheel turned since the last frame, away from the player and to the right positive.
    Vector2 wheel() const { return _wheel; }

    /// A locked cursor is hidden, stays where it is and only reports its movement.
    void LockCursor(bool locked) { _cursorLocked = locked; }
    bool cursorLocked() const { return _cursorLocked; }

    // ---- Reports, gathered until the next frame

    void FingerDown(int finger, Vector2 position);
    void FingerMoved(int finger, Vector2 position);
    void FingerUp(int finger);
    void KeyDown(Key key);
    void KeyUp(Key key);
    void TextTyped(std::string_view text) { _typing += text; }
    void MouseMoved(Vector2 position, Vector2 movement);
    /// Touchpads send parts of notches. While the cursor is locked, each whole one also taps a key.
    void WheelTurned(Vector2 notches);
    /// Cancels every touch and releases every key.
    void LoseFocus();

    /// Makes the touches and keys of a new frame out of the reports.
    void BeginFrame();
    /// A touch of this frame only, for those who turn other input into touches.
    void AddTouch(const Touch& touch) { _touches.push_back(touch); }

private:
    struct Finger
    {
        int id;
        Vector2 position;
        Vector2 lastPosition;
        bool isNew = true;
        bool isUp = false;
        bool isCanceled = false;
    };
    using Keys = std::bitset<128>;
    Finger* Find(int finger);
    /// One after the other, so that quick notches count.
    void TapNextNotch();
    Vector2 Axes(Key left, Key right, Key down, Key up) const;

    std::vector<Finger> _fingers;
    std::vector<Touch> _touches;
    Keys _held, _pressed, _released, _goingDown, _goingUp;
    std::string _typed;
    std::string _typing;
    bool _isTyping = false;
    Vector2 _mousePosition;
    Vector2 _mouseMovement;
    Vector2 _mouseReport;
    Vector2 _wheel;
    Vector2 _wheelReport;
    /// That have tapped no key yet.
    float _notches = 0;
    bool _multiTouch = true;
    bool _cursorLocked = false;
};

} // namespace platform
