#pragma once

#include "core/names.h"
#include "platform/base/events.h"

namespace game
{

class EventMachine;
class PlayerHandler;

/// Heals the player by the health that he buys.
class PlayerHealthPurchaseListener
{
public:
    void Init(PlayerHandler& playerHandler, EventMachine& eventMachine);
    void AddListeners();
    void RemoveListeners() { _purchases = {}; }

private:
    PlayerHandler* _playerHandler = nullptr;
    EventMachine* _eventMachine = nullptr;
    Subscription _purchases;
};

} // namespace game
