/*
 * Switches the main camera off and pauses the player when the shop shows, and undoes both when it
 * closes.
 */
#include "shop/screen/unite_shop_handler.h"

#include "platform/picture/camera.h"
#include "shop/screen/unite_shop_provider.h"

namespace game
{

// Needed before the shop first opens, since OnShopShow dereferences the player machine.
void UniteShopHandler::Init(PlayerMachine& playerMachine, const Handle<CameraBrain>& mainCamera)
{
    _playerMachine = &playerMachine;
    _mainCamera = mainCamera;
}

void UniteShopHandler::AddListeners()
{
    _listeners.Add(_shopProvider.OnShowEvent, this, &UniteShopHandler::OnShopShow);
    _listeners.Add(_shopProvider.OnCloseEvent, this, &UniteShopHandler::OnShopClose);
}

void UniteShopHandler::OnShopShow()
{
    SetActive(_mainCamera, false);
    _pause = PlayerPause(*_playerMachine, PlayerPauseType::Shop);
}

void UniteShopHandler::OnShopClose()
{
    _pause.End();
    SetActive(_mainCamera, true);
}

} // namespace game
