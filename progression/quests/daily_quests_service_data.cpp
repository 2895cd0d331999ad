#include "progression/quests/daily_quests_service_data.h"

#include "platform/picture/sprite.h"

namespace game
{

REFLECT_FIELDS(QuestDayItem, rule, targetCount)
REFLECT(QuestList, Asset) { FIELDS(QuestList, items) }

REFLECT(DailyQuestsServiceData, Asset)
{
    FIELDS(DailyQuestsServiceData, allRules, anyTimeRules, maxMissionsCount, maxLootBoxesCount, maxMemesCount, schedule,
           checkup, readyDelay, iconMoney, iconXp, iconChest)
    FIELDS(DailyQuestsServiceData, variationsCash, variationsSpendCash, variationsKillsCount, variationsDestroyCount,
           variationsWantedCount, variationsStunt, variationsPlayTime, variationsDistance, variationsOrders,
           variationsGetState, variationsStuntCount)
}

} // namespace game
