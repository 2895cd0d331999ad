#pragma once

#include "player/controls/action_buttons.h"
#include "player/controls/joysticks.h"

#include <vector>

namespace game
{

class CameraLook;
class InventoryDisplay;
class InventoryMachine;

/// The controls of the player on foot.
class UIManager : public Component
{
    REFLECTED(UIManager)
public:
    void Init(InputManager& inputManager, CameraLook& cameraLook, InventoryMachine& inventoryMachine);
    void Subscribe();
    void Unsubscribe();

    Handle<DovrenJoystickProxy> joystick;
    std::vector<Handle<AbstractActionButton>> buttons;
    Handle<InventoryDisplay> inventoryDisplay;
};

} // namespace game
