#include "player/records.h"

namespace game
{

REFLECT_FIELDS(PlayerStats, level, xp)
REFLECT_FIELDS(PlayerData, health, levels, skin, stuntsCount, killsCount, stuntsSessionRecord, killsSessionRecord)

} // namespace game
