#pragma once

#include "platform/data/assets.h"
#include "platform/interface/input.h"
#include "platform/scene/scene.h"

#include <string>
#include <vector>

namespace platform
{

class Element;

/// A key or mouse button that presses a control of the screen, by the name of its object.
struct KeyControl
{
    REFLECTED(KeyControl)
    Key key = Key::None;
    std::string control;
};

/// How keyboard and mouse work the controls that the game has for fingers.
class DesktopTable : public Asset
{
    REFLECTED(DesktopTable)
public:
    std::vector<KeyControl> controls;
    /// Sticks that the movement keys push; the first that can be touched.
    std::vector<std::string> sticks;
    /// The same for the arrow keys, which push the first stick while there is none of these.
    std::vector<std::string> secondSticks;
    /// While held, the mouse is a finger even where a stick can be touched.
    Key freeCursor = Key::Alt;
    /// Pixels of a finger's movement for each of the mouse's.
    float lookScale = 1;
};

/// Presses, pushes and swipes in place of fingers. The game knows only fingers.
class DesktopControls : public Component
{
    REFLECTED(DesktopControls)
public:
    /// Before everybody who reads the touches.
    static constexpr int Order = -1000;

    void SetTable(const DesktopTable& table) { _table = &table; }
    void WhenDisabled() override;
    void WhenFocusChanged(bool) override { LetGo(); }
    void EachInput() override;

private:
    /// Of everything that keys hold, without a click.
    void LetGo();
    const Element* FindStick(const std::vector<std::string>& names) const;
    void Push(int pointer, const Element* stick, Vector2 direction);
    void Look(Vector2 movement);

    const DesktopTable* _table = nullptr;
    /// By the keys' two pointers for sticks.
    bool _isPushing[2] = {};
    bool _isLooking = false;
    int _lookPointer = 0;
};

} // namespace platform
