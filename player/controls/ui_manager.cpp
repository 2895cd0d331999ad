#include "player/controls/ui_manager.h"

#include "flow/inventory/inventory_display.h"

namespace game
{

void UIManager::Init(InputManager& inputManager, CameraLook& cameraLook, InventoryMachine& inventoryMachine)
{
    for (const Handle<AbstractActionButton>& button : buttons)
        button->Init(inputManager);
    joystick->Init(inputManager);
    inventoryDisplay->Init(inputManager, cameraLook, inventoryMachine);
    inventoryDisplay->SetEnabled(true);
}

void UIManager::Subscribe()
{
    for (const Handle<AbstractActionButton>& button : buttons)
        button->Subscribe();
    joystick->AddListeners();
}

void UIManager::Unsubscribe()
{
    for (const Handle<AbstractActionButton>& button : buttons)
    {
        if (button)
            button->Unsubscribe();
    }
    if (joystick)
        joystick->RemoveListeners();
}

REFLECT(UIManager, Component) { FIELDS(UIManager, joystick, buttons, inventoryDisplay) }

} // namespace game
