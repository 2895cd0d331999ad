#pragma once

#include "ui/widgets/item_amount_text_observer.h"
#include "ui/widgets/player_health_view.h"
#include "ui/widgets/vehicle_health_view.h"

namespace game
{

/// What the player always sees while he roams: money, gold and health.
class GamePlayScreen : public Component
{
    REFLECTED(GamePlayScreen)
public:
    void Init(InventoryMachine& inventoryMachine, PlayerMachine& playerMachine, const PlayerHandler& playerHandler);
    void Starting() { playerHealthView->Starting(); }
    void AddListeners();
    void RemoveListeners();

    Handle<ItemAmountTextObserver> moneyObserver;
    Handle<ItemAmountTextObserver> goldObserver;
    Handle<PlayerHealthView> playerHealthView;
    Handle<VehicleHealthView> vehicleHealthView;
};

} // namespace game
