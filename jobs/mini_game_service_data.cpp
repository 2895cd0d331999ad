/*
 * Registers the advert multiplier with reflection, as the asset's one field.
 */
#include "jobs/mini_game_service_data.h"

namespace game
{

REFLECT(MiniGameServiceData, Asset) { FIELDS(MiniGameServiceData, adRewardMultiplier) }

} // namespace game
