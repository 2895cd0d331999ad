#include "flow/ui_game_handler.h"

namespace game
{

void UIGameHandler::Init(InventoryMachine& inventoryMachine, EventMachine& eventMachine, TimeScaleProvider& timeScale,
                         AdvertsProvider& adverts)
{
    _bindings.receiveItemScreen->Init(inventoryMachine, eventMachine, timeScale, adverts);
}

void UIGameHandler::AddListeners() { _bindings.receiveItemScreen->AddListeners(); }

void UIGameHandler::RemoveListeners()
{
    if (_bindings.receiveItemScreen)
        _bindings.receiveItemScreen->RemoveListeners();
}

REFLECT_FIELDS(UIGameBindings, receiveItemScreen)

} // namespace game
