/*
 * Listens to the victims reported in the city and raises OnKillEvent for those whose last attacker
 * belongs to the player. Init has to come before AddListeners, which uses the handler it stores.
 */
#include "player/observers/player_kills_observer.h"

#include "flow/player_handler.h"
#include "player/weapons/item_manager.h"
#include "world/wanted/victims_handler.h"

namespace game
{

void PlayerKillsObserver::Init(PlayerHandler& playerHandler, VictimsHandler& victimsHandler,
                               const Handle<ItemManager>& itemManager)
{
    _playerHandler = &playerHandler;
    _victimsHandler = &victimsHandler;
    _itemManager = itemManager;
}

void PlayerKillsObserver::AddListeners()
{
    _listeners.Add(_victimsHandler->OnVictimDetected, this, &PlayerKillsObserver::OnVictimDetected);
}

void PlayerKillsObserver::OnVictimDetected(IRoleVictim& victim)
{
    // Weapon and driving are read when the victim is reported, not when the blow fell.
    if (_playerHandler->IsRelatesToPlayer(victim.GetLastAttacker()))
        OnKillEvent.Raise({victim, _itemManager->GetWeapon(), _playerHandler->IsDriver()});
}

} // namespace game
