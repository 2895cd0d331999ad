/*
 * Lists the fields of QuestsConfig that reflection knows.
 */
#include "progression/quests/quests_config.h"

namespace game
{

REFLECT_FIELDS(QuestsConfig, blackList, autoReward, variation, skipLimit, activityStartSession)

} // namespace game
