/*
 * Ties a control's UIButton to the player's input and registers the button types for reflection.
 */
#include "player/controls/action_buttons.h"

namespace game
{

void AbstractActionButton::Init(game::InputManager& inputManager)
{
    InputManager = inputManager;
    Button = object().Find<UIButton>();
}

void InventoryButton::Subscribe()
{
    Button->OnButtonDown.Add(InputManager.get(), &game::InputManager::ToggleInventoryUI);
}

void InventoryButton::Unsubscribe()
{
    // Either handle may be empty here, before Init for instance, and then there is nothing to take
    // off.
    if (Button && InputManager)
        Button->OnButtonDown.Remove(InputManager.get(), &game::InputManager::ToggleInventoryUI);
}

REFLECT(AbstractActionButton, Component) {}
// The reflected base is AbstractActionButton; the ActionButton template that lies between them in
// C++ is not registered here.
REFLECT(ADSButton, AbstractActionButton) {}
REFLECT(CrouchButton, AbstractActionButton) {}
REFLECT(FireButton, AbstractActionButton) {}
REFLECT(InteractButton, AbstractActionButton) {}
REFLECT(InventoryButton, AbstractActionButton) {}
REFLECT(JumpButton, AbstractActionButton) {}
REFLECT(PhoneButton, AbstractActionButton) {}
REFLECT(ReloadButton, AbstractActionButton) {}
REFLECT(ThrowButton, AbstractActionButton) {}
REFLECT(VehicleEnterButton, AbstractActionButton) {}
REFLECT(ViewSwitcherButton, AbstractActionButton) {}

} // namespace game
