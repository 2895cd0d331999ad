/*
 * Connects on-screen buttons with methods of InputManager. Init has to run first, since it fills
 * the two handles that Subscribe uses unchecked; Unsubscribe then takes off the same pairs of
 * object and method. ActionButton gets its press and release methods as template arguments, so a
 * new control needs little more than a type that names two methods. Both have the same signature,
 * so swapping them still compiles.
 */
#pragma once

#include "player/controls/input_manager.h"
#include "player/controls/ui_button.h"

namespace game
{

/// Passes the presses of the button on its object on to the player's input, between Subscribe and Unsubscribe.
class AbstractActionButton : public Component
{
    REFLECTED(AbstractActionButton)
public:
    void Init(InputManager& inputManager);
    virtual void Subscribe() = 0;
    virtual void Unsubscribe() = 0;

protected:
    Handle<UIButton> Button;
    Handle<game::InputManager> InputManager;
};

/// Presses and releases one action.
template <auto Down, auto Up>
class ActionButton : public AbstractActionButton
{
public:
    void Subscribe() override
    {
        // The target is the input manager itself, so a press goes straight to its method and no
        // code of this class runs in between.
        Button->OnButtonDown.Add(InputManager.get(), Down);
        Button->OnButtonUp.Add(InputManager.get(), Up);
    }
    void Unsubscribe() override
    {
        // Unlike Subscribe this checks both handles, so it can be called before Init or when one
        // of them has become empty.
        if (!Button || !InputManager)
            return;
        Button->OnButtonDown.Remove(InputManager.get(), Down);
        Button->OnButtonUp.Remove(InputManager.get(), Up);
    }
};

class ADSButton : public ActionButton<&InputManager::ADSInputDown, &InputManager::ADSInputUp>
{
    REFLECTED(ADSButton)
};

class CrouchButton : public ActionButton<&InputManager::CrouchInputDown, &InputManager::CrouchInputUp>
{
    REFLECTED(CrouchButton)
};

class FireButton : public ActionButton<&InputManager::FireInputDown, &InputManager::FireInputUp>
{
    REFLECTED(FireButton)
};

class InteractButton : public ActionButton<&InputManager::InteractInputDown, &InputManager::InteracInputUp>
{
    REFLECTED(InteractButton)
};

// Derives from the abstract class directly because a toggle acts on the press alone and has no
// release to pass on.
class InventoryButton : public AbstractActionButton
{
    REFLECTED(InventoryButton)
public:
    void Subscribe() override;
    void Unsubscribe() override;
};

class JumpButton : public ActionButton<&InputManager::JumpInputDown, &InputManager::JumpInputUp>
{
    REFLECTED(JumpButton)
};

class PhoneButton : public ActionButton<&InputManager::TriggerPhoneDown, &InputManager::TriggerPhoneUp>
{
    REFLECTED(PhoneButton)
};

class ReloadButton : public ActionButton<&InputManager::ReloadInputDown, &InputManager::ReloadInputUp>
{
    REFLECTED(ReloadButton)
};

class ThrowButton : public ActionButton<&InputManager::ThrowBodyInputDown, &InputManager::ThrowBodyInputUp>
{
    REFLECTED(ThrowButton)
};

class VehicleEnterButton : public ActionButton<&InputManager::EnterVehicleInputDown, &InputManager::EnterVehicleInputUp>
{
    REFLECTED(VehicleEnterButton)
};

class ViewSwitcherButton : public ActionButton<&InputManager::ViewSwitcherInputDown, &InputManager::ViewSwitcherInputUp>
{
    REFLECTED(ViewSwitcherButton)
};

} // namespace game
