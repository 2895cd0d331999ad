#include "player/player_respawn_point.h"

namespace game
{

REFLECT(PlayerRespawnPoint, Component) { FIELDS(PlayerRespawnPoint, respawnType, spawnId) }

} // namespace game
