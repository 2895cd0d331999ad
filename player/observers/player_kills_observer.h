#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/scene/scene.h"

namespace game
{

class IRoleVictim;
class ItemManager;
class ItemObject;
class PlayerHandler;
class VictimsHandler;

/// Somebody or some car of the city that the player has put an end to.
struct PlayerKillEvent
{
    IRoleVictim& Victim;
    /// What he held; null for bare hands.
    ItemObject* Weapon = nullptr;
    /// He was driving.
    bool IsVehicle = false;
};

/// Picks the player's kills out of all deaths in the city.
class PlayerKillsObserver
{
public:
    void Init(PlayerHandler& playerHandler, VictimsHandler& victimsHandler, const Handle<ItemManager>& itemManager);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    Event<const PlayerKillEvent&> OnKillEvent;

private:
    void OnVictimDetected(IRoleVictim& victim);

    PlayerHandler* _playerHandler = nullptr;
    VictimsHandler* _victimsHandler = nullptr;
    Handle<ItemManager> _itemManager;
    Subscriptions _listeners;
};

} // namespace game
