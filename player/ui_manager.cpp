#include "player/ui_manager.h"

namespace game
{

void UIManager::Init(InputManager& inputManager)
{
    for (const Handle<AbstractActionButton>& button : buttons)
        button->Init(inputManager);
    joystick->Init(inputManager);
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

REFLECT(UIManager, Component)
{
    FIELDS(UIManager, joystick, buttons)
}

} // namespace game
