/*
 * Raises an event when the player, or only his vehicle if so set, enters the volume.
 */
#include "player/observers/player_trigger.h"

#include "flow/game_play_handler.h"
#include "flow/player_handler.h"

namespace game
{

void PlayerTrigger::OnVolumeEnter(const Visitor& visitor)
{
    // Without a running gameplay handler there is nobody to ask who the visitor is, so the entry
    // passes unnoticed.
    if (!GamePlayHandler::Instance)
        return;
    const PlayerHandler& player = GamePlayHandler::Instance->playerHandler();
    const Handle<Object> visited(*visitor.transform);
    if (triggerOnlyVehicle ? player.IsPlayerVehicle(visited) : player.IsRelatesToMovingPlayer(visited))
        onPlayerEnter.Raise();
}

REFLECT(PlayerTrigger, Component) { FIELDS(PlayerTrigger, onPlayerEnter, triggerOnlyVehicle) }

} // namespace game
