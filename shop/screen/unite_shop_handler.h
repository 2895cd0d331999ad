#pragma once

#include "flow/machines/player_machine.h"

namespace platform
{
class CameraBrain;
}

namespace game
{

class UniteShopProvider;

/// While the shop is open nothing happens to the player, and nobody films the city.
class UniteShopHandler
{
public:
    explicit UniteShopHandler(UniteShopProvider& shopProvider) : _shopProvider(shopProvider) {}
    void Init(PlayerMachine& playerMachine, const Handle<CameraBrain>& mainCamera);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnShopShow();
    void OnShopClose();

    UniteShopProvider& _shopProvider;
    PlayerMachine* _playerMachine = nullptr;
    /// May be missing.
    Handle<CameraBrain> _mainCamera;
    PlayerPause _pause;
    Subscriptions _listeners;
};

} // namespace game
