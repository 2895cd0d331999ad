#pragma once

#include "player/action_buttons.h"
#include "player/joysticks.h"

#include <vector>

namespace game
{

/// The controls of the player on foot.
class UIManager : public Component
{
    REFLECTED(UIManager)
public:
    void Init(InputManager& inputManager);
    void Subscribe();
    void Unsubscribe();

    Handle<DovrenJoystickProxy> joystick;
    std::vector<Handle<AbstractActionButton>> buttons;
};

} // namespace game
