#pragma once

#include "flow/machines/player_machine.h"

namespace game
{

class BpProvider;
class MiniGameMachine;

/// The battle pass in a gameplay scene: while its screen is open the player is paused, and after a run at the event point
/// it shows the quests.
class BpHandler
{
public:
    static constexpr const char* CollectorAutoShow = "collector_autoshow";

    explicit BpHandler(BpProvider& provider) : _provider(provider) {}
    void Init(PlayerMachine& playerMachine, MiniGameMachine& miniGameMachine)
    {
        _playerMachine = &playerMachine;
        _miniGameMachine = &miniGameMachine;
    }
    void AddListeners();
    void RemoveListeners();

private:
    void Pause();

    BpProvider& _provider;
    PlayerMachine* _playerMachine = nullptr;
    MiniGameMachine* _miniGameMachine = nullptr;
    PlayerPause _pause;
    Subscriptions _listeners;
};

} // namespace game
