#pragma once

#include "ui/screens/receive_item_screen.h"

namespace game
{

/// The screens of the gameplay scene.
struct UIGameBindings
{
    REFLECTED(UIGameBindings)
    Handle<ReceiveItemScreen> receiveItemScreen;
};

/// Brings the screens of the gameplay scene together with those whose doings they show.
class UIGameHandler
{
public:
    explicit UIGameHandler(const UIGameBindings& bindings) : _bindings(bindings) {}
    void Init(InventoryMachine& inventoryMachine, EventMachine& eventMachine, TimeScaleProvider& timeScale,
              AdvertsProvider& adverts);
    void AddListeners();
    void RemoveListeners();

private:
    UIGameBindings _bindings;
};

} // namespace game
