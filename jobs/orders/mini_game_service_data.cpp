/*
 * Lists the fields that reflection knows for a level reward, a job's data and the service asset
 * that brings the jobs together.
 */
#include "jobs/orders/mini_game_service_data.h"

#include "jobs/orders/mini_game_level_views.h"

namespace game
{

// No asset of its own: rewards live as elements of levelRewards.
REFLECT_FIELDS(MiniGameLevelReward, level, icon)
REFLECT(MiniGameData, Asset) { FIELDS(MiniGameData, title, levelRewards, icon, mascotImage) }
REFLECT(MiniGameServiceData, Asset)
{
    FIELDS(MiniGameServiceData, taxiData, ambulanceData, kitchenData, policeData, levelItemTemplate,
           levelRewardItemTemplate, levelRewardLockedColor, levelRewardUnlockedColor, adRewardMultiplier)
}

} // namespace game
