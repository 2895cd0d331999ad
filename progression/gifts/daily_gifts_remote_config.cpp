/*
 * Registers the fields of the remote gift calendar for reflection.
 */
#include "progression/gifts/daily_gifts_remote_config.h"

namespace game
{

REFLECT_FIELDS(DailyGiftsRemoteConfig, id, scheduleEnabled, scheduleItems, scheduleMoney, visibleDays)

} // namespace game
