#pragma once

#include "flow/inventory/inventory_object.h"
#include "platform/interface/interface.h"

#include <unordered_map>

namespace game
{

class CameraLook;
class InputManager;
class InventoryMachine;

/// Lists on the screen what the player owns. A click takes what can be held into the hands.
class InventoryDisplay : public Component
{
    REFLECTED(InventoryDisplay)
public:
    /// Before it is first switched on.
    void Init(InputManager& inputManager, CameraLook& cameraLook, InventoryMachine& inventoryMachine);
    void WhenEnabled() override;
    void WhenDisabled() override;
    /// Shows or hides the list; the view stands still meanwhile.
    void EnableDisplayUI();
    /// Hides it if it is shown.
    void PutAway();

    InventoryObject* inventory = nullptr;
    /// Its first child shows the icon, its second the amount.
    Handle<Object> slotTemplate;
    Handle<Object> content;
    Handle<Object> displayRoot;

private:
    void Refresh();
    Handle<Object> MakeView(const InventorySlotPtr& slot);

    Handle<InputManager> _inputManager;
    Handle<CameraLook> _cameraLook;
    InventoryMachine* _inventoryMachine = nullptr;
    std::unordered_map<InventorySlotPtr, Handle<Object>> _views;
    Subscriptions _changes;
};

} // namespace game
