#pragma once

#include "platform/data/assets.h"
#include "platform/interface/input.h"
#include "platform/scene/scene.h"

#include <array>
#include <functional>
#include <string>
#include <vector>

namespace platform
{

class Element;
class Sprite;
struct ControlHint;

/// A key or mouse button that presses a control of the screen, by the name of its object.
struct KeyControl
{
    REFLECTED(KeyControl)
    Key key = Key::None;
    std::string control;
};

/// How a key is called on the controls that it presses; others go by their own names.
struct KeyLabel
{
    REFLECTED(KeyLabel)
    Key key = Key::None;
    std::string text;
    /// In place of the text.
    const Sprite* sprite = nullptr;
};

/// A stick that keys push, and what it does, which the legend shows.
struct KeyStick
{
    REFLECTED(KeyStick)
    std::string control;
    const Sprite* icon = nullptr;
    /// While there is a second stick.
    const Sprite* iconBesideSecond = nullptr;
};

/// How keyboard and mouse work the controls that the game has for fingers.
class DesktopTable : public Asset
{
    REFLECTED(DesktopTable)
public:
    /// Of several controls a key presses the first in this list that can be touched.
    std::vector<KeyControl> controls;
    std::vector<KeyLabel> labels;
    /// Sticks that the movement keys push; the first that can be touched.
    std::vector<KeyStick> sticks;
    /// The same for the arrow keys, which push the first stick while there is none of these.
    std::vector<KeyStick> secondSticks;
    /// The keys that push them, as the legend names them.
    std::vector<Key> sticksKeys;
    std::string secondSticksLabel;
    /// While one of these can be touched, the mouse is a finger: what they belong to is worked by hand.
    std::vector<std::string> cursorControls;
    /// These free the mouse, too, but what they belong to is also worked by numbers.
    std::vector<std::string> listControls;
    /// People click through these, and then once more: right afterwards a click does nothing.
    std::vector<std::string> talkControls;
    /// While held, the mouse is a finger even where a stick can be touched; after a tap it is one until the next key.
    Key freeCursor = Key::Alt;
    /// Buttons that get no number key, even while theirs presses another.
    std::vector<std::string> numberless;
    // Nobody needs to see these while keys and mouse steer. Their keys stand with their icons in a legend, or by the
    // crosshair for what belongs to the thing that the player looks at.

    std::vector<std::string> thumbControls;
    std::vector<std::string> momentControls;
    /// Pixels of a finger's movement for each of the mouse's.
    float lookScale = 1;
};

/// Presses, pushes and swipes in place of fingers, and shows which key presses what. The game knows only fingers.
class DesktopControls : public Component
{
    REFLECTED(DesktopControls)
public:
    /// Before everybody who reads the touches.
    static constexpr int Order = -1000;

    void SetTable(const DesktopTable& table);
    /// What stands on the keys of the player's keyboard. Without it they are named after the American one.
    void SetKeyNames(std::function<std::string(Key)> nameOf) { _nameOf = std::move(nameOf); }
    void WhenDisabled() override;
    void WhenFocusChanged(bool) override;
    void EachInput() override;

private:
    static constexpr int KeyCount = int(Key::WheelDown) + 1;

    /// Of everything that keys hold, without a click.
    void LetGo();
    Element* FindFirst(const std::vector<std::string>& names) const;
    /// The first that can be touched.
    struct Stick
    {
        Element* element = nullptr;
        const KeyStick* description = nullptr;
    };
    Stick FindFirst(const std::vector<KeyStick>& sticks) const;
    /// A finger steers from its first touch to the next key or movement of the mouse.
    void FollowHands();
    bool IsCursorFreed();
    /// Finds out what each key presses now.
    void Assign(const Stick& stick, const Stick& second, bool isLocked, bool numbers);
    /// Number keys press the buttons that have no key of their own, from the top left on.
    void AssignNumbers();
    void Assign(Key key, Element& control);
    std::string NameOn(Key key) const;
    void Push(int pointer, const Element* stick, Vector2 direction);
    void Look(Vector2 movement);

    const DesktopTable* _table = nullptr;
    std::function<std::string(Key)> _nameOf;
    /// Of thumb and moment, in order.
    std::vector<std::string> _leftOut;
    bool _isByFinger = false;
    /// The key that frees the cursor, and no other since.
    bool _isTapped = false;
    std::array<Handle<Element>, KeyCount> _pressed;
    // Seconds of real time.

    double _nextAssignment = 0;
    double _nextClick = 0;
    /// Of the press of that key, if it is to be a tap.
    double _tapEnd = 0;
    // Of the last assignment; kept for their memory.
    std::vector<Element*> _touchable;
    std::vector<ControlHint> _hints;
    bool _isLooking = false;
    int _lookPointer = 0;
};

} // namespace platform
