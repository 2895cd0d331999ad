/*
 * Lists the fields of the remote job settings for the reflection macros.
 */
#include "jobs/levels/mini_game_remote_config.h"

namespace game
{

REFLECT_FIELDS(MiniGameRemoteData, menu, autoOrder, levels, starsToXp, rewardsLevels)
REFLECT_FIELDS(MiniGameRemoteConfig, taxi, police, ambulance, kitchen, maxRewardsMultiplier)

} // namespace game
