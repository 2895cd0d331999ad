#include "ui/screens/game_play_screen.h"

namespace game
{

void GamePlayScreen::Init(InventoryMachine& inventoryMachine, PlayerMachine& playerMachine,
                          const PlayerHandler& playerHandler)
{
    playerHealthView->Init(playerHandler);
    vehicleHealthView->Init(playerMachine, playerHandler);
    moneyObserver->Init(inventoryMachine);
    goldObserver->Init(inventoryMachine);
}

void GamePlayScreen::AddListeners()
{
    playerHealthView->AddListeners();
    vehicleHealthView->AddListeners();
    moneyObserver->AddListeners();
    goldObserver->AddListeners();
}

void GamePlayScreen::RemoveListeners()
{
    playerHealthView->RemoveListeners();
    vehicleHealthView->RemoveListeners();
    moneyObserver->RemoveListeners();
    goldObserver->RemoveListeners();
}

REFLECT(GamePlayScreen, Component)
{
    FIELDS(GamePlayScreen, moneyObserver, goldObserver, playerHealthView, vehicleHealthView)
}

} // namespace game
