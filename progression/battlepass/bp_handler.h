#pragma once

#include "flow/machines/player_machine.h"

namespace game
{

class BpProvider;

/// The battle pass in a gameplay scene: while its screen is open the player is paused.
class BpHandler
{
public:
    explicit BpHandler(BpProvider& provider) : _provider(provider) {}
    void Init(PlayerMachine& playerMachine) { _playerMachine = &playerMachine; }
    void AddListeners();
    void RemoveListeners();

private:
    void Pause();

    BpProvider& _provider;
    PlayerMachine* _playerMachine = nullptr;
    PlayerPause _pause;
    Subscriptions _listeners;
};

} // namespace game
