/*
 * Hands the game's services to the widgets of the roaming screen and switches their listening on
 * and off as a group. Init must come first, because it creates the immortality controller that
 * AddListeners and RemoveListeners use without a test. After that the widgets look after
 * themselves, and the screen handles just the click on the shop button.
 */
#include "ui/screens/game_play_screen.h"

#include "core/start/provider_container.h"
#include "shop/rent/rent_gameplay_screen.h"
#include "shop/screen/unite_shop_provider.h"

namespace game
{

void GamePlayScreen::Init(InventoryMachine& inventoryMachine, PlayerMachine& playerMachine, EventMachine& eventMachine,
                          MiniMapModule& miniMapModule, const PlayerHandler& playerHandler,
                          PlayerMapLimiter& playerMapLimiter, PlayerImmortalFeature& immortalFeature,
                          IMissionChain& missions)
{
    _immortalController =
        std::make_unique<PlayerImmortalController>(immortalFeature, healthContainer, immortalContainer, immortalSlider);
    // A screen that was on before Init went through WhenEnabled without a controller, so its first
    // refresh happens here.
    _immortalController->Refresh();
    playerHealthView->Init(playerHandler);
    vehicleHealthView->Init(playerMachine, playerHandler);
    vehicleNitroView->Init(playerMachine, playerHandler);
    damageGfx->Init(playerHandler);
    moneyObserver->Init(inventoryMachine);
    goldObserver->Init(inventoryMachine);
    airBar->Init(playerMapLimiter);
    // The daily quests and the counters come from the global container, not from the parameters,
    // so that container must be ready before Init runs.
    targetController->Init(missions, ProviderContainer::Instance->dailyQuestsProvider(), miniMapModule, eventMachine,
                           playerMachine);
    ProviderContainer::Instance->countersProvider().CreatePrefixCounter(*shopCounterWidget, "Shop");
}

void GamePlayScreen::WhenEnabled()
{
    // What is on when the scene loads is initialised later.
    if (_immortalController)
        _immortalController->Refresh();
}

void GamePlayScreen::AddListeners()
{
    // Whatever is added here needs its counterpart in RemoveListeners, or it goes on listening
    // after the screen has stopped.
    playerHealthView->AddListeners();
    vehicleHealthView->AddListeners();
    vehicleNitroView->AddListeners();
    damageGfx->Subscribe();
    moneyObserver->AddListeners();
    goldObserver->AddListeners();
    airBar->AddListeners();
    targetController->AddListeners();
    _immortalController->AddListeners();
    // The one subscription the screen holds itself. Calling AddListeners twice without a removal
    // between would open the shop twice for one click.
    _clicks.Add(shopButton->onClick, this, &GamePlayScreen::OpenShop);
}

void GamePlayScreen::RemoveListeners()
{
    playerHealthView->RemoveListeners();
    vehicleHealthView->RemoveListeners();
    vehicleNitroView->RemoveListeners();
    damageGfx->Unsubscribe();
    moneyObserver->RemoveListeners();
    goldObserver->RemoveListeners();
    airBar->RemoveListeners();
    targetController->RemoveListeners();
    _immortalController->RemoveListeners();
    _clicks.Clear();
}

// The shop is looked up at each click, so no pointer to it is kept here. The string names the
// screen it was opened from.
void GamePlayScreen::OpenShop() { ProviderContainer::Instance->uniteShopProvider().Show("game_screen"); }

REFLECT(GamePlayScreen, Component)
{
    FIELDS(GamePlayScreen, moneyObserver, goldObserver, playerHealthView, vehicleHealthView, vehicleNitroView, airBar,
           targetController, rentView, damageGfx, healthContainer, immortalContainer, immortalSlider, shopButton,
           shopCounterWidget)
}

} // namespace game
