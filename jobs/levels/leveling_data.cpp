/*
 * Names the fields of the level data for reflection.
 */
#include "jobs/levels/leveling_data.h"

namespace game
{

REFLECT_FIELDS(LevelDescription, xp, multiplier)
REFLECT(LevelingData, Asset) { FIELDS(LevelingData, levels, starsToXp) }

} // namespace game
