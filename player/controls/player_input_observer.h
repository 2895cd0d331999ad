#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/base/handle.h"

namespace game
{

class AdvertsProvider;
class InputManager;
class PlayerHandler;

/// Lets go of every control when the game takes the player away from them.
class PlayerInputObserver
{
public:
    void Init(PlayerHandler& playerHandler, InputManager& inputManager, AdvertsProvider& advertsProvider);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void Reset();

    Handle<InputManager> _input;
    AdvertsProvider* _adverts = nullptr;
    PlayerHandler* _player = nullptr;
    Subscriptions _listeners;
};

} // namespace game
