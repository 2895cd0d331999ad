/*
 * Turns health purchases announced by the event machine into healing, with no effect named. Init
 * comes before AddListeners, which dereferences the event machine stored there.
 */
#include "player/health/player_health_purchase_listener.h"

#include "flow/event_machine.h"
#include "flow/player_handler.h"

namespace game
{

void PlayerHealthPurchaseListener::Init(PlayerHandler& playerHandler, EventMachine& eventMachine)
{
    _playerHandler = &playerHandler;
    _eventMachine = &eventMachine;
}

void PlayerHealthPurchaseListener::AddListeners()
{
    _purchases = _eventMachine->OnHealthPurchased.Subscribe(
        [this](int amount) { _playerHandler->Heal(amount, EffectName::None); });
}

} // namespace game
