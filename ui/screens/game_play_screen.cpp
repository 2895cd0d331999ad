#include "ui/screens/game_play_screen.h"

#include "core/start/provider_container.h"
#include "shop/unite_shop_provider.h"

namespace game
{

void GamePlayScreen::Init(InventoryMachine& inventoryMachine, PlayerMachine& playerMachine,
                          const PlayerHandler& playerHandler, PlayerMapLimiter& playerMapLimiter,
                          PlayerImmortalFeature& immortalFeature, RentProvider& rentProvider)
{
    _immortalController =
        std::make_unique<PlayerImmortalController>(immortalFeature, healthContainer, immortalContainer, immortalSlider);
    _immortalController->Refresh();
    playerHealthView->Init(playerHandler);
    vehicleHealthView->Init(playerMachine, playerHandler);
    vehicleNitroView->Init(playerMachine, playerHandler);
    moneyObserver->Init(inventoryMachine);
    goldObserver->Init(inventoryMachine);
    airBar->Init(playerMapLimiter);
    rentCounter->Init(rentProvider);
    ProviderContainer::Instance->countersProvider().CreatePrefixCounter(*shopCounterWidget, "Shop");
    damageScreen->Init(playerHandler);
}

void GamePlayScreen::WhenEnabled()
{
    // What is on when the scene loads is initialised later.
    if (_immortalController)
        _immortalController->Refresh();
}

void GamePlayScreen::AddListeners()
{
    playerHealthView->AddListeners();
    vehicleHealthView->AddListeners();
    vehicleNitroView->AddListeners();
    moneyObserver->AddListeners();
    goldObserver->AddListeners();
    airBar->AddListeners();
    rentCounter->AddListeners();
    damageScreen->Subscribe();
    _immortalController->AddListeners();
    _clicks.Add(shopButton->onClick, this, &GamePlayScreen::OpenShop);
}

void GamePlayScreen::RemoveListeners()
{
    playerHealthView->RemoveListeners();
    vehicleHealthView->RemoveListeners();
    vehicleNitroView->RemoveListeners();
    moneyObserver->RemoveListeners();
    goldObserver->RemoveListeners();
    airBar->RemoveListeners();
    rentCounter->RemoveListeners();
    damageScreen->Unsubscribe();
    _immortalController->RemoveListeners();
    _clicks.Clear();
}

void GamePlayScreen::OpenShop() { ProviderContainer::Instance->uniteShopProvider().Show("game_screen"); }

REFLECT(GamePlayScreen, Component)
{
    FIELDS(GamePlayScreen, moneyObserver, goldObserver, playerHealthView, vehicleHealthView, vehicleNitroView, airBar,
           rentCounter, damageScreen, healthContainer, immortalContainer, immortalSlider, shopButton, shopCounterWidget)
}

} // namespace game
