#pragma once

#include "core/names.h"
#include "flow/machines/player_machine.h"
#include "platform/base/events.h"

namespace game
{

class LoadingPriorityProvider;
class WorldModule;

/// Has the game load fast while loading matters more than smooth frames: ahead of a journey and during the great
/// cinematics.
class PerformanceHandler
{
public:
    void Init(PlayerMachine& playerMachine, WorldModule& worldModule, LoadingPriorityProvider& loadingPriorityProvider);
    void AddListeners();
    /// Also gives back what a preload or cinematic still holds, whose end nobody will hear.
    void RemoveListeners();

private:
    void OnFastLoading();
    void OnPerformantLoading();
    void OnCinematicEnterEvent(Cinematic cinematic);
    void OnCinematicExitEvent();

    PlayerMachine* _playerMachine = nullptr;
    WorldModule* _worldModule = nullptr;
    LoadingPriorityProvider* _loadingPriorityProvider = nullptr;
    bool _isCutscene = false;
    /// How often it has asked for fast loading.
    int _held = 0;
    Subscriptions _listeners;
};

} // namespace game
