/*
 * Registers the fields of a level reward, of a job and of the asset that joins the jobs with their
 * templates and colours. The two extra includes supply types that the header merely declares.
 */
#include "jobs/levels/mini_game_service_data.h"

#include "jobs/levels/mini_game_rewards_screen.h"
#include "world/units/unit_settings.h"

namespace game
{

REFLECT_FIELDS(MiniGameLevelReward, level, icon, originalSettings, overrideSettings)
REFLECT(MiniGameData, Asset) { FIELDS(MiniGameData, title, levelRewards, icon, mascotImage) }
REFLECT(MiniGameServiceData, Asset)
{
    FIELDS(MiniGameServiceData, taxiData, ambulanceData, kitchenData, policeData, screenTemplate,
           orderRewardItemTemplate, orderPlusSignTemplate, levelItemTemplate, levelRewardItemTemplate,
           levelRewardLockedColor, levelRewardUnlockedColor, adRewardMultiplier)
}

} // namespace game
