#pragma once

#include "core/time/time_scale_provider.h"
#include "platform/base/events.h"

namespace game
{

class MiniMapModule;
class PlayerMachine;
class SceneProvider;

/// The game's time stands while a screen covers the city: during each pause of the player, and below the large map. Orders,
/// rents and police wait; what such a screen itself shows moves on unscaled time.
class StandingTime
{
public:
    void Init(PlayerMachine& playerMachine, MiniMapModule& miniMapModule, TimeScaleProvider& time,
              SceneProvider& sceneProvider);
    void AddListeners();
    /// Lets the time go on, too.
    void RemoveListeners();

private:
    PlayerMachine* _playerMachine = nullptr;
    MiniMapModule* _miniMapModule = nullptr;
    TimeScaleProvider* _time = nullptr;
    SceneProvider* _sceneProvider = nullptr;
    TimePause _player;
    TimePause _map;
    Subscriptions _listeners;
};

} // namespace game
